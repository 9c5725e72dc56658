using System.Runtime.CompilerServices;
using Kelvo.Engine.Hosting;
using SkiaSharp;

namespace Kelvo.Engine.UI;

/// <summary>
/// Walks the canvases, parents first, and has every graphic in view draw itself through its clips, masks and groups.
/// </summary>
internal sealed class TreePainter(TextureImages images) : IDisposable
{
    private readonly Painter painter = new(images);
    private readonly SKPaint keepInside = new() { BlendMode = SKBlendMode.DstIn };
    private readonly SKPaint focusRing = new() { IsAntialias = true, Style = SKPaintStyle.Stroke, Color = new(0, 150, 250) };
    private UIRect? focused;

    private SKCanvas Canvas => painter.Canvas;

    /// <summary>Draws all canvases on a Skia canvas of the screen's size.</summary>
    public void Paint(SKCanvas canvas)
    {
        painter.Canvas = canvas;
        focused = Focus.IsVisible ? Focus.Current?.Rect : null;
        for (var i = 0; i < UICanvas.All.Count; i++)
        {
            var plan = UICanvas.All[i].Rect.Plan;
            painter.Scale = UICanvas.All[i].ScaleFactor;
            plan.Refresh();
            Visit(plan, new Inherited(new Rect(Vector2.Zero, Screen.Size), Vector2.Zero, 1));
        }
    }

    public void Dispose()
    {
        painter.Dispose();
        keepInside.Dispose();
        focusRing.Dispose();
    }

    private void Visit(DrawPlan plan, in Inherited above)
    {
        if (plan.Group is null && !plan.MovesByWholePixels)
            PaintElement(plan, above);
        else
            VisitFadedOrScrolled(plan, above);
    }

    // The rarer ways stay out of line: their locals would be cleared on each call of the common one.
    [MethodImpl(MethodImplOptions.NoInlining)]
    private void VisitFadedOrScrolled(DrawPlan plan, in Inherited above)
    {
        var position = plan.Rect.Position.AsVector2();
        var shift = plan.MovesByWholePixels ? Vector2.Round(position) - position : above.Shift;
        if (above.Alpha * MathUtil.Clamp01(plan.Group?.Alpha ?? 1) is > 0 and var alpha)
            PaintElement(plan, new Inherited(above.View, shift, alpha));
    }

    private void PaintElement(DrawPlan plan, in Inherited above)
    {
        if (plan.Mask is not { ShowsGraphic: false })
        {
            if (plan.Shadow is { } shadow)
                PaintShadow(plan, shadow, above);

            PaintGraphics(plan, above.Shift, above.Alpha);
        }

        if (plan is { Mask: not null, Graphics: [var shape, ..] })
            VisitMasked(plan, shape, above);
        else if (plan.Clips)
            VisitClipped(plan, above);
        else if (!plan.Branches.IsEmpty)
            VisitBranches(plan, above);

        if (plan.Rect == focused)
            PaintFocus(plan.Rect, above.Shift);
    }

