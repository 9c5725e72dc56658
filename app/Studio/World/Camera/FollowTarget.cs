using Kelvo.Engine.Animation;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.World.Camera;

/// <summary>Draws a rig towards an avatar's head, the more firmly the faster its player moves.</summary>
public sealed class FollowTarget
{
    /// <summary>The share of the way that a physics step covers while the player stands.</summary>
    private const float Speed = 0.1f;

    /// <summary>The further share for each unit of the player's squared speed.</summary>
    private const float TargetSpeedRate = 0.03f;

    private SceneObject? head;
    private RigidBody? body;

    /// <summary>The middle of the upper end of the player's capsule, which unlike a leaning head is never in a wall.</summary>
    public Vector3? Anchor => body.OrNull()?.Owner.GetComponent<CapsuleCollider>() is { } capsule
        ? capsule.Transform.TransformPoint(capsule.Center + Vector3.UnitY * (capsule.Height / 2 - capsule.Radius))
        : null;

    public void SetTarget(Animator? animator, RigidBody? playerBody)
    {
        head = animator?.GetBone(HumanBone.Head);
        body = playerBody;
    }

    public void Update(SceneTransform rig)
    {
        if (!head.Exists())
            return;

        var share = Speed + (body?.Velocity.LengthSquared() ?? 0) * TargetSpeedRate;
        rig.Position = Vector3.Lerp(rig.Position, head.Transform.Position, MathUtil.Clamp01(share));
    }
}
