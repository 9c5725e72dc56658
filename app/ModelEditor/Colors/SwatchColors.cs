namespace Kelvo.Main.ModelEditor;

/// <summary>How the editor compares colours and derives darker ones.</summary>
public static class SwatchColors
{
    private const float OneStep = 1f / 255;

    /// <summary>Whether no channel differs by a whole step of an 8-bit colour.</summary>
    public static bool ColorEquals(Color x, Color y) =>
        Vector4.LessThanAll(Vector4.Abs(x.ToVector() - y.ToVector()), new Vector4(OneStep));

    public static Color RimOf(Color color) => Lower(color, saturationBy: 0, valueBy: 0.15f);

    /// <summary>An opaque colour of the same hue with less saturation and value, neither going below 0.</summary>
    public static Color Lower(Color color, float saturationBy, float valueBy)
    {
        var rgb = color.ToVector().AsVector3();
        var value = MathF.Max(rgb.X, MathF.Max(rgb.Y, rgb.Z));
        var spread = value - MathF.Min(rgb.X, MathF.Min(rgb.Y, rgb.Z));
        var newValue = MathF.Max(value - valueBy, 0);
        if (spread <= 0 || newValue == 0)
            return new Color(newValue, newValue, newValue);

        // The hue is where each channel lies between the greatest and the least.
        var hue = (new Vector3(value) - rgb) / spread;
        var newSaturation = MathF.Max(spread / value - saturationBy, 0);
        return Color.FromVector(new Vector4((Vector3.One - hue * newSaturation) * newValue, 1));
    }
}
