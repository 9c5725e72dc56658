using Kelvo.Engine.Network;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;

namespace Kelvo.Studio.World.Network;

/// <summary>
/// Puts a player's copies into the emote and the costume that the owner shows, if they have missed the calls: that is how a
/// late joiner comes to see who sits or poses.
/// </summary>
public sealed class NetworkEmote : Component, IStreamed
{
    /// <summary>Calls and fades get this many messages' time to bring the copy there by themselves.</summary>
    private const int Patience = 5;

    private const float FadeSeconds = 0.25f;

    private int emoteDisagreements;
    private int costumeDisagreements;

    private EmotionController Emotions => field ??= Owner.GetComponent<EmotionController>()!;

    private string Costume => Emotions.Animator.GetState(AnimationLayers.Costume.index).Name;

    public void WriteState(ValueWriter state)
    {
        state.Write(Emotions.ShownEmote);
        state.Write(Costume);
    }

    public void ReadState(ValueReader state)
    {
        var emote = state.ReadText();
        var costume = state.ReadText();
        if (IsOverdue(ref emoteDisagreements, emote == Emotions.ShownEmote))
            Show(emote, AnimationLayers.Emote);

        if (IsOverdue(ref costumeDisagreements, costume is null || costume == Costume))
            Show(costume, AnimationLayers.Costume);
    }

    private static bool IsOverdue(ref int disagreements, bool agrees)
    {
        disagreements = agrees ? 0 : disagreements + 1;
        return !agrees && disagreements % Patience == 0;
    }

    private void Show(string? clipName, AnimationLayer layer)
    {
        if (clipName is null)
            Emotions.OnCancel(FadeSeconds, layer.index);
        else
            Emotions.PlayLayerAnimation(clipName, FadeSeconds, layer.index, layer.useFadeLayer);
    }
}
