using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.UI;

/// <summary>Shows a copy of a template bubble for each chat message.</summary>
public sealed class SpeechBubbles : Component
{
    /// <summary>The parent of the copies.</summary>
    [Setting]
    public SceneObject? SpeechBubbleCanvas { get => field.OrNull(); set; }

    [Setting]
    public SpeechBubble? SpeechBubbleOrigin { get => field.OrNull(); set; }

    public void Add(SpeechBubbleData data) =>
        SpeechBubbleOrigin?.Owner.Clone(SpeechBubbleCanvas).GetComponent<SpeechBubble>()?.Show(data);
}
