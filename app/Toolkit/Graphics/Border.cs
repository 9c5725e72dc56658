/*
 * Builds the outline as one closed ring of vertex pairs, corner by corner and anticlockwise from
 * the upper right. Joining the last pair of a corner to the first of the next also makes the
 * straight edges. The optional fill reads the ring's vertices back, so it must come last and
 * relies on the inner ones having even indices.
 */
using Kelvo.Engine.Scenes;

namespace Kelvo.UI;

/// <summary>An outline along the inside of a rounded rectangle, which can be filled in a colour of its own.</summary>
public sealed class Border : RoundedGraphic
{
    [Setting] public float Width { get; set => SetMesh(ref field, value); }
    [Setting] public bool FillEnabled { get; set => SetMesh(ref field, value); }
    [Setting] public Color FillColor { get; set => SetMesh(ref field, value); }

    protected override void FillMesh(MeshBuilder builder)
    {
        var area = PixelArea;
        AddCorner(builder, area.Max, new(-1, -1), TopRight, quarter: 0);
        AddCorner(builder, new(area.X, area.YMax), new(1, -1), TopLeft, quarter: 1);
        AddCorner(builder, area.Min, new(1, 1), BottomLeft, quarter: 2);
        AddCorner(builder, new(area.XMax, area.Y), new(-1, 1), BottomRight, quarter: 3);

        var count = builder.Vertices.Count;
        for (var inner = 0; inner < count; inner += 2)
        {
            // The remainder closes the ring: with 24 vertices, the pair at 22 joins the one at 0.
            var next = (inner + 2) % count;
            builder.Indices.AddRange(inner, inner + 1, next, next + 1, next, inner + 1);
        }

        if (FillEnabled)
            AddFill(builder, area.Center);
    }

    /// <summary>Adds pairs of an inner and an outer vertex, about one for each canvas unit of the arc.</summary>
    private void AddCorner(MeshBuilder builder, Vector2 corner, Vector2 inwards, float wantedRadius, int quarter)
    {
        var radius = MathF.Max(Fitted(wantedRadius), 0);
        var color = (Color32)Color;
        // With radius 10 and width 3 both arcs share a centre; with radius 2 and width 5 the inner
        // one shrinks to a sharp corner 5 units in.
        var (outerCenter, innerCenter) = (corner + inwards * radius, corner + inwards * MathF.Max(radius, Width));
        var segments = (int)MathF.Ceiling(MathF.Max(2, radius * MathF.PI / 2));
        for (var step = 0; step <= segments; step++)
        {
            // The angle is in half turns: quarter 1 at mid-arc gives 0.75, which is 135 degrees.
            var (sin, cos) = float.SinCosPi((quarter + (float)step / segments) / 2);
            builder.Vertices.Add(new(innerCenter + new Vector2(cos, sin) * MathF.Max(radius - Width, 0), color));
            builder.Vertices.Add(new(outerCenter + new Vector2(cos, sin) * radius, color));
        }
    }

    private void AddFill(MeshBuilder builder, Vector2 center)
    {
        var hub = builder.Vertices.Count;
        var spokes = hub / 2;
        builder.Vertices.Add(new(center, (Color32)FillColor));
        for (var spoke = 0; spoke < spokes; spoke++)
        {
            // The inner vertices are copied because each vertex carries one colour, and the
            // outline's differs from the fill's.
            builder.Vertices.Add(new(builder.Vertices[2 * spoke].Position, (Color32)FillColor));
            builder.Indices.AddRange(hub, hub + 1 + spoke, hub + 1 + (spoke + 1) % spokes);
        }
    }
}
