using Kelvo.Engine;
using Kelvo.Engine.Markup;
using Kelvo.Engine.UI;
using Kelvo.UI.View;
using static Kelvo.Engine.Markup.AxisLayout;
using static Kelvo.UI.Colors;

namespace Kelvo.View;

/// <summary>
/// The tab by which a drawer is closed. The drawer sizes and turns it; it takes touches somewhat beyond its edges.
/// </summary>
public sealed class DrawerCloserButtonTransform : Element
{
    public DrawerCloserButtonTransform() => Build(
        new Button { Transition = ControlTransition.None, OnClick = { OnClick } },
        new Text
        {
            Content = UI.Icons.Closer, Alignment = Alignment.MiddleRight, AlignByGeometry = true, Truncates = false,
            Color = Color.White, FontSize = 18, [Text.FontProperty] = Fonts.Icons,
        },
        new Element { X = Fixed(13), Y = Fixed(30), Children = { new Image { Color = Color.Clear } } },
        ChevronBar(pivotY: 1, degrees: 45),
        ChevronBar(pivotY: 0, degrees: 315));

    public Signal OnClick { get; } = new();

    private static Element ChevronBar(float pivotY, float degrees) => new()
    {
        X = Fixed(3, anchor: 0, position: 3, pivot: 0), Y = Fixed(1, pivot: pivotY), LocalEulerAngles = new(0, 0, degrees),
        Children = { new CornerRadius { Color = Gray60, TopRight = 1, BottomRight = 1 } },
    };
}
