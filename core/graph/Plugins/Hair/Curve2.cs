using System.Runtime.CompilerServices;

namespace KelvoCore.Plugin;

/// <summary>A profile read as y over x: a spline through its control points, sampled once into a polyline.</summary>
public sealed class Curve2
{
    // Far more than any profile shows; the points and the division count of a stored curve are whatever its file says.
    private const int MostSamples = 10_000;

    private readonly List<Vector2> curvePoints = [];

    /// <summary>Fewer than two <paramref name="points"/>, or no division, give a curve without samples.</summary>
    public Curve2(ReadOnlySpan<Vector2> points, int maxDivision, float minDistance)
    {
        if (points.Length < 2 || maxDivision < 1)
            return;

        Vector2[] controls = [2 * points[0] - points[1], .. points, 2 * points[^1] - points[^2]];
        var segments = points.Length - 1;
        var divisions = Math.Min(maxDivision, Math.Max(MostSamples / segments, 1));
        for (var i = 0; i < segments; i++)
            AddSegment(controls.AsSpan(i, 4), divisions, minDistance);
    }

    /// <summary>The number of samples. The last control point is not among them.</summary>
    public int Count => curvePoints.Count;

    /// <summary>
    /// The point that lies <paramref name="t"/> to the right of the first sample; beyond the last sample, that one.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Vector2 InterpolateX(float t)
    {
        var sum = 0f;
        for (var i = 1; i < curvePoints.Count; i++)
        {
            var delta = curvePoints[i].X - curvePoints[i - 1].X;
            sum += delta;
            if (sum >= t)
                return delta == 0 ? curvePoints[i] : Vector2.Lerp(curvePoints[i], curvePoints[i - 1], (sum - t) / delta);
        }

        return curvePoints[^1];
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void AddSegment(ReadOnlySpan<Vector2> controls, int divisions, float minDistance)
    {
        var segment = new CatmullRomSpline3(CatmullRomSpline3.Centripetal,
            new Vector3(controls[0], 0), new Vector3(controls[1], 0), new Vector3(controls[2], 0), new Vector3(controls[3], 0));
        for (var i = 0; i < divisions; i++)
        {
            var sample = segment.Calc((float)i / divisions).AsVector2();
            if (i == 0 || Vector2.Distance(curvePoints[^1], sample) > minDistance)
                curvePoints.Add(sample);
        }
    }
}
