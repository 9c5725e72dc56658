using Kelvo.Engine.Hosting;
using SkiaSharp;

namespace Kelvo.Engine.UI;

/// <summary>Walks the canvases, parents first, and has every graphic in view draw itself through its clips, masks and groups.</summary>
internal sealed class TreePainter(TextureImages images) : IDisposable
{
    private static readonly Color FocusColor = new Color32(0, 150, 250);

    private readonly Painter painter = new(images);
    private readonly SKPaint keepInside = new() { BlendMode = SKBlendMode.DstIn };
    private readonly SKPaint focusRing = new() { IsAntialias = true, Style = SKPaintStyle.Stroke, Color = Painter.ToSkia(FocusColor) };

    private SKCanvas Canvas => painter.Canvas;

    /// <summary>Draws all canvases on a Skia canvas of the screen's size.</summary>
    public void Paint(SKCanvas canvas)
    {
        painter.Canvas = canvas;
        for (var i = 0; i < UICanvas.All.Count; i++)
        {
            painter.Scale = UICanvas.All[i].ScaleFactor;
            Visit(UICanvas.All[i].Rect, new Inherited(new Rect(Vector2.Zero, Screen.Size), Vector2.Zero, 1));
        }
    }

    public void Dispose()
    {
        painter.Dispose();
        keepInside.Dispose();
        focusRing.Dispose();
    }

    /// <summary>Puts both ends on whole pixels. Thin lines keep one weight wherever they lie, and never vanish.</summary>
    private static (float From, float To) Snap(float from, float to)
    {
        // Neighbours whose common edge lies on half a pixel must round it the same way, whatever its last digits are.
        const float half = 0.503f;
        if (to - from is >= 4 or < 0.1f)
            return (MathF.Floor(from + half), MathF.Floor(to + half));

        var weight = MathF.Max(MathF.Floor(to - from + half), 1);
        var start = MathF.Floor((from + to - weight) / 2 + half);
        return (start, start + weight);
    }

    private void Visit(UIRect rect, Inherited above)
    {
        if (!rect.WorldExtent.Overlaps(above.View))
            return;

        if (rect.MovesByWholePixels && rect.Position.AsVector2() is var position)
            above = above with { Shift = Vector2.Round(position) - position };

        (Graphic? first, DropShadow? shadow, ShapeMask? mask, var clips) = (null, null, null, false);
        foreach (var component in rect.Owner.ComponentSpan[1..])
        {
            switch (component.IsActiveAndEnabled ? component : null)
            {
                case Graphic graphic: first ??= graphic; break;
                case GraphicGroup group: above = above with { Alpha = above.Alpha * MathUtil.Clamp01(group.Alpha) }; break;
                case DropShadow found: shadow = found; break;
                case ShapeMask found: mask = found; break;
                case RectClip: clips = true; break;
            }
        }

        if (above.Alpha <= 0)
            return;

        if (first is not null && mask is not { ShowsGraphic: false })
            PaintGraphics(rect, shadow, above);

        if (first is not null && mask is not null)
            VisitMasked(rect, first, above);
        else if (clips)
            VisitClipped(rect, above);
        else
            VisitChildren(rect, above);

        if (Focus.IsVisible && Focus.Current?.Owner == rect.Owner)
            PaintFocus(rect, above);
    }

    private void VisitChildren(UIRect rect, Inherited above)
    {
        foreach (var child in rect.Owner.ChildSpan)
        {
            if (child is { IsActiveInHierarchy: true, Transform: UIRect childRect })
                Visit(childRect, above);
        }
    }

    private void VisitClipped(UIRect rect, Inherited above)
    {
        Canvas.Save();
        var isTurned = Aim(rect, above, isPlainBox: true);
        Canvas.ClipRect(painter.Box, antialias: isTurned);
        if (isTurned)
            Canvas.ResetMatrix();

        VisitChildren(rect, above.Within(rect.WorldArea));
        Canvas.Restore();
    }

