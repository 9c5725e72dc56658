/*
 * Paints a sprite, or a plain rectangle where there is none, into the element's box. Paint settles
 * the box, clips it to the filled share if the mode asks for that, and leaves the drawing to
 * PaintWhole, which picks between material, flat colour, nine slices and the whole texture. The
 * material's canvas and the sector path are kept between paints; the canvas is released when the
 * graphic is disabled, the path replaced when its size or angle changes.
 */
using Kelvo.Engine.Scenes;
using SkiaSharp;

namespace Kelvo.Engine.UI;

/// <summary>How a sprite covers its rectangle.</summary>
public enum ImageMode
{
    Stretched,

    /// <summary>The sprite's border keeps its size.</summary>
    Sliced,

    /// <summary>Only a share of it is shown.</summary>
    Filled,
}

/// <summary>Where the shown share of a filled image begins.</summary>
public enum FillOrigin
{
    Left,
    Right,
    Bottom,
    Top,
    /// <summary>
    /// ClipToFill tells sides from turns by order, so the four sides must stand before this value.
    /// Both turns begin at the top centre.
    /// </summary>
    Clockwise,
    CounterClockwise,
}

/// <summary>A sprite, or without one a rectangle of its colour.</summary>
public class ImageGraphic : Graphic, ILayoutSource
{
    private readonly MaterialCanvas shaded = new();
    /// <summary>
    /// Lies around the origin, so a moved image can reuse it; only size and angle matter.
    /// </summary>
    private (SKPath Path, SKSize Size, float Degrees)? sector;

    /// <summary>
    /// Measure depends on the sprite and the mode, which is why these two go through SetLayout and
    /// the settings below do not.
    /// </summary>
    [Setting] public Sprite? Sprite { get => field.OrNull(); set => SetLayout(ref field, value); }
    [Setting] public ImageMode Mode { get; set => SetLayout(ref field, value); }
    [Setting] public bool PreserveAspect { get; set; }
    [Setting] public FillOrigin FillOrigin { get; set; }
    [Setting] public float FillAmount { get; set => field = MathUtil.Clamp01(value); } = 1;

    internal override bool IsPlainBox => Sprite is null && Material is null && Mode != ImageMode.Filled;

    /// <summary>
    /// A sliced sprite asks only for its two borders: 12 and 12 pixels at 2 pixels per unit make
    /// 12.
    /// </summary>
    public virtual LayoutSizes Measure(Axis axis) => new(0, Sprite is not { } sprite ? 0
        : Mode == ImageMode.Sliced ? sprite.Border.Total(axis) / sprite.PixelsPerUnit
        : sprite.Size.Along(axis));

    protected override void OnDisabled()
    {
        shaded.Release();
        base.OnDisabled();
    }

    internal override bool TryClip(Painter painter)
    {
        if (IsPlainBox)
            painter.Canvas.ClipRect(painter.Box, antialias: true);

        return IsPlainBox;
    }

    internal override void Paint(Painter painter)
    {
        if (Color.A <= 0)
            return;

        // Sliced is left out because PaintSlices works from the painter's own box.
        var box = PreserveAspect && Mode != ImageMode.Sliced && Sprite is { } sprite
            ? Fitted(painter.Box, sprite.Size)
            : painter.Box;
        if (Mode != ImageMode.Filled)
        {
            PaintWhole(painter, box);
            return;
        }

        painter.Canvas.Save();
        ClipToFill(painter.Canvas, box);
        PaintWhole(painter, box);
        painter.Canvas.Restore();
    }

    private void PaintWhole(Painter painter, SKRect box)
    {
        // A material comes before the mode, so a sliced sprite that has one is drawn whole.
        if (Material is { } material)
            painter.DrawTexture(shaded.Draw(material, Sprite?.Texture, box.Size), Sprite?.Uv ?? new Rect(0, 0, 1, 1), box, Color);
        else if (Sprite is not { Texture: { } texture } sprite)
            painter.Canvas.DrawRect(box, painter.Brush(Color));
        else if (Mode == ImageMode.Sliced)
            PaintSlices(painter, sprite, texture);
        else
            painter.DrawTexture(texture, sprite.Uv, box, Color);
    }

