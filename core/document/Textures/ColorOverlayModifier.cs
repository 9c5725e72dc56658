/*
 * Holds the settings of a flat colour layer: the colour by id, how it is composited, and the
 * rectangle. TextureModifier keeps it as a body and picks it by type when converting to and from
 * messages.
 */
using Kelvo.Engine;
using KelvoCore.Common.Types.Serializable;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>Lays a flat colour over a texture.</summary>
public sealed class ColorOverlayModifier : TextureModifierBody, IProtobufConvertibleObject<Pb.Specifics.ColorOverlayModifier>
{
    public string OverlayColorId { get; set; } = null!;
    public Pb.Specifics.CompositionMode CompositionMode { get; set; }
    public bool Clipping { get; set; }
    public Rect Area { get; set; }

    /// <summary>
    /// The colour is a reference to an element, not a value, so code that gathers a layer's
    /// dependencies finds it here.
    /// </summary>
    public override IEnumerable<string> ColorIds => [OverlayColorId];
    internal override TextureModifierType Type => TextureModifierType.ColorOverlayModifier;

    public Pb.Specifics.ColorOverlayModifier ToProtobuf() =>
        new() { OverlayColorId = OverlayColorId, CompositionMode = CompositionMode, Clipping = Clipping, Area = Area.ToKelvo() };

    public void FromProtobuf(Pb.Specifics.ColorOverlayModifier serialized)
    {
        OverlayColorId = serialized.OverlayColorId;
        CompositionMode = serialized.CompositionMode;
        Clipping = serialized.Clipping;
        Area = Required(serialized.Area, "ColorOverlayModifier.area").ToEngine();
    }
}
