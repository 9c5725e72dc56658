namespace Kelvo.Engine.Gltf;

/// <summary>Converts between glTF's colour factors, which are linear, and our colours, which are sRGB.</summary>
internal static class GltfColor
{
    public static Vector4 ToLinear(Color color) => Convert(
        color.ToVector(), static value => value <= 0.04045f ? value / 12.92f : MathF.Pow((value + 0.055f) / 1.055f, 2.4f));

    public static Color FromLinear(Vector4 factor) => Color.FromVector(Convert(
        factor, static value => value <= 0.0031308f ? value * 12.92f : 1.055f * MathF.Pow(value, 1 / 2.4f) - 0.055f));

    private static Vector4 Convert(Vector4 color, Func<float, float> curve) =>
        Vector4.Clamp(new Vector4(curve(color.X), curve(color.Y), curve(color.Z), color.W), Vector4.Zero, Vector4.One);
}
