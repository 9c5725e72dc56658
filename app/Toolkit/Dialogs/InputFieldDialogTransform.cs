using static Kelvo.Engine.Markup.PropertiesOf<Kelvo.View.InputFieldDialogTransform>;

namespace Kelvo.View;

/// <summary>
/// Asks for one short line of text. Confirming empties the field; cancelling leaves the text for the next time.
/// </summary>
public class InputFieldDialogTransform : TitledClosableDialogTransform
{
    private const int CharacterLimit = 32;

    private static readonly BindablePropertyKey<Element> ContentKey = DeclareReadOnly<Element>(nameof(Content));

    public static readonly BindableProperty<string?> ConfirmationTextProperty = Declare<string?>(nameof(ConfirmationText));
    public static readonly BindableProperty<string?> PlaceholderProperty = Declare<string?>(nameof(Placeholder));
    public static readonly BindableProperty<Element> ContentProperty = ContentKey.Property;
    public static readonly BindableProperty<bool> AllowWhitespaceOnlyProperty =
        Declare<bool>(
            nameof(AllowWhitespaceOnly), true, changed: dialog => dialog.UpdateConfirmation());

    private readonly InputField input = new()
    {
        CharacterLimit = CharacterLimit, IsFirstFocus = true, Colors = TextFields.GroundColors,
    };

    private readonly PrimaryTextButtonTransform confirmation;

    public InputFieldDialogTransform()
    {
        SetValue(ContentKey, new Element());
        confirmation = new()
        {
            Name = "Confirm", Interactable = false, OnClick = { Confirm },
            [TextButtonTransform.TextProperty] = Bind(this, dialog => dialog.ConfirmationText),
        };
        input.PropertyChanged += (_, _) => UpdateConfirmation();
        input.OnSubmit.AddListener(Submit);
        input.OnEscape.AddListener(OnClose.Invoke);
        Build(BodyRow(InputRow(), Content), ButtonRow(confirmation, CancelButton()));
    }

    /// <summary>Gets the text exactly as it was entered.</summary>
    public Signal<string> OnConfirm { get; } = new();

    public string? ConfirmationText
    {
        get => GetValue(ConfirmationTextProperty);
        set => SetValue(ConfirmationTextProperty, value);
    }

    public string? Placeholder { get => GetValue(PlaceholderProperty); set => SetValue(PlaceholderProperty, value); }
    public bool AllowWhitespaceOnly
    {
        get => GetValue(AllowWhitespaceOnlyProperty);
        set => SetValue(AllowWhitespaceOnlyProperty, value);
    }

    /// <summary>Asked after each confirmation. If it has failed, the text stays for the next try.</summary>
    public Func<bool>? HasConfirmationFailed { get; set; }

    /// <summary>An empty element under the field, for what the host wants to show there.</summary>
    public Element Content => GetValue(ContentProperty);

    private Element InputRow() => new()
    {
        Name = "Field",
        Children =
        {
            new LayoutElement { PreferredHeight = 17 },
            new HorizontalLayoutGroup { ExpandsWidth = false, Padding = new(Left: 4, Right: 4), Spacing = 3 },
            TextFields.OnGround(input, radius: 2, Gray10),
            TextFields.Content(
                input, 6, new TextMediumEmphasis { Destination = Gray10 },
                Bind(this, dialog => dialog.Placeholder), new BlackFade40 { Destination = Gray10 }),
            new Element { Children = { Counter() } },
        },
    };

    private Label Counter() => new(Bind(input, field => field.Text!.Length, $"{{0}}/{CharacterLimit}"), 6, Gray60)
    {
        Alignment = Alignment.MiddleLeft,
    };

    private void UpdateConfirmation() =>
        confirmation.Interactable =
            !(AllowWhitespaceOnly ? string.IsNullOrEmpty(input.Text) : string.IsNullOrWhiteSpace(input.Text));

    private void Submit()
    {
        if (confirmation.Interactable)
            Confirm();
        else
            Focus.Set(input.Body);
    }

    private void Confirm()
    {
        OnConfirm.Invoke(input.Text ?? "");
        if (HasConfirmationFailed?.Invoke() != true)
            input.Text = "";
    }
}
