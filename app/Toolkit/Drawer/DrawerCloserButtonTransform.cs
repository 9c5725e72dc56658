/*
 * Builds a small tab whose button passes its click on to OnClick. The icon's body is bound to the
 * button's target graphic, which links the button's state colours to the icon.
 */
namespace Kelvo.View;

/// <summary>
/// The tab by which a drawer is closed. The drawer sizes and turns it; it takes touches somewhat beyond its edges.
/// </summary>
public sealed class DrawerCloserButtonTransform : Element
{
    public DrawerCloserButtonTransform()
    {
        var button = new Button
        {
            OnClick = { OnClick }, Colors = new() { Highlighted = Gray20, Selected = Gray20, Pressed = Gray30 },
        };
        // The clear image measures 13 by 30, against the 7 by 18 that DrawerTransform gives the
        // tab.
        Build(
            button,
            new Icon(Glyphs.Closer, 18, Color.White)
            {
                Alignment = Alignment.MiddleRight, AlignByGeometry = true, Truncates = false,
                [Text.BodyProperty] = Bind(button, node => node.TargetGraphic),
            },
            new Element { X = Fixed(13), Y = Fixed(30), Children = { new Image { Color = Color.Clear } } },
            ChevronBar(pivotY: 1, degrees: 45),
            ChevronBar(pivotY: 0, degrees: 315));
    }

    public Signal OnClick { get; } = new();

    /// <summary>
    /// Both bars turn about their left ends, and 45 and 315 degrees mirror each other, which makes
    /// a chevron.
    /// </summary>
    private static Element ChevronBar(float pivotY, float degrees) => new()
    {
        X = Fixed(3, anchor: 0, position: 3, pivot: 0), Y = Fixed(1, pivot: pivotY), LocalEulerAngles = new(0, 0, degrees),
        Children = { new CornerRadius { Color = Gray60, TopRight = 1, BottomRight = 1 } },
    };
}
