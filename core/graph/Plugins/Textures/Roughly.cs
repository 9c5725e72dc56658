using Kelvo.Engine;

namespace KelvoCore.Plugin;

/// <summary>Compares the parameters of layers so that a difference of rounding draws nothing anew.</summary>
internal static class Roughly
{
    public static bool Same(Color a, Color b) => Same(a.ToVector(), b.ToVector());

    public static bool Same(Rect a, Rect b) =>
        Same(new Vector4(a.X, a.Y, a.Width, a.Height), new Vector4(b.X, b.Y, b.Width, b.Height));

    private static bool Same(Vector4 a, Vector4 b) =>
        MathUtil.Approximately(a.X, b.X) && MathUtil.Approximately(a.Y, b.Y)
        && MathUtil.Approximately(a.Z, b.Z) && MathUtil.Approximately(a.W, b.W);
}
