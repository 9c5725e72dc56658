/*
 * Hands the parent for new bubbles and the template to the component, which needs both before the
 * first message comes.
 */
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.UI.View;

/// <summary>Puts a <see cref="UI.SpeechBubbles"/> on an element.</summary>
public sealed class SpeechBubbles : ComponentNode<UI.SpeechBubbles>
{
    /// <summary>
    /// The page binds the layer's own object here, so copies share its canvas group.
    /// </summary>
    public static readonly BindableProperty<SceneObject?> SpeechBubbleCanvasProperty =
        Mirror<SceneObject?>(nameof(SpeechBubbleCanvas), null, (body, value) => body.SpeechBubbleCanvas = value);
    /// <summary>
    /// While this is null, the component's Add shows nothing.
    /// </summary>
    public static readonly BindableProperty<UI.SpeechBubble?> SpeechBubbleOriginProperty =
        Mirror<UI.SpeechBubble?>(nameof(SpeechBubbleOrigin), null, (body, value) => body.SpeechBubbleOrigin = value);

    public SceneObject? SpeechBubbleCanvas
    {
        get => GetValue(SpeechBubbleCanvasProperty);
        set => SetValue(SpeechBubbleCanvasProperty, value);
    }

    public UI.SpeechBubble? SpeechBubbleOrigin
    {
        get => GetValue(SpeechBubbleOriginProperty);
        set => SetValue(SpeechBubbleOriginProperty, value);
    }
}
