namespace Kelvo.Main.View.Studio.Stage;

/// <summary>
/// A caption between a cross that discards and a tick that confirms. The tick is at the right of a row, or on top of a column.
/// </summary>
public sealed class ConfirmationBarTransform : Element
{
    /// <param name="thickness">The side of both buttons.</param>
    public ConfirmationBarTransform(
        bool isColumn, float thickness, int glyphSize, Binding caption, Action onConfirm, Action onDiscard)
    {
        var confirm = GlyphButton("Confirm", Glyphs.Check, OrvaneBlue, onConfirm);
        var discard = GlyphButton("Discard", Glyphs.Close, Gray60, onDiscard);
        var label = new Element
        {
            X = Fixed(0), Y = Fixed(thickness), LocalEulerAngles = new Vector3(0, 0, isColumn ? 90 : 0),
            Children =
            {
                new Label(caption, 4, Gray60) { Alignment = Alignment.MiddleCenter, Wraps = false, RaycastTarget = false },
            },
        };
        var length = isColumn ? new LayoutElement { FlexibleHeight = 1 } : new LayoutElement { FlexibleWidth = 1 };
        Build(
            new HorizontalOrVerticalLayoutGroup
            {
                IsVertical = isColumn, ChildAlignment = Alignment.MiddleCenter, ExpandsWidth = false, ExpandsHeight = false,
                Padding = isColumn ? new(Top: 3, Bottom: 3) : new(Left: 3, Right: 3),
            },
            isColumn ? confirm : discard,
            new Element { Children = { length, label } },
            isColumn ? discard : confirm);

        Element GlyphButton(string name, string glyph, Color color, Action onClick) =>
            IconButtons.Plain(name, new Icon(glyph, glyphSize, color), onClick, thickness);
    }
}
