/*
 * Holds three colour references, for shadow, main and highlight, and converts them to and from the
 * stored message. The colours themselves live elsewhere and are named only by id; ColorIds lists
 * them for code that works through the base type.
 */
namespace KelvoCore.Common.SpecificTypes;

/// <summary>Maps the tones of a skin texture onto three colours.</summary>
public sealed class SkinGradationMapModifier
    : TextureModifierBody, IProtobufConvertibleObject<Pb.Specifics.SkinGradationMapModifier>
{
    /// <summary>One colour of the map.</summary>
    public record struct StrengthColorPair(string ColorId);

    /// <summary>
    /// A pair that was never set is the struct's default, with a null ColorId, so set all three
    /// before reading ColorIds.
    /// </summary>
    public StrengthColorPair Shadow { get; set; }
    public StrengthColorPair Main { get; set; }
    public StrengthColorPair Highlight { get; set; }

    public override IEnumerable<string> ColorIds => [Shadow.ColorId, Main.ColorId, Highlight.ColorId];
    internal override TextureModifierType Type => TextureModifierType.SkinGradationMapModifier;

    public Pb.Specifics.SkinGradationMapModifier ToProtobuf() => new()
    {
        Shadow = new() { ColorId = Shadow.ColorId },
        Main = new() { ColorId = Main.ColorId },
        Highlight = new() { ColorId = Highlight.ColorId },
    };

    public void FromProtobuf(Pb.Specifics.SkinGradationMapModifier serialized)
    {
        // Each tone is a message of its own, so each is checked separately and under its own field
        // name.
        Shadow = new(Required(serialized.Shadow, "SkinGradationMapModifier.shadow").ColorId);
        Main = new(Required(serialized.Main, "SkinGradationMapModifier.main").ColorId);
        Highlight = new(Required(serialized.Highlight, "SkinGradationMapModifier.highlight").ColorId);
    }
}
