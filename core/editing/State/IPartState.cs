using KelvoCore.Common.Types;
using KelvoCore.ModelIR.Attachment;

namespace KelvoCore.ModelIR.Context.State;

/// <summary>One part of an avatar state. It owns its material states and shares everything else.</summary>
public interface IPartState : IDisposable
{
    /// <summary>The identity under which a builder keeps the engine objects that it made for this part.</summary>
    string CacheId { get; }

    /// <summary>A builder refreshes those objects only when this is greater than the revision that it built last.</summary>
    long Revision { get; }

    string GetId();

    string? GetObjectNameOverride();

    /// <summary>A dummy has a scene object and attachments, but nothing to draw.</summary>
    bool GetIsDummyPart();

    IMeshState GetMeshState();

    /// <summary>One for each submesh, in their order.</summary>
    IReadOnlyList<IMaterialState> GetMaterialStates();

    IReadOnlyList<Skeleton> GetAdditionalSkeletons();

    IReadOnlyList<IAttachmentDelegate> GetAttachmentDelegates();

    /// <summary>Weights by the blend shapes' compatibility keys.</summary>
    IReadOnlyDictionary<string, float>? GetBlendShapeValues();

    /// <summary>A copy with material states of its own, to be disposed by itself.</summary>
    IPartState CloneDeep();
}
