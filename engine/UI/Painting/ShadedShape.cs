/*
 * Turns triangles into one vertex buffer and one outline path when it is built, then draws both at
 * the painter's box. A border one pixel wide is added around the rim, so that pixels which the
 * clip covers only partly still have colour beneath them.
 */
using Kelvo.Engine.Drawing;
using SkiaSharp;

namespace Kelvo.Engine.UI;

/// <summary>A mesh with a texture or with blended colours: drawn a pixel too large, and clipped to its smooth outline.</summary>
internal sealed class ShadedShape : MeshShape
{
    private readonly SKVertices vertices;
    private readonly SKPath outline;
    private readonly GpuTexture? texture;

    public ShadedShape(MeshTriangles triangles, GpuTexture? texture)
    {
        this.texture = texture;
        outline = MeshTriangles.Outline(triangles);
        var corners = triangles.SelectMany(triangle => new[] { triangle.A, triangle.B, triangle.C }).ToList();
        foreach (var (start, end) in MeshTriangles.Rim(triangles))
        {
            // The triangles' winding puts the outside here: a box's top edge runs along (1, 0),
            // which gives (0, -1), upwards.
            var along = MathUtil.Normalize(end.Position - start.Position);
            var outwards = new Vector2(along.Y, -along.X);
            var (outerStart, outerEnd) =
                (start with { Position = start.Position + outwards }, end with { Position = end.Position + outwards });
            // Two triangles fill the border along this edge; the outer corners keep the colour and
            // uv of the inner ones.
            corners.AddRange(start, outerStart, outerEnd, outerEnd, end, start);
        }

        // Skia wants texture coordinates in pixels: a uv of 0.5 across 64 pixels becomes 32.
        var size = new Vector2(texture?.Width ?? 1, texture?.Height ?? 1);
        vertices = SKVertices.CreateCopy(
            SKVertexMode.Triangles,
            [.. corners.Select(corner => new SKPoint(corner.Position.X, corner.Position.Y))],
            [.. corners.Select(corner => new SKPoint(corner.Uv.X * size.X, corner.Uv.Y * size.Y))],
            [.. corners.Select(corner => Painter.ToSkia(corner.Color))]);
    }

    public override void Paint(Painter painter)
    {
        painter.Canvas.Save();
        ClipTo(outline, painter);
        painter.Canvas.Translate(painter.Box.Left, painter.Box.Top);
        painter.DrawVertices(vertices, texture.OrNull());
        painter.Canvas.Restore();
    }

    /// <summary>
    /// A clip would keep the shape but lose the alpha of its texture and colours.
    /// </summary>
    public override bool TryClip(Painter painter) => false;

    public override void Dispose()
    {
        vertices.Dispose();
        outline.Dispose();
    }
}
