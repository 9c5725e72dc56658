/*
 * Holds the settings of a layer that combines a colour, an image and a texture in two steps, and
 * converts them to and from the stored message. It depends on both a colour and an image by id,
 * and so overrides both ColorIds and ImageIds for code that sees only the base type.
 */
using Kelvo.Engine;
using KelvoCore.Common.Types.Serializable;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>Tints an image (step 1) and lays the result over a texture (step 2).</summary>
public sealed class TextureOverlayModifier : TextureModifierBody, IProtobufConvertibleObject<Pb.Specifics.TextureOverlayModifier>
{
    public string OverlayColorId { get; set; } = null!;
    public string OverlayImageId { get; set; } = null!;
    /// <summary>
    /// The pair ending in 1 belongs to the tinting of the image, the pair ending in 2 to laying the
    /// result over the texture; swapping them changes the outcome.
    /// </summary>
    public Pb.Specifics.CompositionMode CompositionMode1 { get; set; }
    public bool Clipping1 { get; set; }
    public Pb.Specifics.CompositionMode CompositionMode2 { get; set; }
    public bool Clipping2 { get; set; }
    public Rect Area { get; set; }

    public override IEnumerable<string> ColorIds => [OverlayColorId];
    public override IEnumerable<string> ImageIds => [OverlayImageId];
    internal override TextureModifierType Type => TextureModifierType.TextureOverlayModifier;

    public Pb.Specifics.TextureOverlayModifier ToProtobuf() => new()
    {
        OverlayImageId = OverlayImageId,
        OverlayColorId = OverlayColorId,
        CompositionMode1 = CompositionMode1,
        Clipping1 = Clipping1,
        CompositionMode2 = CompositionMode2,
        Clipping2 = Clipping2,
        Area = Area.ToKelvo(),
    };

    public void FromProtobuf(Pb.Specifics.TextureOverlayModifier serialized)
    {
        OverlayImageId = serialized.OverlayImageId;
        OverlayColorId = serialized.OverlayColorId;
        CompositionMode1 = serialized.CompositionMode1;
        Clipping1 = serialized.Clipping1;
        CompositionMode2 = serialized.CompositionMode2;
        Clipping2 = serialized.Clipping2;
        // Only the rectangle is a nested message that can be absent, so only it goes through
        // Required.
        Area = Required(serialized.Area, "TextureOverlayModifier.area").ToEngine();
    }
}
