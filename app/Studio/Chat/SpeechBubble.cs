/*
 * Show fills a copied bubble, activates it and places it; from then on LateUpdate moves it after
 * its speaker each frame until its time is up.
 */
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.UI;

/// <summary>One chat message that hangs above its speaker for a while, and then destroys itself.</summary>
public sealed class SpeechBubble : Component, ILateUpdate
{
    private const int ShowingTimeSeconds = 5;

    private static readonly Vector3 AboveHead = new(0, 0.6f, 0);

    /// <summary>
    /// Null until the first LateUpdate, so the five seconds run from there and not from the
    /// copying.
    /// </summary>
    private double? createdSecond;
    private SpeechBubbleData? data;

    [Setting]
    public TextGraphic? ChatMessage { get => field.OrNull(); set; }

    public void Show(SpeechBubbleData data)
    {
        this.data = data;
        ChatMessage?.Text = data.Message;
        Owner.IsActive = true;
        // Placed at once, or it could be seen where the template lies until the next LateUpdate.
        data.MoveSpeechBubble(Transform, AboveHead);
    }

    public void Dismiss() => Owner.Destroy();

    void ILateUpdate.LateUpdate()
    {
        createdSecond ??= Time.Now;
        if (Time.Now - createdSecond > ShowingTimeSeconds)
            Dismiss();
        else
            data?.MoveSpeechBubble(Transform, AboveHead);
    }
}
