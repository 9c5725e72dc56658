using static Kelvo.Engine.Markup.PropertiesOf<Kelvo.View.TextButtonTransform>;

namespace Kelvo.View;

/// <summary>
/// A pill that sizes itself around its label. Only the variants show <see cref="Text"/>; here the host adds a label.
/// </summary>
public class TextButtonTransform : AnimatedButtonTransform
{
    public static readonly BindableProperty<string?> TextProperty = Declare<string?>(nameof(Text));

    public TextButtonTransform() => Build(
        new VerticalLayoutGroup
        {
            ChildAlignment = Alignment.MiddleCenter, ExpandsWidth = false, ExpandsHeight = false,
            Padding = new(Left: 12, Right: 12, Top: 6, Bottom: 6),
        },
        new CornerRadius { Radius = 11 },
        new Element
        {
            Name = "Foreground", X = Fill(2, -2), Y = Fill(2, -2),
            Children = { new LayoutElement { IgnoreLayout = true }, new CornerRadius { Radius = 9 } },
        });

    public string? Text { get => GetValue(TextProperty); set => SetValue(TextProperty, value); }

    /// <summary>A label in the buttons' font, to be added as a child.</summary>
    internal static Element LabelOf(Binding text, Color color) => new()
    {
        X = Fill(), Y = Fill(),
        Children = { new Label(text, 6, color, Fonts.Bold) { Alignment = Alignment.MiddleCenter } },
    };
}

/// <summary>The grey text button.</summary>
public sealed class DefaultTextButtonTransform : TextButtonTransform
{
    public DefaultTextButtonTransform()
    {
        this[RuntimeAnimatorControllerProperty] =
            Bind<ViewModel>(model => model.Resources.DefaultButtonRuntimeAnimatorController);
        var grey = new TextMediumEmphasis { Destination = new BlackFade30 { Destination = Color.White } };
        Build(LabelOf(Bind(this, button => button.Text), grey));
    }
}

/// <summary>The blue text button, for what is advised.</summary>
public sealed class PrimaryTextButtonTransform : TextButtonTransform
{
    public PrimaryTextButtonTransform()
    {
        this[RuntimeAnimatorControllerProperty] =
            Bind<ViewModel>(model => model.Resources.PrimaryButtonRuntimeAnimatorController);
        Build(LabelOf(Bind(this, button => button.Text), GrayWhite));
    }
}
