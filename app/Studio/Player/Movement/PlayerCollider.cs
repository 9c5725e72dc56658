/*
 * Re-measures the player's capsule whenever the model is replaced, and on each state change
 * decides whether the capsule is solid and the movement runs.
 */
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.Player;

/// <summary>Fits the player's capsule to its model, and lets it sit inside a chair.</summary>
public sealed class PlayerCollider : Component
{
    private PlayerCore Core => field ??= Owner.GetComponent<PlayerCore>()!;

    private CapsuleCollider Capsule => Owner.GetComponent<CapsuleCollider>()!;

    protected override void OnCreated()
    {
        Core.OnModelReplaced.AddListener(Fit);
        Core.OnPlayerStateChanged.AddListener(Apply);
    }

    /// <summary>
    /// NetworkPlayerCore destroys this component while its player lives on, so the events must not
    /// keep calling it.
    /// </summary>
    protected override void OnDestroyed()
    {
        Core.OnModelReplaced.RemoveListener(Fit);
        Core.OnPlayerStateChanged.RemoveListener(Apply);
    }

    private void Fit(SceneObject model) => PlayerUtil.AdjustCapsuleColliderAndBounds(Capsule);

    private void Apply(PlayerState state)
    {
        if (!Enum.IsDefined(state))
            throw new ArgumentException($"{state} is no state of a player.", nameof(state));

        Capsule.IsTrigger = state == PlayerState.Chair;
        // Disabled movement also keeps PlayerController in ground mode, since flight requires it
        // enabled.
        Owner.GetComponent<CharacterMovement>()!.Enabled = state != PlayerState.Chair;
    }
}
