/*
 * Holds the parameters of a matcap warp layer and converts them to and from the stored message.
 * TextureModifier keeps it as a body and recognises it by Type.
 */
using KelvoCore.Common.Types.Serializable;
using EngineColor = Kelvo.Engine.Color;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>Warps a matcap texture.</summary>
public sealed class MatcapWarpModifier : TextureModifierBody, IProtobufConvertibleObject<Pb.Specifics.TextureMatcapWarpModifier>
{
    /// <summary>
    /// A colour value kept in the layer itself, not an element's id. That is why this class leaves
    /// ColorIds and ImageIds at their empty defaults.
    /// </summary>
    public EngineColor BaseColor { get; set; }
    public float Strength { get; set; }
    public float Compression { get; set; }

    /// <summary>The angle by which the matcap is turned, in radians.</summary>
    public float Rotation { get; set; }

    public bool Flip { get; set; }

    internal override TextureModifierType Type => TextureModifierType.MatcapWarpModifier;

    public Pb.Specifics.TextureMatcapWarpModifier ToProtobuf() => new()
    {
        BaseColor = BaseColor.ToKelvo(), Strength = Strength, Compression = Compression, Rotation = Rotation, Flip = Flip,
    };

    public void FromProtobuf(Pb.Specifics.TextureMatcapWarpModifier serialized)
    {
        // The colour is a nested message and can be absent; the numbers and the flag below are
        // plain fields that always have a value.
        BaseColor = Required(serialized.BaseColor, "TextureMatcapWarpModifier.base_color").ToEngine();
        Strength = serialized.Strength;
        Compression = serialized.Compression;
        Rotation = serialized.Rotation;
        Flip = serialized.Flip;
    }
}
