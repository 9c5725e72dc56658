using KelvoCore.Common.Types;

namespace KelvoCore.Common.AssetTypes;

/// <summary>Transforms by bone id; a bone that is not listed is not concerned.</summary>
public sealed class BoneTransformPose : IProtobufConvertibleObject<Pb.BoneTransformPose>
{
    public OrderedDictionary<string, Transform> BoneTransforms { get; set; } = [];

    public Pb.BoneTransformPose ToProtobuf()
    {
        var message = new Pb.BoneTransformPose();
        foreach (var (id, transform) in BoneTransforms)
            message.BoneTransforms.Add(id, transform.ToProtobuf());

        return message;
    }

    public void FromProtobuf(Pb.BoneTransformPose serialized) => ReadInto(BoneTransforms, serialized.BoneTransforms);
}
