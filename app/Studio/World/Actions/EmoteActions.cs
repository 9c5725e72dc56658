using System.ComponentModel.DataAnnotations;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;

namespace Kelvo.Studio.World.WorldActions;

/// <summary>The base of the actions that play a state of the player's emote layer while the spot runs.</summary>
public abstract class EmotingAction : WorldAction, IUpdate
{
    private string? clipName;

    /// <summary>The seconds over which the emote fades in.</summary>
    [Setting]
    public float ExcuteSpeed { get; set; } = 0.25f;

    /// <summary>The seconds over which it fades out.</summary>
    [Setting]
    public float CancelSpeed { get; set; }

    public override void Excute(PlayerCore playerCore)
    {
        clipName = NextClipName();
        Play(playerCore);
    }

    public override void Cancel(PlayerCore playerCore) => EmotesOf(playerCore)?.Cancel(CancelSpeed);

    /// <summary>Another emote that the user has played there would leave the avatar standing in its seat as it ends.</summary>
    void IUpdate.Update()
    {
        var spot = Owner.GetComponent<InteractionSpot>();
        if (spot?.User is { } user && EmotesOf(user)?.EndedEmote is { } ended && ended != clipName)
            Play(user);
        else if (spot?.LeftAvatar?.GetComponent<Animator>() is { } left && EmotionController.HasEnded(left))
            left.CrossFade(clipName ?? EmotionController.NoEmote, ExcuteSpeed);
    }

    protected abstract string? NextClipName();

    private void Play(PlayerCore player)
    {
        if (clipName is { Length: > 0 })
            EmotesOf(player)?.PlayEmote(clipName, AnimationLayers.Emote, ExcuteSpeed);
    }

    private static EmotionController? EmotesOf(PlayerCore player) => player.Owner.GetComponent<EmotionController>();
}

/// <summary>Plays one emote.</summary>
public sealed class EmoteAction : EmotingAction
{
    [Setting, Required]
    public string ExcuteClipName { get; set; } = "";

    protected override string NextClipName() => ExcuteClipName;
}

/// <summary>Plays the next of several emotes at each use. Only the clips' names count.</summary>
public sealed class EmoteInOrderAction : EmotingAction
{
    [Setting, Required]
    public AnimationClip[] Animations { get; set; } = [];

    public int Index { get; set => field = Util.LoopArrayIndex(value, Animations); }

    protected override string? NextClipName() => Animations.ElementAtOrDefault(Index++)?.Name;
}

/// <summary>Plays one of several emotes by chance. Only the clips' names count.</summary>
public sealed class EmoteRandomAction : EmotingAction
{
    [Setting, Required]
    public AnimationClip[] Animations { get; set; } = [];

    protected override string? NextClipName() => Animations.ElementAtOrDefault(Chance.Source.Next(Animations.Length))?.Name;
}
