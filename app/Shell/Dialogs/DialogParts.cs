/*
 * Builds the column, paragraph and link elements from which dialogs with their own layout are put
 * together. Texts come in as bindings and rows as nodes, so the helpers keep no state and need no
 * view model.
 */
namespace Kelvo.Main.View;

/// <summary>What the dialogs with a body of their own are made of.</summary>
internal static class DialogParts
{
    private const float Margin = 11, LinkHeight = 18;

    /// <summary>
    /// Rows need not be visible: the policy text also passes its size fitter and its resize
    /// listener through here.
    /// </summary>
    public static Element Column(float top, float bottom, float spacing, params MarkupNode[] rows) => new()
    {
        Children =
        {
            new VerticalLayoutGroup { Padding = new(Left: Margin, Right: Margin, Top: top, Bottom: bottom), Spacing = spacing },
            rows,
        },
    };

    public static Element Paragraph(Binding text, int size, Alignment alignment = Alignment.MiddleCenter) =>
        new() { Children = { new Label(text, size, GrayBlack) { Alignment = alignment, IsRich = false } } };

    public static Element Link(string name, Binding text, Action open) => new()
    {
        Name = name,
        Children =
        {
            new LayoutElement { MinHeight = LinkHeight },
            new Label(text, 8, OrvaneBlue) { Alignment = Alignment.MiddleCenter },
            PointerShade.Over(new Button { OnClick = { open } }, LinkHeight / 2),
        },
    };
}
