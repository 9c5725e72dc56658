namespace KelvoCore.Common.AssetTypes;

/// <summary>One drawable piece of a character: a mesh, its materials, and the bones and attachments that come with it.</summary>
public sealed class Part : IProtobufConvertibleAsset<Pb.Part>
{
    public string ResourceName { get; set; } = "";
    public Pb.LocalizedString? Name { get; set; }
    public string[] PartGroupCompatibilityIds { get; set; } = [];

    /// <summary>The names by which plug-ins pick the part.</summary>
    public string[] PartCategories { get; set; } = [];

    public string MeshId { get; set; } = "";

    /// <summary>Material asset ids by slot key; the n-th entry serves the n-th submesh.</summary>
    public OrderedDictionary<string, string> MaterialIds { get; set; } = [];

    public string[] AdditionalSkeletonIds { get; set; } = [];
    public string[] SerializedAttachmentDelegateIds { get; set; } = [];
    public string BlendShapeValueSetId { get; set; } = "";

    /// <summary>The key of the mesh overrides that may replace <see cref="MeshId"/>.</summary>
    public string? MeshOverrideKey { get; set; }

    /// <summary>Pairs the part with those of merged groups. The empty key is a key like any other; null is none.</summary>
    public string? MergeKey { get; set; }

    public string? ObjectName { get; set; }

    public void FromProtobuf(Pb.Part serialized)
    {
        ResourceName = Required(serialized.AssetHeader, "Part.asset_header").ResourceName;
        Name = serialized.Name;
        PartGroupCompatibilityIds = [.. serialized.PartGroupCompatibilityIds];
        PartCategories = [.. serialized.PartCategories];
        MeshId = serialized.MeshId;
        MaterialIds = new(serialized.MaterialIds);
        AdditionalSkeletonIds = [.. serialized.AdditionalSkeletonIds];
        SerializedAttachmentDelegateIds = [.. serialized.AttachmentIds];
        BlendShapeValueSetId = serialized.BlendShapeValueSetId;
        MeshOverrideKey = serialized.MeshOverrideKey;
        MergeKey = serialized.MergeKey;
        ObjectName = serialized.ObjectName;
    }
}
