namespace KelvoCore.Common.AssetTypes;

/// <summary>How a base model's parameters shape its skeleton.</summary>
public sealed class BoneTransformPoseSet : IProtobufConvertibleAsset<Pb.BoneTransformPoseSet>
{
    public string ResourceName { get; set; } = "";

    /// <summary>Replaces the skeleton's own transforms of the bones that it lists.</summary>
    public BoneTransformPose InitialPose { get; set; } = new();

    /// <summary>What each parameter changes at weight 1, by its name.</summary>
    public OrderedDictionary<string, BoneTransformPoseDifference> BoneTransformPoseDifferences { get; set; } = [];

    public void FromProtobuf(Pb.BoneTransformPoseSet serialized)
    {
        ResourceName = Required(serialized.AssetHeader, "BoneTransformPoseSet.asset_header").ResourceName;
        InitialPose.FromProtobuf(Required(serialized.InitialPose, "BoneTransformPoseSet.initial_pose"));
        ReadInto(BoneTransformPoseDifferences, serialized.BoneTransformPoseDifferences);
    }
}
