using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;
using Kelvo.Engine.Hosting;
using SkiaSharp;

namespace Kelvo.Engine.UI;

// Where on the canvas a rectangle lies: upright ones on whole pixels, all others through a matrix.
internal sealed partial class Painter
{
    /// <summary>
    /// Neighbours whose common edge lies on half a pixel must round it the same way, whatever its last digits are.
    /// </summary>
    private const float Half = 0.503f;

    /// <summary>A line counts as thin up to this many pixels.</summary>
    private const float ThinLine = 4;

    private Spot spot;
    private bool isTurned;

    /// <summary>The graphic's rectangle; on whole pixels unless it is turned or scaled.</summary>
    public ref readonly SKRect Box => ref spot.Box;

    public ref readonly SKRect ExactBox => ref spot.ExactBox;

    /// <summary>The rectangle's size in canvas units.</summary>
    public Vector2 Size => spot.Size;

    public static SKRect OnCanvas(Rect world) => new(world.X, Screen.Height - world.YMax, world.XMax, Screen.Height - world.Y);

    /// <summary>Sets the boxes to a graphic's rectangle moved by some pixels; <see cref="Straighten"/> must follow.</summary>
    public void Aim(Graphic graphic, Vector2 shift)
    {
        var basis = new Vector4(shift, Scale, Screen.Height);
        if (graphic.Spot.Basis == basis)
            spot = graphic.Spot;
        else if (Locate(graphic.Rect, shift, graphic.IsPlainBox))
            graphic.Spot = spot with { Basis = basis };
    }

    /// <summary>The same for a bare rectangle.</summary>
    public void Aim(UIRect rect, Vector2 shift) => Locate(rect, shift, isPlainBox: true);

    public void Straighten()
    {
        if (isTurned)
            Canvas.ResetMatrix();

        isTurned = false;
    }

    /// <summary>
    /// True where the rectangle is neither turned nor scaled, so that the spot holds for whatever is drawn in it.
    /// </summary>
    /// <param name="isPlainBox">Whether what is drawn may be resized instead of scaled.</param>
    private bool Locate(UIRect rect, Vector2 shift, bool isPlainBox)
    {
        ref readonly var world = ref rect.LocalToWorld;
        var size = spot.Size = rect.Size;
        var (left, top) = (-size.X * rect.Pivot.X, size.Y * (1 - rect.Pivot.Y));
        var x = left * world.M11 + top * world.M21 + world.M41 + shift.X;
        var y = Screen.Height - (left * world.M12 + top * world.M22 + world.M42 + shift.Y);
        var isScaled = MathF.Abs(world.M11 - Scale) + MathF.Abs(world.M22 - Scale) > 1e-4f;
        if (MathF.Abs(world.M12) + MathF.Abs(world.M21) > 1e-4f || (isScaled && !isPlainBox))
        {
            Canvas.SetMatrix(
                new SKMatrix(world.M11 / Scale, -world.M21 / Scale, x, -world.M12 / Scale, world.M22 / Scale, y, 0, 0, 1));
            spot.Box = spot.ExactBox = SKRect.Create(size.X * Scale, size.Y * Scale);
            isTurned = true;
            return false;
        }

        var corner = new Vector2(x, y);
        var reach = size * new Vector2(world.M11, world.M22);
        var (min, max) = (Vector2.MinNative(corner, corner + reach), Vector2.MaxNative(corner, corner + reach));
        var exact = new Vector4(min, max.X, max.Y);
        spot.ExactBox = Unsafe.BitCast<Vector4, SKRect>(exact);
        spot.Box = Unsafe.BitCast<Vector4, SKRect>(Vector128.Floor((exact + new Vector4(Half)).AsVector128()).AsVector4());
        if (max.X - min.X < ThinLine || max.Y - min.Y < ThinLine)
            SnapThinLine();

        return !isScaled;
    }

    /// <summary>Thin lines keep one weight wherever they lie, and never vanish.</summary>
    private void SnapThinLine()
    {
        var (across, down) = (Snap(ExactBox.Left, ExactBox.Right), Snap(ExactBox.Top, ExactBox.Bottom));
        spot.Box = new SKRect(across.X, down.X, across.Y, down.Y);
    }

    private static Vector2 Snap(float start, float end)
    {
        if (end - start is >= ThinLine or < 0.1f)
            return new Vector2(MathF.Floor(start + Half), MathF.Floor(end + Half));

        var weight = MathF.Max(MathF.Floor(end - start + Half), 1);
        return new Vector2(0, weight) + new Vector2(MathF.Floor((start + end - weight) / 2 + Half));
    }
}
