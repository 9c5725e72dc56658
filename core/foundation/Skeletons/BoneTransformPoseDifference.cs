using KelvoCore.Common.Algorithm;
using KelvoCore.Common.Types;

namespace KelvoCore.Common.AssetTypes;

/// <summary>Changes to transforms by bone id: what one parameter does to a pose, or a weighted sum of such.</summary>
public sealed class BoneTransformPoseDifference : IProtobufConvertibleObject<Pb.BoneTransformPoseDifference>
{
    public OrderedDictionary<string, TransformDifference> BoneTransformDifferences { get; set; } = [];

    /// <summary>Adds <paramref name="k"/> times another difference to this one, bone by bone.</summary>
    public void AccumulateMultiply(BoneTransformPoseDifference other, float k)
    {
        foreach (var (id, difference) in other.BoneTransformDifferences)
        {
            BoneTransformDifferences[id] = BoneTransformDifferences.TryGetValue(id, out var sum)
                ? TransformUtil.MultiplyAddDifference(sum, difference, k)
                : TransformUtil.MultiplyDifference(difference, k);
        }
    }

    /// <summary>A new pose of exactly the bones that <paramref name="transformPoseData"/> lists.</summary>
    public BoneTransformPose ApplyDifferenceTo(BoneTransformPose transformPoseData)
    {
        var pose = new BoneTransformPose();
        foreach (var (id, transform) in transformPoseData.BoneTransforms)
        {
            var isChanged = BoneTransformDifferences.TryGetValue(id, out var difference);
            pose.BoneTransforms.Add(id, isChanged ? TransformUtil.ApplyDifference(transform, difference) : transform);
        }

        return pose;
    }

    public Pb.BoneTransformPoseDifference ToProtobuf()
    {
        var message = new Pb.BoneTransformPoseDifference();
        foreach (var (id, difference) in BoneTransformDifferences)
            message.BoneTransformDifferences.Add(id, difference.ToProtobuf());

        return message;
    }

    public void FromProtobuf(Pb.BoneTransformPoseDifference serialized) =>
        ReadInto(BoneTransformDifferences, serialized.BoneTransformDifferences);
}
