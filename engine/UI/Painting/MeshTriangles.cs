using SkiaSharp;

namespace Kelvo.Engine.UI;

/// <summary>A triangle in pixels, y down.</summary>
internal readonly record struct MeshTriangle(UIVertex A, UIVertex B, UIVertex C)
{
    /// <summary>Negative where it is wound against the clock.</summary>
    public float Area => Vector2.Cross(B.Position - A.Position, C.Position - A.Position) / 2;

    public bool IsOfOneColor => A.Color == B.Color && B.Color == C.Color;

    public UIVertex this[int corner] => (corner % 3) switch { 0 => A, 1 => B, _ => C };
}

/// <summary>A mesh's triangles in pixels, all wound one way, and the outlines that they make.</summary>
internal sealed class MeshTriangles : List<MeshTriangle>
{
    public MeshTriangles(MeshBuilder mesh, SKMatrix toPixels)
    {
        for (var i = 0; i + 2 < mesh.Indices.Count; i += 3)
        {
            var triangle = new MeshTriangle(At(i), At(i + 1), At(i + 2));
            if (MathF.Abs(triangle.Area) > 0)
                Add(triangle.Area > 0 ? triangle : triangle with { B = triangle.C, C = triangle.B });
        }

        UIVertex At(int i)
        {
            var vertex = mesh.Vertices[mesh.Indices[i]];
            var point = toPixels.MapPoint(vertex.Position.X, vertex.Position.Y);

            // Corners that should coincide must do so exactly, or the edges between them would not cancel.
            return vertex with { Position = Vector2.Round(new Vector2(point.X, point.Y) * 256) / 256 };
        }
    }

    /// <summary>The edges that no neighbour shares.</summary>
    public static List<(UIVertex From, UIVertex To)> Rim(IEnumerable<MeshTriangle> triangles)
    {
        var edges =
            triangles.SelectMany(triangle => Enumerable.Range(0, 3).Select(i => (From: triangle[i], To: triangle[i + 1])))
                .ToList();
        var unmatched = edges.CountBy(edge => (edge.From.Position, edge.To.Position)).ToDictionary();
        return edges.FindAll(edge =>
        {
            var reverse = (edge.To.Position, edge.From.Position);
            return !unmatched.TryGetValue(reverse, out var count) || (unmatched[reverse] = count - 1) < 0;
        });
    }

    /// <summary>One path for all, so that no seams show between the triangles.</summary>
    public static SKPath Outline(IEnumerable<MeshTriangle> triangles)
    {
        var onward = Rim(triangles).GroupBy(edge => edge.From.Position, edge => edge.To.Position)
            .ToDictionary(group => group.Key, group => new Stack<Vector2>(group));
        using var path = new SKPathBuilder();
        foreach (var (start, fromStart) in onward)
        {
            while (fromStart.TryPop(out var point))
            {
                path.MoveTo(start.X, start.Y);
                for (; point != start; point = onward[point].Pop())
                    path.LineTo(point.X, point.Y);

                path.Close();
            }
        }

        return path.Detach();
    }
}