    private void VisitMasked(UIRect rect, Graphic shape, Inherited above)
    {
        var inside = above.Within(rect.WorldExtentOf(shape)) with { Alpha = above.Alpha * MathUtil.Clamp01(shape.Tint.A) };
        if (inside.Alpha <= 0 || shape.Color.A <= 0 || rect.Size.X <= 0 || rect.Size.Y <= 0)
            return;

        var saved = Canvas.Save();
        var isTurned = Aim(rect, above, shape.IsPlainBox);
        var isClipped = shape.TryClip(painter);
        if (isTurned)
            Canvas.ResetMatrix();

        if (!isClipped)
        {
            Canvas.ClipRect(OnCanvas(inside.View));
            Canvas.SaveLayer();
        }

        VisitChildren(rect, inside);
        if (!isClipped)
        {
            Canvas.SaveLayer(keepInside);
            PaintGraphic(rect, shape, above, Color.White with { A = 1 / shape.Color.A });
        }

        Canvas.RestoreToCount(saved);
    }

    private void PaintGraphics(UIRect rect, DropShadow? shadow, Inherited above)
    {
        if (shadow is not null)
        {
            painter.Shadow = shadow;
            PaintGraphics(rect, null, above with { Shift = above.Shift + Vector2.Round(shadow.Offset * painter.Scale) });
            painter.Shadow = null;
        }

        foreach (var component in rect.Owner.ComponentSpan[1..])
        {
            if (component is Graphic { IsActiveAndEnabled: true } graphic && graphic.Tint is { A: > 0 } tint)
                PaintGraphic(rect, graphic, above, tint with { A = MathF.Min(tint.A, 1 / MathF.Max(graphic.Color.A, 0.001f)) * above.Alpha });
        }
    }

    private void PaintGraphic(UIRect rect, Graphic graphic, Inherited above, Color tint)
    {
        if (graphic is ImageGraphic { Color.A: <= 0 } || (graphic is not TextGraphic && (rect.Size.X < 0 || rect.Size.Y < 0)))
            return;

        var isTurned = Aim(rect, above, graphic.IsPlainBox);
        painter.Tint = tint;
        Callback.Run((graphic, painter), static job => job.graphic.Paint(job.painter));
        if (isTurned)
            Canvas.ResetMatrix();
    }

    private void PaintFocus(UIRect rect, Inherited above)
    {
        var isTurned = Aim(rect, above, isPlainBox: true);
        var weight = MathF.Max(MathF.Round(0.8f * painter.Scale), 1);
        var shape = (rect.Running<MeshGraphic>() ?? Focus.Current!.TargetGraphic as MeshGraphic)?.CornerRadius ?? 2 * painter.Scale;
        focusRing.StrokeWidth = weight;
        Canvas.DrawRoundRect(SKRect.Inflate(painter.Box, 1.5f * weight, 1.5f * weight), shape + 1.5f * weight, shape + 1.5f * weight, focusRing);
        if (isTurned)
            Canvas.ResetMatrix();
    }

    /// <summary>Gives the painter a rectangle's box. True if that took a matrix on the canvas, which the caller resets.</summary>
    private bool Aim(UIRect rect, Inherited above, bool isPlainBox)
    {
        ref readonly var world = ref rect.LocalToWorld;
        var scale = painter.Scale;
        var isUpright = MathF.Abs(world.M12) + MathF.Abs(world.M21) < 1e-4f;
        if (isUpright && (isPlainBox || MathF.Abs(world.M11 - scale) + MathF.Abs(world.M22 - scale) < 1e-4f))
        {
            var area = rect.WorldArea;
            var exact = painter.ExactBox = OnCanvas(new Rect(area.Min + above.Shift, area.Size));
            var (across, down) = (Snap(exact.Left, exact.Right), Snap(exact.Top, exact.Bottom));
            painter.Box = new SKRect(across.From, down.From, across.To, down.To);
            return false;
        }

        var corner = Vector2.Transform(new Vector2(rect.Area.X, rect.Area.YMax), world) + above.Shift;
        Canvas.SetMatrix(new SKMatrix(
            world.M11 / scale, -world.M21 / scale, corner.X, -world.M12 / scale, world.M22 / scale, Screen.Height - corner.Y, 0, 0, 1));
        painter.Box = painter.ExactBox = SKRect.Create(rect.Size.X * scale, rect.Size.Y * scale);
        return true;
    }

    private static SKRect OnCanvas(Rect world) => new(world.X, Screen.Height - world.YMax, world.XMax, Screen.Height - world.Y);

    /// <summary>What an element takes from those above it: the part of the screen left by clips, a shift in pixels, an alpha.</summary>
    private readonly record struct Inherited(Rect View, Vector2 Shift, float Alpha)
    {
        public Inherited Within(Rect area) => this with { View = View.Intersection(area.Grown(1)) };
    }
}
