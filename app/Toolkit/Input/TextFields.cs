namespace Kelvo.View;

/// <summary>Makes the parts that every field to type in has.</summary>
public static class TextFields
{
    /// <summary>What tints the ground as the pointer comes and goes.</summary>
    public static StateColors GroundColors { get; } = new()
    {
        Normal = Gray10, Highlighted = Gray20, Pressed = Gray10, Selected = Gray10,
        Disabled = new Gray10Fade40 { Destination = Gray10 },
    };

    /// <summary>The input and its ground, to be listed among an element's children. All of the element takes clicks.</summary>
    public static MarkupNode[] OnGround(InputField input, float radius, Color? color = null) =>
    [
        input,
        new CornerRadius
        {
            Radius = radius, Color = color ?? Color.White,
            [CornerRadius.BodyProperty] = Bind(input, field => field.TargetGraphic),
        },
    ];

    /// <summary>The input's text, and <paramref name="hint"/> in the same place while there is none.</summary>
    public static Element Content(InputField input, int fontSize, Color color, Binding hint, Color hintColor)
    {
        var alignment = input.IsMultiline ? Alignment.UpperLeft : Alignment.MiddleLeft;
        var placeholder = new TextWithEllipsis
        {
            Alignment = alignment, Color = hintColor, FontSize = fontSize, IsRich = false,
            // Leaves no room for a second line.
            LineSpacing = input.IsMultiline ? 1 : 2,
            [TextWithEllipsis.FontProperty] = Fonts.Regular, [TextWithEllipsis.ContentProperty] = hint,
            [TextWithEllipsis.BodyProperty] = Bind(input, field => field.Placeholder),
        };
        return new Element
        {
            Children =
            {
                new LayoutElement { PreferredWidth = 0, FlexibleWidth = 1 },
                new Label("", fontSize, color)
                {
                    Alignment = alignment, IsRich = false, [Text.BodyProperty] = Bind(input, field => field.TextComponent),
                },
                new Element { X = Fill(), Y = Fill(), Children = { placeholder } },
            },
        };
    }
}
