using Kelvo.Engine.Network;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;

namespace Kelvo.Studio.World.Network;

/// <summary>
/// Puts a player's copies into the emote that the owner shows, if they have missed its call: that is how a late joiner comes to
/// see who sits or poses.
/// </summary>
public sealed class NetworkEmote : Component, IStreamed
{
    /// <summary>Calls and fades get this many messages' time to bring the copy there by themselves.</summary>
    private const int Patience = 5;

    private const float FadeSeconds = 0.25f;

    private int disagreements;

    private static int Layer => AnimationLayers.Emote.index;

    private EmotionController Emotions => field ??= Owner.GetComponent<EmotionController>()!;

    private string? Shown => Emotions.Animator.GetLayerWeight(Layer) > 0
        && Emotions.Animator.GetState(Layer).Name is not EmotionController.NoEmote and var name
            ? name
            : null;

    public void WriteState(ValueWriter state) => state.Write(Shown);

    public void ReadState(ValueReader state)
    {
        var owners = state.ReadText();
        disagreements = owners == Shown ? 0 : disagreements + 1;
        if (disagreements < Patience)
            return;

        disagreements = 0;
        if (owners is null)
            Emotions.OnCancel(FadeSeconds, Layer);
        else
            Emotions.PlayLayerAnimation(owners, FadeSeconds, Layer, useFadeLayer: true);
    }
}