    private void PaintSlices(Painter painter, Sprite sprite, Drawing.GpuTexture texture)
    {
        var box = painter.Box;
        var border = sprite.Border;
        var outer = sprite.Uv;
        var inner = sprite.InnerUv;
        // Borders shrink together when the box is too small for them: 20 and 20 in a width of 30
        // at scale 1 give 0.75, so each takes 15 and the middle vanishes. The inner maximum avoids
        // a division by zero without borders.
        var scale = MathF.Min(painter.Scale / sprite.PixelsPerUnit,
            MathF.Min(box.Width / MathF.Max(border.Total(Axis.X), 1), box.Height / MathF.Max(border.Total(Axis.Y), 1)));
        ReadOnlySpan<float> xs =
            [box.Left, box.Left + MathF.Floor(border.Left * scale), box.Right - MathF.Floor(border.Right * scale), box.Right];
        // Listed from the bottom up to match the texture's rows, though canvas y runs down; hence
        // ys[y + 1] is the top of a cell.
        ReadOnlySpan<float> ys =
            [box.Bottom, box.Bottom - MathF.Floor(border.Bottom * scale), box.Top + MathF.Floor(border.Top * scale), box.Top];
        ReadOnlySpan<float> us = [outer.X, inner.X, inner.XMax, outer.XMax];
        ReadOnlySpan<float> vs = [outer.Y, inner.Y, inner.YMax, outer.YMax];
        for (var i = 0; i < 9; i++)
        {
            var (y, x) = Math.DivRem(i, 3);
            var uv = new Rect(us[x], vs[y], us[x + 1] - us[x], vs[y + 1] - vs[y]);
            painter.DrawTexture(texture, uv, new SKRect(xs[x], ys[y + 1], xs[x + 1], ys[y]), Color);
        }
    }

    /// <summary>The spare room is shared out by the pivot.</summary>
    private SKRect Fitted(SKRect box, Vector2 proportions)
    {
        // A square sprite in a box of 200 by 100 becomes 100 by 100, and a pivot of 0.5 puts 50 of
        // the spare width on its left. The pivot's y counts upward, so it is inverted.
        var size = proportions * MathF.Min(box.Width / proportions.X, box.Height / proportions.Y);
        return SKRect.Create(
            box.Left + (box.Width - size.X) * Rect.Pivot.X, box.Top + (box.Height - size.Y) * (1 - Rect.Pivot.Y), size.X, size.Y);
    }

    private void ClipToFill(SKCanvas canvas, SKRect box)
    {
        var (width, height) = (box.Width * FillAmount, box.Height * FillAmount);
        if (FillOrigin < FillOrigin.Clockwise)
        {
            canvas.ClipRect(FillOrigin switch
            {
                FillOrigin.Left => box with { Right = box.Left + width },
                FillOrigin.Right => box with { Left = box.Right - width },
                FillOrigin.Bottom => box with { Top = box.Bottom - height },
                _ => box with { Bottom = box.Top + height },
            }, antialias: true);
        }
        else if (FillAmount < 1)
        {
            // The clip stays where it was set when the canvas moves back, so the image is still
            // drawn in its usual coordinates.
            canvas.Translate(box.MidX, box.MidY);
            canvas.ClipPath(Sector(box.Size, FillAmount * (FillOrigin == FillOrigin.Clockwise ? 360 : -360)), antialias: true);
            canvas.Translate(-box.MidX, -box.MidY);
        }
    }

    private SKPath Sector(SKSize size, float degrees)
    {
        if (sector is { } known && (known.Size, known.Degrees) == (size, degrees))
            return known.Path;

        sector?.Path.Dispose();
        using var path = new SKPathBuilder();
        path.MoveTo(0, 0);
        // The oval is twice the box in each direction, so its arc passes outside the corners. Its
        // angles stretch with the box: an eighth of a turn ends on the corner's diagonal, whatever
        // the proportions.
        path.ArcTo(new SKRect(-size.Width, -size.Height, size.Width, size.Height), -90, degrees, forceMoveTo: false);
        sector = (path.Detach(), size, degrees);
        return sector.Value.Path;
    }
}
