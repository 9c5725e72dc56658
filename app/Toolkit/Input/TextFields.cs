namespace Kelvo.View;

/// <summary>Makes the parts that every field to type in has.</summary>
public static class TextFields
{
    /// <summary>What the ground turns to as the pointer comes and goes.</summary>
    public static StateColors GroundColors { get; } = new()
    {
        Normal = Gray10, Highlighted = Gray20, Pressed = Gray10, Selected = Gray10,
        Disabled = new Gray10Fade40 { Destination = Gray10 },
    };

    public static CornerRadius Ground(InputField input, float radius) => new()
    {
        Radius = radius, [CornerRadius.BodyProperty] = Bind(input, field => field.TargetGraphic),
    };

    /// <summary>The input with its text, and <paramref name="hint"/> in the same place while there is none.</summary>
    /// <param name="inset">The room left of the text and right of it, which takes clicks too.</param>
    public static Element Content(InputField input, int fontSize, Color color, Binding hint, Color hintColor, float inset = 4)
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
            Name = "Field", X = Fill(), Y = Fill(),
            Children =
            {
                input,
                new LayoutElement { PreferredWidth = 0, FlexibleWidth = 1 },
                new HorizontalLayoutGroup { Padding = new(Left: inset, Right: inset) },
                new Element
                {
                    Children =
                    {
                        new Label("", fontSize, color)
                        {
                            Alignment = alignment, IsRich = false,
                            [Text.BodyProperty] = Bind(input, field => field.TextComponent),
                        },
                        new Element { X = Fill(), Y = Fill(), Children = { placeholder } },
                    },
                },
            },
        };
    }
}
