namespace Kelvo.Engine.Physics;

/// <summary>A convex polyhedron, or a single triangle, in the space of its collider.</summary>
/// <param name="Faces">Three corners of each face, in any order.</param>
internal sealed record Hull(Vector3[] Corners, int[] Faces)
{
    private const float Flatness = 1e-3f;

    /// <summary>The cube of side 1 around the origin.</summary>
    public static Hull Cube { get; } = new(
        [.. Enumerable.Range(0, 8).Select(corner => new Vector3(corner & 1, corner >> 1 & 1, corner >> 2) - new Vector3(0.5f))],
        [0, 2, 4, 1, 3, 5, 0, 1, 4, 2, 3, 6, 0, 1, 2, 4, 5, 6]);

    /// <summary>
    /// Takes a mesh apart. A connected piece that is closed and convex becomes one hull, which is quicker than its triangles
    /// and also has an inside; of any other piece each triangle is a hull.
    /// </summary>
    public static List<Hull> Split(Vector3[] vertices, IEnumerable<int> indices)
    {
        var triangles = indices.Chunk(3).Where(triangle => triangle.Length == 3).ToList();
        var parents = Enumerable.Range(0, vertices.Length).ToArray();
        foreach (var triangle in triangles)
        {
            parents[RootOf(triangle[1])] = RootOf(triangle[0]);
            parents[RootOf(triangle[2])] = RootOf(triangle[0]);
        }

        var hulls = new List<Hull>();
        foreach (var piece in triangles.GroupBy(triangle => RootOf(triangle[0])))
        {
            var faces = piece.Where(triangle => NormalOf(vertices, triangle) != Vector3.Zero).ToList();
            if (IsClosed(piece) && Enclosing(vertices, faces) is { } hull)
                hulls.Add(hull);
            else
                hulls.AddRange(faces.Select(face => new Hull([.. face.Select(corner => vertices[corner])], [0, 1, 2])));
        }

        return hulls;

        int RootOf(int vertex)
        {
            while (parents[vertex] != vertex)
                vertex = parents[vertex] = parents[parents[vertex]];

            return vertex;
        }
    }

    /// <summary>The unit normal of three corners; zero where they lie on a line.</summary>
    public static Vector3 NormalOf(Vector3[] corners, ReadOnlySpan<int> face)
    {
        var normal = Vector3.Cross(corners[face[1]] - corners[face[0]], corners[face[2]] - corners[face[0]]);
        return normal.LengthSquared() > 1e-16f ? Vector3.Normalize(normal) : Vector3.Zero;
    }

    private static bool IsClosed(IEnumerable<int[]> triangles) => triangles
        .SelectMany(triangle => triangle.Select((corner, i) => (From: corner, To: triangle[(i + 1) % 3])))
        .CountBy(edge => (Math.Min(edge.From, edge.To), Math.Max(edge.From, edge.To)))
        .All(edge => edge.Value == 2);

    /// <summary>Null unless all corners lie on one side of every face, and not all in it.</summary>
    private static Hull? Enclosing(Vector3[] vertices, List<int[]> faces)
    {
        var used = faces.SelectMany(face => face).Distinct().ToList();
        foreach (var face in faces)
        {
            var normal = NormalOf(vertices, face);
            var heights = used.Select(corner => Vector3.Dot(vertices[corner] - vertices[face[0]], normal));
            if (heights.Min() < -Flatness == heights.Max() > Flatness)
                return null;
        }

        return faces.Count == 0
            ? null
            : new Hull([.. used.Select(corner => vertices[corner])], [.. faces.SelectMany(face => face).Select(IndexOf)]);

        int IndexOf(int corner) => used.IndexOf(corner);
    }
}
