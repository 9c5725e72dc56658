using KelvoCore.ModelIR.Attachment;

namespace KelvoCore.ModelGraph;

/// <summary>One piece of the avatar: a mesh with its materials, and the bones and behaviour that come with it.</summary>
public sealed class ConcretePart(ConcretePartId id)
{
    public ConcretePartId Id => id;

    /// <summary>A dummy shows nothing; it only carries skeletons or attachments into the avatar.</summary>
    public bool IsDummyPart { get; init; }

    public PartCategory[] PartCategories { get; set; } = [];
    public MeshId? MeshId { get; set; }

    /// <summary>One for each submesh, in their order.</summary>
    public MaterialId[] MaterialIds { get; set; } = [];

    public SkeletonId[] AdditionalSkeletons { get; set; } = [];
    public List<IAttachmentDelegate> AttachmentDelegates { get; init; } = [];
    public Dictionary<string, float> BlendShapeValues { get; set; } = [];
    public string? ObjectNameOverride { get; init; }

    /// <inheritdoc cref="IMesh.CacheId"/>
    public string CacheId { get; } = UniqueId.Next();

    public long Revision { get; private set; } = 1;

    /// <summary>Tells consumers that what the part's renderer shows has changed.</summary>
    public void MarkUpdated() => Revision++;

    /// <summary>Takes these materials; other ones than before count as a change.</summary>
    public void Wear(MaterialId[] materialIds)
    {
        // A renderer that is not told would go on showing the former materials, which the sweep destroys.
        if (MaterialIds.Length > 0 && !MaterialIds.SequenceEqual(materialIds))
            MarkUpdated();

        MaterialIds = materialIds;
    }
}