    private void VisitBranches(DrawPlan plan, in Inherited above)
    {
        if (above.View is { } onScreen)
        {
            VisitBranchesInView(plan, onScreen, above);
            return;
        }

        foreach (ref readonly var branch in plan.Branches)
        {
            if (branch.LoneGraphic is { } graphic && focused is null)
                PaintGraphic(graphic, above.Shift, above.Alpha);
            else
                Visit(branch.Plan, above);
        }
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private void VisitBranchesInView(DrawPlan plan, Rect onScreen, in Inherited above)
    {
        var area = plan.Rect.LocalBoxAround(onScreen);
        var unclipped = above with { View = null };
        var view = new Vector4(area.Min, area.XMax, area.YMax);
        foreach (ref readonly var branch in plan.Branches)
        {
            if (branch.Overlaps(view))
                Visit(branch.Plan, in branch.LiesWithin(view) ? ref unclipped : ref above);
        }
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private void VisitClipped(DrawPlan plan, in Inherited above)
    {
        Canvas.Save();
        painter.Aim(plan.Rect, above.Shift);
        Canvas.ClipRect(painter.Box, antialias: true);
        painter.Straighten();
        VisitBranches(plan, above.Within(plan.Rect.WorldArea));
        Canvas.Restore();
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private void VisitMasked(DrawPlan plan, Graphic shape, in Inherited above)
    {
        var rect = plan.Rect;
        var inside = above.Within(UIRect.BoxAround(shape.Extent, rect.LocalToWorld));
        inside = inside with { Alpha = above.Alpha * MathUtil.Clamp01(shape.Tint.A) };
        if (inside.Alpha <= 0 || shape.Color.A <= 0 || rect.Size.X <= 0 || rect.Size.Y <= 0)
            return;

        var saved = Canvas.Save();
        painter.Aim(shape, above.Shift);
        var hasOutline = shape.TryClip(painter);
        painter.Straighten();
        if (!hasOutline)
        {
            Canvas.ClipRect(Painter.OnCanvas(inside.View!.Value));
            Canvas.SaveLayer();
        }

        VisitBranches(plan, inside);
        if (!hasOutline)
        {
            Canvas.SaveLayer(keepInside);
            PaintTinted(shape, above.Shift, new Vector4(1, 1, 1, 1 / shape.Color.A));
        }

        Canvas.RestoreToCount(saved);
    }

    private void PaintShadow(DrawPlan plan, DropShadow shadow, in Inherited above)
    {
        painter.Shadow = shadow;
        PaintGraphics(plan, above.Shift + Vector2.Round(shadow.Offset * painter.Scale), above.Alpha);
        painter.Shadow = null;
    }

    private void PaintGraphics(DrawPlan plan, Vector2 shift, float alpha)
    {
        foreach (var graphic in plan.Graphics)
            PaintGraphic(graphic, shift, alpha);
    }

    private void PaintGraphic(Graphic graphic, Vector2 shift, float alpha)
    {
        // A multiplied tint may lift a translucent colour to opaque, but must not undo a group's fading.
        var tint = graphic.TintFactors;
        var opacity = (tint.W > 1 ? MathF.Min(tint.W, 1 / graphic.Color.A) : tint.W) * alpha;
        if (opacity > 0)
            PaintTinted(graphic, shift, tint.WithElement(3, opacity));
    }

    private void PaintTinted(Graphic graphic, Vector2 shift, Vector4 tint)
    {
        painter.Aim(graphic, shift);
        painter.Tint = tint;
        if (painter.Size is { X: >= 0, Y: >= 0 } || graphic is TextGraphic)
            graphic.Paint(painter);

        painter.Straighten();
    }

    private void PaintFocus(UIRect rect, Vector2 shift)
    {
        var weight = focusRing.StrokeWidth = MathF.Max(MathF.Round(0.8f * painter.Scale), 1);
        var ground = rect.Running<MeshGraphic>() ?? Focus.Current?.TargetGraphic as MeshGraphic;

        // A text field is only the part of its ground that the text may fill.
        painter.Aim(ground is not null && rect.Owner.IsWithin(ground.Owner) ? ground.Rect : rect, shift);

        // A bare glyph has room around it, and an animated control a rim. The ring lies there, clear of what is beside them.
        var outset = Focus.Current switch
        {
            { TargetGraphic: TextGraphic } when ground is null => -MathF.Floor(painter.Box.Height / 6) - weight / 2,
            { Transition: ControlTransition.Animation } => 0,
            _ => 1.5f * weight,
        };
        var radius = (ground?.CornerRadius ?? 2 * painter.Scale) + 1.5f * weight;

        // A control that fills its list has the ring on its own edge, where the list does not cut it off. Skia's bounds are a
        // pixel too large.
        var ring = SKRect.Inflate(painter.Box, outset, outset);
        ring.Intersect(SKRect.Inflate(Canvas.LocalClipBounds, -1 - weight / 2, -1 - weight / 2));
        Canvas.DrawRoundRect(ring, radius, radius, focusRing);
        painter.Straighten();
    }

    /// <summary>
    /// What an element takes from those above it: the part of the screen left by clips, a shift in pixels, an alpha.
    /// </summary>
    /// <param name="View">Null below a branch that lies wholly in view.</param>
    private readonly record struct Inherited(Rect? View, Vector2 Shift, float Alpha)
    {
        public Inherited Within(Rect area) => this with { View = View?.Intersection(area.Grown(1)) ?? area.Grown(1) };
    }
}
