using Kelvo.Engine;
using KelvoCore.Common.SpecificTypes;

namespace KelvoCore.Plugin;

/// <summary>Lays out the spine of a strand: evenly spaced frames along the curve through its control points.</summary>
public static class HairUtility
{
    /// <summary>Far more rings than any strand shows; the division count is whatever the file says.</summary>
    public const int MostSamples = 2048;

    private const int SmoothingReach = 3;

    /// <summary>The centre line through at least two control points. It leaves the root as if it grew out of the scalp.</summary>
    public static Curve3 CenterLine(IReadOnlyList<ControlPoint> controlPoints)
    {
        var points = controlPoints.Select(static control => control.Point).ToArray();
        var normals = controlPoints.Select(static control => control.Normal).ToArray();
        var back = MathUtil.Normalize(points[0] - points[1]);
        var init = points[0] + back - (Vector3.Dot(back, normals[0]) + 0.3f) * normals[0];
        return new Curve3(points, Smooth(normals), init, maxDivision: 100, minDistance: 0.005f);
    }

    /// <summary>Averages each vector with three neighbours on either side; the three at each end stay as they are.</summary>
    public static Vector3[] Smooth(Vector3[] vectors)
    {
        Vector3[] smoothed = [.. vectors];
        for (var center = SmoothingReach; center < vectors.Length - SmoothingReach; center++)
        {
            var sum = Vector3.Zero;
            for (var i = center - SmoothingReach; i <= center + SmoothingReach; i++)
                sum += vectors[i];

            smoothed[center] = sum / (2 * SmoothingReach + 1);
        }

        return smoothed;
    }

    /// <summary>
    /// At least three frames from root to tip, turned about the curve by <paramref name="rotationOffset"/> (in turns).
    /// </summary>
    public static (Vector3 Point, Quaternion Rotation)[] Interpolate(float divisionLength, Curve3 curve, Curve2 rotationOffset)
    {
        var divisions = MathF.Floor(curve.Length / divisionLength);
        var frames = new (Vector3, Quaternion)[(divisions > 1 ? (int)MathF.Min(divisions, MostSamples - 2) : 1) + 2];
        for (var i = 0; i < frames.Length; i++)
        {
            var t = (float)i / (frames.Length - 1);
            var point = curve.InterpolateWithMeta(t, out var normal);
            var tangent = curve.Tangent(t);
            var twist = MathUtil.AngleAxis(360 * rotationOffset.InterpolateX(t).Y, tangent);
            frames[i] = (point, twist * GetBasis(tangent, normal));
        }

        return frames;
    }

    /// <summary>+Z runs along the strand, +Y along the normal as far as that is square to it, +X across its width.</summary>
    public static Quaternion GetBasis(Vector3 tangent, Vector3 baseNormal) =>
        MathUtil.LookRotation(tangent, Vector3.Cross(Vector3.Cross(tangent, baseNormal), tangent));
}
