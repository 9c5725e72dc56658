namespace Kelvo.Studio.UI.View;

/// <summary>Makes its element, which the page keeps inactive, the template of speech bubbles.</summary>
public sealed class SpeechBubble : ComponentNode<UI.SpeechBubble>
{
    public static readonly BindableProperty<TextGraphic?> ChatMessageProperty =
        Mirror<TextGraphic?>(nameof(ChatMessage), null, (body, value) => body.ChatMessage = value);

    public TextGraphic? ChatMessage { get => GetValue(ChatMessageProperty); set => SetValue(ChatMessageProperty, value); }
}
