using System.Runtime.CompilerServices;

namespace KelvoCore.Plugin;

/// <summary>One segment of a Catmull-Rom spline, from <c>p1</c> to <c>p2</c>, with knots spaced by distance^alpha.</summary>
public readonly struct CatmullRomSpline3
{
    /// <summary>The alpha at which a spline forms neither loops nor cusps within a segment.</summary>
    public const float Centripetal = 0.5f;

    private readonly Vector3 p0, p1, p2, p3;
    private readonly float t1, t2, t3;

    public CatmullRomSpline3(float alpha, Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3)
    {
        this.p0 = p0;
        this.p1 = p1;
        this.p2 = p2;
        this.p3 = p3;
        t1 = GetT(alpha, 0, p0, p1);
        t2 = GetT(alpha, t1, p1, p2);
        t3 = GetT(alpha, t2, p2, p3);
    }

    /// <summary>The point at <paramref name="r"/>, which runs from 0 to 1.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Vector3 Calc(float r)
    {
        var t = t1 + (t2 - t1) * r;
        var a1 = Blend(p0, p1, 0, t1, t);
        var a2 = Blend(p1, p2, t1, t2, t);
        var a3 = Blend(p2, p3, t2, t3, t);
        return Blend(Blend(a1, a2, 0, t2, t), Blend(a2, a3, t1, t3, t), t1, t2, t);
    }

    private static float GetT(float alpha, float t, Vector3 from, Vector3 to) => t + MathF.Pow(Vector3.Distance(from, to), alpha);

    // Equal control points share a knot; the interval between them is that one point.
    private static Vector3 Blend(Vector3 from, Vector3 to, float start, float end, float t) =>
        end == start ? from : ((end - t) * from + (t - start) * to) / (end - start);
}
