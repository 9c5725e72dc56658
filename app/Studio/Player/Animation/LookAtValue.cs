using Kelvo.Engine.Animation;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.Player;

/// <summary>How a <see cref="LookAt"/> looks; <see cref="LookAtGoal"/> tells what the weights mean.</summary>
public sealed class LookAtValue
{
    /// <summary>From the target's centre to the point that is looked at.</summary>
    [Setting]
    public Vector3 lookOffset { get; set; }

    [Setting]
    public float bodyWeight { get; set; }

    [Setting]
    public float headWeight { get; set; } = 1;

    [Setting]
    public float eyesWeight { get; set; } = 0.5f;

    /// <summary>At 1 only the eyes move.</summary>
    [Setting]
    public float clampWeight { get; set; } = 1;
}
