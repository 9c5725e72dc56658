using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.UI;

/// <summary>Which of its measured sizes an element takes.</summary>
public enum ContentFit
{
    Unconstrained,
    Min,
    Preferred,
}

/// <summary>Sizes its element to what the element itself asks for; it grows away from its pivot.</summary>
public class ContentFitter : UIComponent, ILayoutFitter
{
    [Setting] public ContentFit Horizontal { get; set => SetLayout(ref field, value); }
    [Setting] public ContentFit Vertical { get; set => SetLayout(ref field, value); }

    public void Fit(Axis axis)
    {
        var fit = axis == Axis.X ? Horizontal : Vertical;
        if (fit != ContentFit.Unconstrained)
            Rect.FitSize(axis, fit == ContentFit.Min ? Rect.Measure(axis).Min : Rect.Measure(axis).Preferred);
    }
}
