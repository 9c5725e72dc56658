namespace KelvoCore.Common.AssetTypes;

/// <summary>Describes a kind of part group.</summary>
public sealed class PartGroupDefinition : IProtobufConvertibleAsset<Pb.PartGroupDefinition>
{
    public string ResourceName { get; set; } = "";
    public string CompatibilityId { get; set; } = "";
    public string[] PartGroupCategories { get; set; } = [];

    /// <summary>
    /// Only tells that putting such a group on needs a rebuild; the skeletons that are merged come from the parts.
    /// </summary>
    public string[] AdditionalSkeletonIds { get; set; } = [];

    public string[] AdditionalBoneTransformPoseSetIds { get; set; } = [];
    public string[] AttachmentIds { get; set; } = [];

    public void FromProtobuf(Pb.PartGroupDefinition serialized)
    {
        ResourceName = Required(serialized.AssetHeader, "PartGroupDefinition.asset_header").ResourceName;
        CompatibilityId = serialized.CompatibilityId;
        PartGroupCategories = [.. serialized.PartGroupCategories];
        AdditionalSkeletonIds = [.. serialized.AdditionalSkeletonIds];
        AdditionalBoneTransformPoseSetIds = [.. serialized.AdditionalBoneTransformPoseSetIds];
        AttachmentIds = [.. serialized.AttachmentIds];
    }
}
