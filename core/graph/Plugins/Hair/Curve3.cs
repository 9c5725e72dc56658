using System.Runtime.CompilerServices;
using Kelvo.Engine;

namespace KelvoCore.Plugin;

/// <summary>The centre line of a strand, sampled once into a polyline, with a meta vector (its normal) carried along.</summary>
public sealed class Curve3
{
    private readonly List<Sample> samples = [];

    /// <summary>
    /// A curve from the first of at least two <paramref name="points"/> to the last, with one meta value for each;
    /// <paramref name="init"/> stands before the first point and only shapes the first segment.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Curve3(ReadOnlySpan<Vector3> points, ReadOnlySpan<Vector3> metas, Vector3 init, int maxDivision, float minDistance)
    {
        Vector3[] controls = [init, .. points, 2 * points[^1] - points[^2]];
        for (var j = 0; j < points.Length - 1; j++)
        {
            var segment = new CatmullRomSpline3(
                CatmullRomSpline3.Centripetal, controls[j], controls[j + 1], controls[j + 2], controls[j + 3]);
            for (var i = 0; i < maxDivision - 1; i++)
            {
                var r = (float)i / maxDivision;
                var point = segment.Calc(r);
                if (samples.Count == 0 || Vector3.Distance(samples[^1].Point, point) > minDistance)
                    Add(point, Vector3.Lerp(metas[j], metas[j + 1], r));
            }
        }

        Add(points[^1], metas[^1]);
    }

    public int Count => samples.Count;

    public float Length => samples[^1].Distance;

    /// <summary>The point at the share <paramref name="t"/> of the length.</summary>
    public Vector3 InterpolateWithMeta(float t, out Vector3 meta)
    {
        var (from, to) = SegmentAt(t);
        var length = to.Distance - from.Distance;
        var share = length > 0 ? MathUtil.Clamp01((Length * t - from.Distance) / length) : 1;
        meta = Vector3.Lerp(from.Meta, to.Meta, share);
        return Vector3.Lerp(from.Point, to.Point, share);
    }

    /// <summary>The direction at the share <paramref name="t"/> of the length.</summary>
    public Vector3 Tangent(float t)
    {
        var (from, to) = SegmentAt(t);
        return MathUtil.Normalize(to.Point - from.Point);
    }

    private void Add(Vector3 point, Vector3 meta) =>
        samples.Add(new Sample(point, meta, samples.Count == 0 ? 0 : Length + Vector3.Distance(samples[^1].Point, point)));

    private (Sample From, Sample To) SegmentAt(float t)
    {
        var target = Length * t;
        int low = Math.Min(1, samples.Count - 1), high = samples.Count - 1;
        while (low < high)
        {
            var middle = (low + high) / 2;
            if (target <= samples[middle].Distance)
                high = middle;
            else
                low = middle + 1;
        }

        return (samples[Math.Max(low - 1, 0)], samples[low]);
    }

    private readonly record struct Sample(Vector3 Point, Vector3 Meta, float Distance);
}
