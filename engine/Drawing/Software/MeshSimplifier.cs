using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Kelvo.Engine.Drawing.Software;

/// <summary>
/// Takes triangles out of a mesh by moving vertices onto their neighbours. No vertex is made or changed, so the result is
/// only another list of indices. Vertices at the same place move together, and only along their seam, so nothing tears.
/// </summary>
internal sealed class MeshSimplifier
{
    /// <summary>An open edge may meet another mesh's, or be a hem; it keeps its course this many times more closely.</summary>
    private const float EdgeStrictness = 4;

    /// <summary>A vertex with more triangles or hidden vertices around it stays, which bounds the work on any mesh.</summary>
    private const int LargestFan = 32, MostHidden = 200;

    /// <summary>The cosine of the most that a triangle may be turned.</summary>
    private const float LeastAgreement = 0.3f;

    private readonly MeshShape shape;
    private readonly Vector3[] positions;
    private readonly int[] corners;
    private readonly int[] submeshOf;

    /// <summary>For each vertex, the first at the same position: its place. The next two are by place.</summary>
    private readonly int[] placeOf;
    private readonly List<int>[] fans;
    private readonly Quadric[] quadrics;

    /// <summary>For each triangle, the vertices that were taken out where it now lies.</summary>
    private readonly List<int>?[] hidden;

    // The collapse that was last planned: where its vertices go, the triangles that remain, and what each of those hides.
    private readonly List<(int Submesh, int From, int To)> moves = [];
    private readonly List<(int Triangle, int Move, InlineArray3<int> Corners, Vector3 AreaVector)> turned = [];
    private readonly List<(int Vertex, int Triangle)> covers = [];
    private readonly List<int> neighbours = [];

    public MeshSimplifier(MeshShape shape)
    {
        this.shape = shape;
        positions = shape.Positions;
        corners = [.. shape.Triangles.SelectMany(indices => indices)];
        submeshOf = [.. shape.Triangles.SelectMany((indices, submesh) => Enumerable.Repeat(submesh, indices.Length / 3))];
        var firstAt = new Dictionary<Vector3, int>();
        placeOf = [.. positions.Select((position, vertex) => firstAt.TryAdd(position, vertex) ? vertex : firstAt[position])];
        fans = Array.ConvertAll(positions, _ => new List<int>());
        hidden = new List<int>?[submeshOf.Length];
        quadrics = new Quadric[positions.Length];
        for (var triangle = 0; triangle < submeshOf.Length; triangle++)
        {
            foreach (var corner in CornersOf(triangle))
            {
                if (fans[placeOf[corner]] is not [.., var last] || last != triangle)
                    fans[placeOf[corner]].Add(triangle);
            }
        }

        for (var triangle = 0; triangle < submeshOf.Length; triangle++)
            AddPlanes(triangle);
    }

    /// <summary>
    /// Goes on from the last result with the steps that are off by less than the tolerance. When that is let out by degrees,
    /// cheap steps go first and spread evenly.
    /// </summary>
    /// <returns>The triangles that are left of each submesh, in their order.</returns>
    public MeshPart[] Simplify(float tolerance)
    {
        if (tolerance > 0)
            CollapseAll(tolerance);

        var left = Array.ConvertAll(shape.Triangles, _ => new List<int>());
        foreach (var triangle in fans.SelectMany(fan => fan).Distinct().Order())
            left[submeshOf[triangle]].AddRange(CornersOf(triangle));

        return Array.ConvertAll(left, indices => new MeshPart([.. indices]));
    }

    private Span<int> CornersOf(int triangle) => corners.AsSpan(3 * triangle, 3);

    /// <summary>Which corner of the triangle lies at that place, or -1.</summary>
    private int CornerAt(int place, int triangle) =>
        placeOf[corners[3 * triangle]] == place ? 0
        : placeOf[corners[3 * triangle + 1]] == place ? 1
        : placeOf[corners[3 * triangle + 2]] == place ? 2 : -1;

    private Vector3 AreaVector(ReadOnlySpan<int> three) =>
        Vector3.Cross(positions[three[1]] - positions[three[0]], positions[three[2]] - positions[three[0]]);

    private void AddPlanes(int triangle)
    {
        var three = CornersOf(triangle);
        var area = AreaVector(three).Length();
        if (!(area > 0))
            return;

        var normal = AreaVector(three) / area;
        for (var i = 0; i < 3; i++)
        {
            var (from, to) = (placeOf[three[i]], placeOf[three[(i + 1) % 3]]);
            quadrics[from] += Quadric.OfPlane(positions[from], normal, area);
            if (!IsOpen(triangle, i))
                continue;

            var outwards = Vector3.Normalize(Vector3.Cross(positions[to] - positions[from], normal));
            var wall = Quadric.OfPlane(positions[from], outwards * EdgeStrictness, area);
            quadrics[from] += wall;
            quadrics[to] += wall;
        }
    }

    /// <summary>Whether no other triangle has the edge that begins at this corner.</summary>
    private bool IsOpen(int triangle, int corner)
    {
        var fan = fans[placeOf[CornersOf(triangle)[corner]]];
        var to = placeOf[CornersOf(triangle)[(corner + 1) % 3]];
        foreach (var other in CollectionsMarshal.AsSpan(fan)[..Math.Min(fan.Count, LargestFan)])
        {
            if (other != triangle && CornerAt(to, other) >= 0)
                return false;
        }

        return true;
    }

