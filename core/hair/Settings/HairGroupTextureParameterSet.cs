namespace KelvoCore.Common.SpecificTypes;

/// <summary>How the hair texture lies on the strands of a group.</summary>
public sealed class HairGroupTextureParameterSet
    : PlainData<HairGroupTextureParameterSet>, IProtobufConvertibleObject<Pb.Specifics.HairGroupTextureParameterSet>
{
    /// <summary>Divides the coordinate across the strand.</summary>
    public float TextureWidthScale { get; set; }

    /// <summary>Bends the coordinate along the strand; 0 leaves it even.</summary>
    public float TextureHeightDistortion { get; set; }

    public float TextureOffsetX { get; set; }

    public Pb.Specifics.HairGroupTextureParameterSet ToProtobuf() => new()
    {
        TextureWidthScale = TextureWidthScale,
        TextureHeightDistortion = TextureHeightDistortion,
        TextureOffsetX = TextureOffsetX,
    };

    public void FromProtobuf(Pb.Specifics.HairGroupTextureParameterSet serialized)
    {
        TextureWidthScale = serialized.TextureWidthScale;
        TextureHeightDistortion = serialized.TextureHeightDistortion;
        TextureOffsetX = serialized.TextureOffsetX;
    }
}
