using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;

namespace Kelvo.Studio.World.WorldActions;

/// <summary>Changes how far the player turns towards what it looks at, while the spot runs.</summary>
public sealed class LookAtAction : WorldAction
{
    private (LookAt Gaze, LookAtValue Before)[] changed = [];

    /// <summary>Somebody else's gaze, which rests meanwhile; there need be none.</summary>
    [Setting]
    public LookAt? TargetLookAt { get => field.OrNull(); set; }

    [Setting]
    public LookAtValue LookAtValue { get; set; } = new();

    public override void Excute(PlayerCore playerCore)
    {
        LookAt?[] gazes = [playerCore.Owner.GetComponent<LookAt>(), playerCore.VRMObject?.GetComponent<LookAt>()];
        changed = [.. gazes.OfType<LookAt>().Select(gaze => (gaze, gaze.LookAtValue))];
        foreach (var (gaze, _) in changed)
            gaze.ChangeWeights(LookAtValue);

        TargetLookAt?.Enabled = false;
    }

    public override void Cancel(PlayerCore playerCore)
    {
        foreach (var (gaze, before) in changed)
            gaze.ChangeWeights(before);

        TargetLookAt?.Enabled = true;
    }
}
