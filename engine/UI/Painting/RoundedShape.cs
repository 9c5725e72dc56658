using SkiaSharp;

namespace Kelvo.Engine.UI;

/// <summary>A mesh that fills its box but for corners rounded by <see cref="Sprite.Arc"/>, drawn from the exact curves.</summary>
internal sealed class RoundedShape(SKPoint[] radii, Color color) : MeshShape
{
    private readonly SKRoundRect outline = new();
    private SKRect placedIn;

    public float LeastRadius { get; } = radii.Min(radius => radius.X);

    /// <summary>Null for any other mesh.</summary>
    public static RoundedShape? Recognise(MeshTriangles triangles, SKSize box)
    {
        const float tolerance = 0.05f;
        ReadOnlySpan<Vector2> corners = [Vector2.Zero, new(box.Width, 0), new(box.Width, box.Height), new(0, box.Height)];
        var radii = new SKPoint[4];
        var color = triangles[0].A.Color;
        var area = 0f;
        foreach (var triangle in triangles)
        {
            if (!triangle.IsOfOneColor || triangle.A.Color != color)
                return null;

            area += triangle.Area;
            if (With(triangle, Vector2.Zero) is not { } outside)
                continue;

            // The arc leaves the edge at one vertex; the one outside it lies on the way from there to the box's corner.
            if (With(triangle, Vector2.UnitX) is not { } tangent)
                return null;

            var toCorner = (outside - tangent) / (1 - Sprite.ArcHeight);
            var corner = 0;
            while (corner < 4 && Vector2.Distance(corners[corner], tangent + toCorner) > tolerance)
                corner++;

            if (corner == 4)
                return null;

            radii[corner] = new SKPoint(toCorner.Length(), toCorner.Length());
        }

        var cutAway = radii.Sum(radius => MathF.Pow(radius.X * Sprite.ArcHeight, 2));
        return MathF.Abs(area + cutAway - box.Width * box.Height) <= tolerance * (box.Width + box.Height)
            ? new(radii, color)
            : null;
    }

    public override void Paint(Painter painter) => painter.Canvas.DrawRoundRect(Placed(painter), painter.Brush(color));

    public override bool TryClip(Painter painter)
    {
        painter.Canvas.ClipRoundRect(Placed(painter), antialias: true);
        return true;
    }

    public override void Dispose() => outline.Dispose();

    private static Vector2? With(MeshTriangle triangle, Vector2 uv) =>
        triangle.A.Uv == uv ? triangle.A.Position
        : triangle.B.Uv == uv ? triangle.B.Position
        : triangle.C.Uv == uv ? triangle.C.Position
        : null;

    private SKRoundRect Placed(Painter painter)
    {
        var exact = painter.ExactBox;
        if (placedIn == exact)
            return outline;

        // A disc has no straight edge that whole pixels would sharpen; they would only make it oval or move it off centre.
        placedIn = exact;
        if (MathF.Abs(exact.Width - exact.Height) < 0.01f && 2 * LeastRadius > exact.Width - 1.01f)
            outline.SetOval(exact);
        else
            outline.SetRectRadii(painter.Box, radii);

        return outline;
    }
}
