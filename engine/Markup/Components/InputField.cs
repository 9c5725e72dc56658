/*
 * Connects a typed text field to a two-way bindable Text. Edits travel from the field's Changed
 * signal through Report to the property, and values from the property travel back through
 * ShowText. For content other than Any, ShowText holds values back while the field has focus, and
 * EndEdit catches up when the edit is over.
 */
using Kelvo.Engine.UI;

namespace Kelvo.Engine.Markup;

/// <summary>
/// Text that the user types; <see cref="Text"/> is reported at each edit. A number stays as it is typed until the edit ends,
/// and then shows what its source has made of it: "0." must not turn into "0.00" under the user's fingers.
/// </summary>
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
    /// <summary>
    /// TwoWay lets a binding carry what Report passes in back to its source, besides showing what
    /// the source holds.
    /// </summary>
    public static readonly BindableProperty<string?> TextProperty =
        Mirror<string?>(nameof(Text), "", ShowText, BindingMode.TwoWay);

    public int CharacterLimit { get => GetValue(CharacterLimitProperty); set => SetValue(CharacterLimitProperty, value); }
    public FieldContent ContentType { get => GetValue(ContentTypeProperty); set => SetValue(ContentTypeProperty, value); }
    public bool IsMultiline { get => GetValue(IsMultilineProperty); set => SetValue(IsMultilineProperty, value); }
    public TextGraphic? TextComponent { get => GetValue(TextComponentProperty); set => SetValue(TextComponentProperty, value); }
    public Graphic? Placeholder { get => GetValue(PlaceholderProperty); set => SetValue(PlaceholderProperty, value); }
    public string? Text { get => GetValue(TextProperty); set => SetValue(TextProperty, value); }

    /// <inheritdoc cref="TextField.Submitted"/>
    public Signal OnSubmit { get; } = new();

    /// <inheritdoc cref="TextField.Escaped"/>
    public Signal OnEscape { get; } = new();

    protected internal override void Initialize()
    {
        // Comes first, as the lines below need Body to be there.
        base.Initialize();
        Body!.Changed.AddListener(text => Report(TextProperty, text));
        Body.EditEnded.AddListener(_ => EndEdit());
        // Forwarding lets a page subscribe to OnSubmit in its constructor, when there is no Body
        // yet.
        Body.Submitted.AddListener(OnSubmit.Invoke);
        Body.Escaped.AddListener(OnEscape.Invoke);
    }

    private static void ShowText(TextField body, string? text)
    {
        // Asks the field itself for its content type and focus. A value skipped here is not
        // queued; EndEdit writes the current Text later.
        if (body.Content == FieldContent.Any || !body.HasFocus)
            body.SetSilently(text);
    }

    /// <summary>
    /// For a source that rounds to two decimals, typing 3.14159 leaves those characters in place
    /// during the edit; ending it reads 3.14 back and shows that. Free text returns early, since
    /// ShowText never held it back.
    /// </summary>
    private void EndEdit()
    {
        if (ContentType == FieldContent.Any)
            return;

        ReadAgain(TextProperty);
        // Writes to the field directly, without ShowText's focus test, and after ReadAgain so that
        // Text is already the source's version.
        Copy(body => body.SetSilently(Text));
    }
}
