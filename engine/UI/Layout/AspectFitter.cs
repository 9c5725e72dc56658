using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.UI;

/// <summary>What an element with fixed proportions takes its size from.</summary>
public enum AspectFit
{
    None,
    HeightFromWidth,
    WidthFromHeight,
    InsideParent,
    AroundParent,
}

/// <summary>Keeps its element's proportions.</summary>
public class AspectFitter : UIComponent, ILayoutFitter
{
    [Setting] public AspectFit Mode { get; set => SetLayout(ref field, value); }

    /// <summary>The ratio is width over height.</summary>
    [Setting]
    public float Ratio { get; set => SetLayout(ref field, float.IsNaN(value) ? 1 : Math.Clamp(value, 0.001f, 1000)); } = 1;

    public void Fit(Axis axis)
    {
        if (Mode == AspectFit.HeightFromWidth)
            Rect.FitSize(Axis.Y, Rect.Size.X / Ratio);
        else if (Mode == AspectFit.WidthFromHeight)
            Rect.FitSize(Axis.X, Rect.Size.Y * Ratio);
        else if (Mode != AspectFit.None && Rect.ParentRect is { } parent)
            FitTo(parent.Size);
    }

    private void FitTo(Vector2 parent)
    {
        // Anchored to the parent's corners, the element is resized, and so fitted again, whenever the parent is.
        Rect.AnchorMin = Vector2.Zero;
        Rect.AnchorMax = Vector2.One;
        Rect.AnchoredPosition = Vector2.Zero;
        var width = Mode == AspectFit.InsideParent
            ? MathF.Min(parent.X, parent.Y * Ratio)
            : MathF.Max(parent.X, parent.Y * Ratio);
        Rect.FitSize(Axis.X, width);
        Rect.FitSize(Axis.Y, width / Ratio);
    }
}
