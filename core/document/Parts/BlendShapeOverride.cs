/*
 * Carries a weight together with the three keys that say where it belongs, and copies these
 * members one by one to and from protobuf. A member that is missing from either method would be
 * lost between saving and loading. CloneSpecificDeep, which Base calls, is inherited.
 */
namespace KelvoCore.Common.SpecificTypes;

/// <summary>A blend-shape weight that a preset sets on the part with these merge keys.</summary>
public sealed class BlendShapeOverride
    : PlainData<BlendShapeOverride>, IProtobufConvertibleObject<Pb.Specifics.BlendShapeOverride>
{
    public string PartGroupMergeKey { get; set; } = "";
    public string PartMergeKey { get; set; } = "";
    public string BlendShapeCompatKey { get; set; } = "";
    public float Value { get; set; }

    public Pb.Specifics.BlendShapeOverride ToProtobuf() => new()
    {
        PartGroupMergeKey = PartGroupMergeKey,
        PartMergeKey = PartMergeKey,
        BlendShapeCompatKey = BlendShapeCompatKey,
        Value = Value,
    };

    public void FromProtobuf(Pb.Specifics.BlendShapeOverride serialized)
    {
        PartGroupMergeKey = serialized.PartGroupMergeKey;
        PartMergeKey = serialized.PartMergeKey;
        BlendShapeCompatKey = serialized.BlendShapeCompatKey;
        Value = serialized.Value;
    }
}
