using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;

namespace Kelvo.Studio.World;

/// <summary>A space in which the player flies once off the ground.</summary>
public sealed class FlyZone : PlayerTrigger
{
    protected override void OnPlayerEnter(SceneObject player) => player.GetComponent<PlayerController>()?.IsFlyable = true;

    protected override void OnPlayerExit(SceneObject player) => player.GetComponent<PlayerController>()?.IsFlyable = false;
}

/// <summary>A space that sets the factor on the player's speed as it is entered and as it is left.</summary>
public sealed class SpeedChangerZone : PlayerTrigger
{
    [Setting]
    public float EnterValue { get; set; } = 1;

    [Setting]
    public float ExitValue { get; set; } = 1;

    protected override void OnPlayerEnter(SceneObject player) =>
        player.GetComponent<PlayerController>()?.globalSpeed = EnterValue;

    protected override void OnPlayerExit(SceneObject player) => player.GetComponent<PlayerController>()?.globalSpeed = ExitValue;
}