    private void CollapseAll(float tolerance)
    {
        for (var from = 0; from < fans.Length; from++)
        {
            if (fans[from].Count is 0 or > LargestFan)
                continue;

            var best = -1;
            var least = tolerance;
            foreach (var to in NeighboursOf(from))
            {
                if (ErrorOf(from, to, least) is var error && error < least)
                {
                    best = to;
                    least = error;
                }
            }

            if (best >= 0 && ErrorOf(from, best, tolerance) < tolerance)
                Collapse(from, best);
        }
    }

    private List<int> NeighboursOf(int place)
    {
        neighbours.Clear();
        foreach (var triangle in fans[place])
        {
            foreach (var corner in CornersOf(triangle))
            {
                if (placeOf[corner] != place && !neighbours.Contains(placeOf[corner]))
                    neighbours.Add(placeOf[corner]);
            }
        }

        return neighbours;
    }

    /// <summary>Fills <see cref="moves"/>; false when a vertex of the place has no partner across an edge of its own.</summary>
    private bool Plan(int from, int to)
    {
        moves.Clear();
        foreach (var triangle in fans[from])
        {
            if (CornerAt(to, triangle) is >= 0 and var end && MoveFor(from, triangle) < 0)
                moves.Add((submeshOf[triangle], CornersOf(triangle)[CornerAt(from, triangle)], CornersOf(triangle)[end]));
        }

        foreach (var triangle in fans[from])
        {
            if (MoveFor(from, triangle) < 0)
                return false;
        }

        return true;
    }

    private int MoveFor(int from, int triangle)
    {
        var vertex = CornersOf(triangle)[CornerAt(from, triangle)];
        for (var move = 0; move < moves.Count; move++)
        {
            if (moves[move].From == vertex && moves[move].Submesh == submeshOf[triangle])
                return move;
        }

        return -1;
    }

    /// <summary>Fills <see cref="turned"/>; false when a triangle would fold over.</summary>
    private bool Turn(int from, int to)
    {
        turned.Clear();
        foreach (var triangle in fans[from])
        {
            if (CornerAt(to, triangle) >= 0)
                continue;

            var move = MoveFor(from, triangle);
            InlineArray3<int> moved = default;
            CornersOf(triangle).CopyTo(moved);
            moved[CornerAt(from, triangle)] = moves[move].To;
            var (before, after) = (AreaVector(CornersOf(triangle)), AreaVector(moved));
            if (!(Vector3.Dot(before, after) > LeastAgreement * before.Length() * after.Length()))
                return false;

            turned.Add((triangle, move, moved, after));
        }

        return true;
    }

    /// <summary>
    /// Plans a collapse, and judges it at the vertices that it takes out and at those taken out earlier around them, so that
    /// small errors cannot add up. It gives up at <paramref name="limit"/>.
    /// </summary>
    private float ErrorOf(int from, int to, float limit)
    {
        var error = quadrics[from].DistanceTo(positions[to]);
        if (!(error < limit) || !Plan(from, to) || !Turn(from, to))
            return limit;

        covers.Clear();
        for (var move = 0; move < moves.Count && error < limit; move++)
            error = MathF.Max(error, Cover(moves[move].From, move));

        foreach (var triangle in fans[from])
        {
            for (var i = 0; i < hidden[triangle]?.Count && error < limit; i++)
                error = MathF.Max(error, Cover(hidden[triangle]![i], MoveFor(from, triangle)));
        }

        return covers.Count <= MostHidden ? error : limit;
    }

    /// <summary>Notes which triangle would lie over a vertex, and returns how wrong that is there.</summary>
    private float Cover(int vertex, int move)
    {
        var best = -1;
        var shares = Vector3.Zero;
        var deepest = float.NegativeInfinity;
        var candidates = CollectionsMarshal.AsSpan(turned);
        for (var i = 0; i < candidates.Length && deepest < 0; i++)
        {
            if (candidates[i].Move != move)
                continue;

            var within = SharesOf(positions[vertex], candidates[i].Corners, candidates[i].AreaVector);
            if (MathF.Min(within.X, MathF.Min(within.Y, within.Z)) is var depth && depth > deepest)
            {
                best = i;
                shares = within;
                deepest = depth;
            }
        }

        // Without a triangle left, a whole patch would vanish.
        if (best < 0)
            return float.PositiveInfinity;

        covers.Add((vertex, candidates[best].Triangle));
        return shape.ErrorAt(vertex, candidates[best].Corners, shares);
    }

    private Vector3 SharesOf(Vector3 point, ReadOnlySpan<int> three, Vector3 areaVector)
    {
        var (a, b, c) = (positions[three[0]] - point, positions[three[1]] - point, positions[three[2]] - point);
        return new Vector3(
            Vector3.Dot(Vector3.Cross(b, c), areaVector),
            Vector3.Dot(Vector3.Cross(c, a), areaVector),
            Vector3.Dot(Vector3.Cross(a, b), areaVector)) / areaVector.LengthSquared();
    }

    private void Collapse(int from, int to)
    {
        foreach (var triangle in fans[from])
        {
            hidden[triangle]?.Clear();
            if (CornerAt(to, triangle) < 0)
            {
                CornersOf(triangle)[CornerAt(from, triangle)] = moves[MoveFor(from, triangle)].To;
                fans[to].Add(triangle);
                continue;
            }

            foreach (var corner in CornersOf(triangle))
            {
                if (placeOf[corner] != from)
                    fans[placeOf[corner]].Remove(triangle);
            }
        }

        foreach (var (vertex, triangle) in covers)
            (hidden[triangle] ??= []).Add(vertex);

        fans[from].Clear();
        quadrics[to] += quadrics[from];
    }
}
