namespace Kelvo.Studio.World.Placement;

/// <summary>The colours of a model's outline; the gradients pulse from clear to solid.</summary>
public static class HighlighColors
{
    public static readonly Color DefaultColor = new(0, 1, 1);

    /// <summary>The model may stand where it is.</summary>
    public static readonly Gradient DefaultGradient = Pulse(DefaultColor);

    public static readonly Gradient ErrorGradient = Pulse(new Color(1, 0, 0));

    private static Gradient Pulse(Color color) =>
        new() { ColorKeys = [new(color, 0), new(color, 1)], AlphaKeys = [new(0, 0), new(1, 1)] };
}
