using System.ComponentModel.DataAnnotations;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Timelines;
using Kelvo.Studio.Player;

namespace Kelvo.Studio.World.WorldActions;

/// <summary>Cuts an animator of the world to one state at the use, and to another at its end.</summary>
public sealed class AnimatorAction : WorldAction
{
    [Setting, Required]
    public Animator? TargetAnimator { get => field.OrNull(); set; }

    [Setting, Required]
    public string ExcuteClipName { get; set; } = "";

    /// <summary>A spot that is never cancelled needs none.</summary>
    [Setting]
    public string CancelClipName { get; set; } = "";

    public override void Excute(PlayerCore playerCore) => TargetAnimator?.Play(ExcuteClipName);

    public override void Cancel(PlayerCore playerCore) => TargetAnimator?.Play(CancelClipName);
}

/// <summary>Plays a timeline while the spot runs.</summary>
public sealed class TimeLineAction : WorldAction
{
    [Setting, Required]
    public TimelineDirector? Director { get => field.OrNull(); set; }

    public override void Excute(PlayerCore playerCore) => Director?.Play();

    public override void Cancel(PlayerCore playerCore)
    {
        Director?.Stop();

        // The timeline may have switched off its own object, on which it could not be played again.
        Director?.Owner.IsActive = true;
    }
}
