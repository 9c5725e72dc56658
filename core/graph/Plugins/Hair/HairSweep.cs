/*
 * Builds the vertices, texture coordinates and triangles of a strand, all within the constructor.
 * It first scales one ring per frame, then AddSides lays a column of vertices along the strand for
 * each outline point and joins neighbouring columns with faces; a closed section also gets a cap
 * at either end. Faces address vertices by column start plus row, so each column must hold exactly
 * one vertex per ring, in ring order.
 */
namespace KelvoCore.Plugin;

/// <summary>The surface that a cross section leaves behind as it moves along a strand, built column by column.</summary>
internal sealed class HairSweep
{
    /// <summary>
    /// At scale 0 all points of a ring would coincide, leaving triangles without area and so
    /// without a direction for their normals.
    /// </summary>
    private const float NarrowestScale = 1f / 4096;

    private readonly HairPluginParameterSet parameters;
    private readonly CrossSectionInfo section;
    private readonly Ring[] rings;

    public HairSweep(
        HairPluginParameterSet parameters, CrossSectionInfo section,
        (Vector3 Point, Quaternion Rotation)[] frames, Curve2 scaleCurve)
    {
        this.parameters = parameters;
        this.section = section;

        var shift = parameters.TextureHeightDistortion;
        var vmap = new Curve2([Vector2.Zero, new(0.5f + shift, 0.5f - shift), Vector2.One], maxDivision: 100, minDistance: 0.01f);
        var size = new Vector2(parameters.Width * parameters.WidthScale, parameters.Thickness * parameters.ThicknessScale);
        rings = new Ring[frames.Length];
        for (var row = 0; row < rings.Length; row++)
        {
            // Interpolate returns at least three frames, so the divisor is never 0 and t runs from
            // 0 at the root to 1 at the tip.
            var t = (float)row / (rings.Length - 1);
            var scale = MathF.Max(scaleCurve.InterpolateX(t).Y, NarrowestScale);
            // Reading the map at 1 - t makes V fall from close to 1 at the root to 0 at the tip.
            rings[row] = new Ring(frames[row].Point, frames[row].Rotation, size * scale, vmap.InterpolateX(1 - t).Y);
        }

        AddSides();
        if (!section.IsClosed)
            return;

        AddCap(rings[0], facesForward: false);
        AddCap(rings[^1], facesForward: true);
    }

    /// <summary>
    /// Vertices and Uvs grow together in AddVertex, so one index serves both.
    /// </summary>
    public List<Vector3> Vertices { get; } = [];
    public List<Vector2> Uvs { get; } = [];
    public List<int> Triangles { get; } = [];

    private void AddSides()
    {
        var count = section.Points.Length;

        // A closed section ends where it began, but at the far end of the texture: the seam has a column of its own.
        var seam = section.IsClosed ? AddColumn(0, section.UAt(count)) : 0;
        var left = AddColumn(0, section.UAt(0));
        for (var point = 1; point < count; point++)
        {
            var right = AddColumn(point, section.UAt(point));
            AddFace(left, right);

            var startsFace = section.IsClosed || point < count - 1;
            // A smooth point passes its column on to the next face, while a sharp one gets a
            // second column at the same place. The diamond, smooth at points 1 and 3, thus has six
            // columns: the seam, 0, 1, 2, 2 again and 3. The last point of an open section starts
            // no face and needs no copy.
            left = startsFace && !section.ConnectedPoints.Contains(point) ? AddColumn(point, section.UAt(point)) : right;
        }

        if (section.IsClosed)
            AddFace(left, seam);
    }

    private int AddColumn(int point, float u)
    {
        var first = Vertices.Count;
        foreach (var ring in rings)
            AddVertex(ring, point, u);

        return first;
    }

    /// <summary>
    /// With three rings and columns starting at 0 and 3, the first row gives the triangles 0, 3, 1
    /// and 3, 4, 1. Both wind the same way, so they face the same side.
    /// </summary>
    private void AddFace(int left, int right)
    {
        for (var row = 1; row < rings.Length; row++)
        {
            int a = left + row, b = right + row;
            Triangles.AddRange(a - 1, b - 1, a, b - 1, b, a);
        }
    }

    /// <summary>
    /// The cap has vertices of its own, which keeps its normals apart from those of the sides. A
    /// fan from the first vertex fills it: one triangle for three points, two for four. Swapping
    /// the last two corners turns the face towards the other end.
    /// </summary>
    private void AddCap(Ring ring, bool facesForward)
    {
        var first = Vertices.Count;
        var count = section.Points.Length;
        for (var point = 0; point < count; point++)
            AddVertex(ring, point, section.UAt(point == 0 ? count : point));

        for (var corner = first + 1; corner < first + count - 1; corner++)
            Triangles.AddRange(first, facesForward ? corner : corner + 1, facesForward ? corner + 1 : corner);
    }

    private void AddVertex(Ring ring, int point, float u)
    {
        // The outline lies in the ring's own XY plane, since the rotation maps +Z onto the strand.
        Vertices.Add(ring.Center + Vector3.Transform(new Vector3(section.Points[point] * ring.Size, 0), ring.Rotation));
        Uvs.Add(new Vector2(FiniteOrZero(parameters.TextureOffsetX + u / parameters.TextureWidthScale), FiniteOrZero(ring.V)));
    }

    /// <summary>
    /// A texture width scale of 0 would give infinity or NaN. Such a value costs only the texture
    /// position here, whereas a vertex that is not finite makes GenerateHairMesh drop the whole
    /// strand.
    /// </summary>
    private static float FiniteOrZero(float value) => float.IsFinite(value) ? value : 0;

    private readonly record struct Ring(Vector3 Center, Quaternion Rotation, Vector2 Size, float V);
}
