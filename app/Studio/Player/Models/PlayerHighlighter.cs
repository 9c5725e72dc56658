/*
 * Listens for the player's OnModelReplaced, gives the new model a Highlighter if it has none, and
 * starts a task that keeps the line on for HighlightDuration.
 */
using System.Collections;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.World.Placement;

namespace Kelvo.Studio.Player;

/// <summary>Flashes a line around the model that has just become the player's.</summary>
public sealed class PlayerHighlighter : Component
{
    public const float HighlightDuration = 0.3f;

    protected override void OnCreated() => Owner.GetComponent<PlayerCore>()!.OnModelReplaced.AddListener(Highlight);

    private static IEnumerator Flash(Highlighter line)
    {
        line.IsConstantOn = true;
        try
        {
            yield return Wait.Seconds(HighlightDuration);
        }
        finally
        {
            line.IsConstantOn = false;
        }
    }

    private void Highlight(SceneObject model)
    {
        var line = model.GetComponent<Highlighter>() ?? model.AddComponent<Highlighter>();
        // Of two overlapping tasks, the first to end would switch the line off under the second.
        if (line.IsConstantOn)
            return;

        line.ConstantColor = HighlighColors.DefaultColor;
        // Half of 0.3 is 0.15 seconds, so the fade in is over before Flash clears the flag.
        line.FadeInSeconds = HighlightDuration / 2;
        line.FadeOutSeconds = HighlightDuration / 2;
        line.Easing = HighlightEasing.CubicIn;
        StartTask(Flash(line));
    }
}
