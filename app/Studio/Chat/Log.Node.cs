/*
 * Carries two text components from the page's bindings to the line's component, by mirroring each
 * property onto the member of the same name.
 */
namespace Kelvo.Studio.UI.View;

/// <summary>Makes its element, which the page keeps inactive, the template of the chat log's lines.</summary>
public sealed class Log : ComponentNode<UI.Log>
{
    /// <summary>
    /// The page binds the body of the message's label to this. While it is null, a message written
    /// to the line is dropped.
    /// </summary>
    public static readonly BindableProperty<TextGraphic?> MessageTextComponentProperty =
        Mirror<TextGraphic?>(nameof(MessageTextComponent), null, (body, value) => body.MessageTextComponent = value);
    public static readonly BindableProperty<TextGraphic?> UserTextComponentProperty =
        Mirror<TextGraphic?>(nameof(UserTextComponent), null, (body, value) => body.UserTextComponent = value);

    public TextGraphic? MessageTextComponent
    {
        get => GetValue(MessageTextComponentProperty);
        set => SetValue(MessageTextComponentProperty, value);
    }

    public TextGraphic? UserTextComponent
    {
        get => GetValue(UserTextComponentProperty);
        set => SetValue(UserTextComponentProperty, value);
    }
}
