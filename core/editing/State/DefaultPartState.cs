/*
 * Holds one part's values in settable properties and hands them to builders through the IPartState
 * getters. Copying and disposal follow ownership: material states are cloned and disposed with the
 * part, while mesh, skeletons, attachments and blend-shape values are only referred to.
 */
using KelvoCore.Common.Types;
using KelvoCore.ModelIR.Attachment;

namespace KelvoCore.ModelIR.Context.State;

/// <summary>A part state made of plain values.</summary>
public sealed class DefaultPartState : IPartState
{
    public required string Id { get; set; }
    public bool IsDummyPart { get; set; }
    public required IMeshState MeshState { get; set; }
    public List<IMaterialState> MaterialStates { get; set; } = [];
    public List<Skeleton> AdditionalSkeletons { get; set; } = [];
    public List<IAttachmentDelegate> AttachmentDelegates { get; set; } = [];
    public Dictionary<string, float>? BlendShapeValues { get; set; }
    public string? ObjectNameOverride { get; set; }
    public required string CacheId { get; set; }
    public long Revision { get; set; }

    public string GetId() => Id;

    public string? GetObjectNameOverride() => ObjectNameOverride;

    public bool GetIsDummyPart() => IsDummyPart;

    public IMeshState GetMeshState() => MeshState;

    public IReadOnlyList<IMaterialState> GetMaterialStates() => MaterialStates;

    public IReadOnlyList<Skeleton> GetAdditionalSkeletons() => AdditionalSkeletons;

    public IReadOnlyList<IAttachmentDelegate> GetAttachmentDelegates() => AttachmentDelegates;

    public IReadOnlyDictionary<string, float>? GetBlendShapeValues() => BlendShapeValues;

    public IPartState CloneDeep()
    {
        // The memberwise copy shares the lists and the weight map, so give a clone a new
        // collection rather than editing the one it has.
        var clone = (DefaultPartState)MemberwiseClone();
        // Without its own materials, disposing one copy would take the textures from the other.
        clone.MaterialStates = MaterialStates.ConvertAll(static material => material.CloneDeep());
        return clone;
    }

    public void Dispose()
    {
        foreach (var material in MaterialStates)
            material.Dispose();
    }
}
