namespace KelvoCore.Common.AssetTypes;

/// <summary>Ties a base body together: the asset ids of its skeleton, pose set and humanoid description.</summary>
public sealed class BaseModelDefinition : IProtobufConvertibleAsset<Pb.BaseModelDefinition>
{
    public string ResourceName { get; set; } = "";
    public string SkeletonId { get; set; } = "";
    public string BoneTransformPoseSetId { get; set; } = "";
    public string AvatarId { get; set; } = "";

    public void FromProtobuf(Pb.BaseModelDefinition serialized)
    {
        ResourceName = Required(serialized.AssetHeader, "BaseModelDefinition.asset_header").ResourceName;
        SkeletonId = serialized.SkeletonId;
        BoneTransformPoseSetId = serialized.BoneTransformPoseSetId;
        AvatarId = serialized.AvatarId;
    }
}
