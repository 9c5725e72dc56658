using Kelvo.Engine.Scenes;

namespace Kelvo.UI;

/// <summary>Asks for the size that the text on the same object prefers, but for no more than a limit.</summary>
public sealed class TextSizeLimit : UIComponent, ILayoutSource
{
    [Setting] public Vector2 Limit { get; set => SetLayout(ref field, value); }

    public int LayoutPriority => 1;

    public LayoutSizes Measure(Axis axis) =>
        new(Min: -1, MathF.Min(Owner.GetComponent<TextGraphic>()?.Measure(axis).Preferred ?? 0, Limit.Along(axis)));
}
