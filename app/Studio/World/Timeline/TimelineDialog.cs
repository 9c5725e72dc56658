using Kelvo.Engine.Scenes;
using Kelvo.Engine.Timelines;

namespace Kelvo.Studio.World.TimeLine;

/// <summary>Types a sentence into the text on its object, while a clip of a control track drives it.</summary>
public sealed class TimelineDialog : Component, ITimeControl
{
    private string currentSentence = "";

    [Setting]
    public string Dialog { get; set; } = "";

    /// <summary>The seconds that the typing takes.</summary>
    [Setting]
    public float Duration { get; set; } = 2;

    private TextGraphic? Text => Owner.GetComponent<TextGraphic>();

    public void OnControlStart()
    {
        Text?.Text = "";
        currentSentence = Dialog;
    }

    public void SetTime(double time)
    {
        var share = Duration > 0 ? Math.Clamp(time / Duration, 0, 1) : 1;
        var length = (int)(share * currentSentence.Length);
        if (length >= 1 && Text is { } text && !currentSentence.AsSpan(0, length).SequenceEqual(text.Text))
            text.Text = currentSentence[..length];
    }

    public void OnControlStop()
    {
    }
}
