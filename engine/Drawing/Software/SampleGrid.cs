using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Kelvo.Engine.Drawing.Software;

/// <summary>
/// The points at which a camera's picture is sampled, one in the middle of each pixel that it draws. Most triangles of a
/// distant character lie between them and leave no trace.
/// </summary>
/// <remarks>Places on the grid are measured so that the samples lie on whole numbers, beginning with zero.</remarks>
internal readonly struct SampleGrid(Matrix4x4 worldToClip, Vector2 size)
{
    /// <summary>Room for the rasteriser's own rounding.</summary>
    private const float Margin = 1 / 32f;

    /// <summary>A triangle with more samples in its box is taken to cover one.</summary>
    private const int MostSamplesTried = 6;

    /// <summary>Gives no point a place, so that every triangle may cover a sample.</summary>
    public static SampleGrid Unknown => default;

    /// <summary>How far a point lies before the camera.</summary>
    public float DepthOf(Vector3 point) => Vector4.Transform(point, worldToClip).W;

    /// <summary>NaN for a point that is not before the camera.</summary>
    public Vector2 PlaceOf(Vector3 point)
    {
        var clip = Vector4.Transform(point, worldToClip);
        return clip.W > 1e-3f ? (clip.AsVector2() / clip.W + Vector2.One) * 0.5f * size - new Vector2(0.5f) : Vector2.NaN;
    }

    /// <summary>False only where the triangle surely covers no sample.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public bool MayCover(Vector2 a, Vector2 b, Vector2 c)
    {
        if (float.IsNaN(a.X + b.X + c.X))
            return true;

        var first = FirstFrom(Vector2.MinNative(a, Vector2.MinNative(b, c)));
        var counts = LastUpTo(Vector2.MaxNative(a, Vector2.MaxNative(b, c))) - first + Vector2.One;
        return counts is { X: > 0, Y: > 0 }
            && (counts.X * counts.Y > MostSamplesTried || CoversAny(a - first, b - first, c - first, counts));
    }

    /// <summary>The same for a triangle whose corners lie anywhere in boxes, each given by two opposite corners.</summary>
    public bool MayCover(Vector4 a, Vector4 b, Vector4 c)
    {
        if (float.IsNaN(Vector4.Sum(a + b + c)))
            return true;

        var min = Vector4.MinNative(a, Vector4.MinNative(b, c));
        var max = Vector4.MaxNative(a, Vector4.MaxNative(b, c));
        var first = FirstFrom(Vector2.MinNative(min.AsVector2(), new Vector2(min.Z, min.W)));
        var last = LastUpTo(Vector2.MaxNative(max.AsVector2(), new Vector2(max.Z, max.W)));
        return first.X <= last.X && first.Y <= last.Y;
    }

    /// <summary>Tries all three edges at once, and either winding.</summary>
    private static bool CoversAny(Vector2 a, Vector2 b, Vector2 c, Vector2 counts)
    {
        var (xs, ys) = (new Vector4(a.X, b.X, c.X, a.X), new Vector4(a.Y, b.Y, c.Y, a.Y));
        var (across, up) = (new Vector4(b.X, c.X, a.X, b.X) - xs, new Vector4(b.Y, c.Y, a.Y, b.Y) - ys);
        var room = Margin * (Vector4.Abs(across) + Vector4.Abs(up));
        for (var y = 0f; y < counts.Y; y++)
        {
            for (var x = 0f; x < counts.X; x++)
            {
                var sides = across * (new Vector4(y) - ys) - up * (new Vector4(x) - xs);
                if (Vector4.LessThanOrEqualAll(sides, room) || Vector4.LessThanOrEqualAll(-sides, room))
                    return true;
            }
        }

        return false;
    }

    private static Vector2 FirstFrom(Vector2 min) =>
        Vector2.MaxNative(Vector128.Ceiling((min - new Vector2(Margin)).AsVector128()).AsVector2(), Vector2.Zero);

    private Vector2 LastUpTo(Vector2 max) =>
        Vector2.MinNative(Vector128.Floor((max + new Vector2(Margin)).AsVector128()).AsVector2(), size - Vector2.One);
}
