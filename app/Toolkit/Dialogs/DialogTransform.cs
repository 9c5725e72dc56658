namespace Kelvo.View;

/// <summary>
/// The bare card of a dialog, as high as its rows. Its host places it, dims what lies behind, and shows and hides it.
/// </summary>
public class DialogTransform : Element
{
    public DialogTransform()
    {
        X = Fixed(141);
        Build(
            new ContentSizeFitter { Vertical = ContentFit.Preferred },
            new LayoutElement { IgnoreLayout = true },
            new VerticalLayoutGroup(),
            new CornerRadius { Radius = 4 },
            Shadows.High());
    }

    private protected static Element BodyRow(params MarkupNode[] parts) =>
        Row(new() { Padding = new(Left: 11, Right: 11, Top: 4), Spacing = 7 }, parts);

    private protected static Element ButtonRow(params MarkupNode[] buttons) =>
        Row(new() { Padding = new(Left: 11, Right: 11, Top: 9, Bottom: 9) }, buttons);

    private static Element Row(VerticalLayoutGroup group, MarkupNode[] parts) => new() { Children = { group, parts } };
}
