/*
 * Carries a strand's three optional texture values to and from protobuf, copying each as it is.
 * Null stays null and 0 stays 0, so a strand that sets an offset of 0 remains distinct from one
 * that leaves the offset to its group.
 */
namespace KelvoCore.Common.SpecificTypes;

/// <summary>A strand's overrides of its group's <see cref="HairGroupTextureParameterSet"/>.</summary>
public sealed class HairTextureParameterSet
    : PlainData<HairTextureParameterSet>, IProtobufConvertibleObject<Pb.Specifics.HairTextureParameterSet>
{
    public float? TextureWidthScale { get; set; }
    public float? TextureHeightDistortion { get; set; }
    public float? TextureOffsetX { get; set; }

    public Pb.Specifics.HairTextureParameterSet ToProtobuf() => new()
    {
        TextureWidthScale = TextureWidthScale,
        TextureHeightDistortion = TextureHeightDistortion,
        TextureOffsetX = TextureOffsetX,
    };

    public void FromProtobuf(Pb.Specifics.HairTextureParameterSet serialized)
    {
        TextureWidthScale = serialized.TextureWidthScale;
        TextureHeightDistortion = serialized.TextureHeightDistortion;
        TextureOffsetX = serialized.TextureOffsetX;
    }
}
