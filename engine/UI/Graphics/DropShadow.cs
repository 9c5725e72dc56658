using Kelvo.Engine.Scenes;
using SkiaSharp;

namespace Kelvo.Engine.UI;

/// <summary>Draws the element's graphics a second time, beneath them, moved, blurred and in one colour.</summary>
public class DropShadow : UIComponent
{
    private (Color Color, float Sigma)? madeFor;

    [Setting] public Color Color { get; set; } = new(0, 0, 0, 0.5f);

    /// <summary>How far the shadow is moved, in canvas units with y up.</summary>
    [Setting] public Vector2 Offset { get; set => SetLayout(ref field, value); } = new(0.5f, -0.5f);

    /// <summary>The blur's standard deviation in canvas units.</summary>
    [Setting] public float Blur { get; set => SetLayout(ref field, MathF.Max(value, 0)); }

    internal float Reach => Offset.Length() + 3 * Blur;

    internal SKColorFilter? Ink { get; private set; }

    /// <summary>Blurs a shape's outline, which is fast.</summary>
    internal SKMaskFilter? ShapeBlur { get; private set; }

    /// <summary>Blurs a picture's alpha, which takes a layer.</summary>
    internal SKImageFilter? PictureBlur { get; private set; }

    protected override void OnDestroyed() => Release();

    internal void Prepare(float scale)
    {
        var sigma = Blur * scale;
        if (madeFor == (Color, sigma))
            return;

        Release();
        madeFor = (Color, sigma);
        Ink = SKColorFilter.CreateBlendMode(Painter.ToSkia(Color), SKBlendMode.SrcIn);
        ShapeBlur = sigma > 0 ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, sigma) : null;
        PictureBlur = sigma > 0 ? SKImageFilter.CreateBlur(sigma, sigma) : null;
    }

    private void Release()
    {
        Ink?.Dispose();
        ShapeBlur?.Dispose();
        PictureBlur?.Dispose();
    }
}
