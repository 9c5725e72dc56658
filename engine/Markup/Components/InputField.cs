using Kelvo.Engine.UI;

namespace Kelvo.Engine.Markup;

/// <summary>Text that the user types; <see cref="Text"/> is reported at each edit.</summary>
public class InputField : ControlNode<TextField>
{
    public static readonly BindableProperty<int> CharacterLimitProperty =
        Mirror(nameof(CharacterLimit), 0, (body, value) => body.CharacterLimit = value);
    public static readonly BindableProperty<FieldContent> ContentTypeProperty =
        Mirror(nameof(ContentType), FieldContent.Any, (body, value) => body.Content = value);
    public static readonly BindableProperty<bool> IsMultilineProperty =
        Mirror(nameof(IsMultiline), false, (body, value) => body.IsMultiline = value);
    public static readonly BindableProperty<TextGraphic?> TextComponentProperty =
        Mirror<TextGraphic?>(nameof(TextComponent), null, (body, value) => body.Label = value);
    public static readonly BindableProperty<Graphic?> PlaceholderProperty =
        Mirror<Graphic?>(nameof(Placeholder), null, (body, value) => body.Placeholder = value);
    public static readonly BindableProperty<string?> TextProperty =
        Mirror<string?>(nameof(Text), "", (body, value) => body.SetSilently(value), BindingMode.TwoWay);

    public int CharacterLimit { get => GetValue(CharacterLimitProperty); set => SetValue(CharacterLimitProperty, value); }
    public FieldContent ContentType { get => GetValue(ContentTypeProperty); set => SetValue(ContentTypeProperty, value); }
    public bool IsMultiline { get => GetValue(IsMultilineProperty); set => SetValue(IsMultilineProperty, value); }
    public TextGraphic? TextComponent { get => GetValue(TextComponentProperty); set => SetValue(TextComponentProperty, value); }
    public Graphic? Placeholder { get => GetValue(PlaceholderProperty); set => SetValue(PlaceholderProperty, value); }
    public string? Text { get => GetValue(TextProperty); set => SetValue(TextProperty, value); }

    public Signal<string> OnEndEdit { get; } = new();

    protected internal override void Initialize()
    {
        base.Initialize();
        Body!.Changed.AddListener(text => Report(TextProperty, text));
        Body.EditEnded.Add(OnEndEdit);
    }
}
