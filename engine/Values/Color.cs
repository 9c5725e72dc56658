namespace Kelvo.Engine;

/// <summary>A colour with straight alpha; the channels run from 0 to 1 but are never clamped.</summary>
public record struct Color(float R, float G, float B, float A = 1)
{
    public static Color White => new(1, 1, 1);
    public static Color Black => new(0, 0, 0);
    public static Color Clear => default;

    public static Color Lerp(Color from, Color to, float share) =>
        FromVector(Vector4.Lerp(from.ToVector(), to.ToVector(), MathUtil.Clamp01(share)));

    public static Color FromVector(Vector4 vector) => new(vector.X, vector.Y, vector.Z, vector.W);

    public readonly Vector4 ToVector() => new(R, G, B, A);

    public static Color operator *(Color left, Color right) => FromVector(left.ToVector() * right.ToVector());
}
