namespace Kelvo.View.Colors;

/// <summary>
/// A fixed, translucent colour laid over one that the page supplies. It stands wherever a colour does, also as the
/// destination of another: <c>Color = new TextMediumEmphasis { Destination = Gray10 }</c>.
/// </summary>
public abstract class AlphaBlender(Color color, float alpha)
{
    public Color Source { get; } = color with { A = alpha };

    /// <summary>The colour underneath; transparent until it is set.</summary>
    public Color Destination { get; set; }

    public static implicit operator Color(AlphaBlender blender) => blender.ProvideValue();

    public Color ProvideValue()
    {
        var through = Destination.A * (1 - Source.A);
        var cover = through + Source.A;
        return Color.FromVector((Source.ToVector() * Source.A + through * Destination.ToVector()) / cover) with { A = cover };
    }
}
