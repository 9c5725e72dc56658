using Kelvo.Engine.Hosting;
using Kelvo.Engine.Network;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.Player;

/// <summary>
/// Carries the player's model evenly over steps, up which the capsule hops, and puts its soles on the ground where the round
/// bottom of the capsule rests on a slope or an edge.
/// </summary>
public sealed class PlayerFooting : Component, IUpdate
{
    /// <summary>How long the model takes to follow. It heads for the ground that far ahead, and so does not lag.</summary>
    private const float FollowSeconds = 0.07f;

    private const int Probes = 8;

    /// <summary>The model's height in the world.</summary>
    private float height;

    private CharacterMovement Movement => field ??= Owner.GetComponent<CharacterMovement>()!;

    private PlayerCore Core => field ??= Owner.GetComponent<PlayerCore>()!;

    void IUpdate.Update()
    {
        if (Core.VRMObject?.Transform is not { } model)
            return;

        var feet = Transform.Position;
        var share = 1 - MathF.Exp(-Time.Delta / FollowSeconds);
        var reach = Movement.Detection.StepOffset;
        if (Movement is { Enabled: true, IsGrounded: true } && MathF.Abs(height - feet.Y) <= 2 * reach)
            height = float.Lerp(height, GroundAhead(feet, reach), share);
        else
            height = feet.Y + model.LocalPosition.Y * Transform.WorldScale.Y * (1 - share);

        model.LocalPosition = model.LocalPosition with { Y = (height - feet.Y) / Transform.WorldScale.Y };

        // The other members' copies have no footing of their own.
        Owner.GetComponent<NetworkTransform>()?.Offset = Vector3.UnitY * (height - feet.Y);
    }

    protected override void OnCreated() => Core.OnModelReplaced.AddListener(StartFrom);

    protected override void OnDestroyed() => Core.OnModelReplaced.RemoveListener(StartFrom);

    private void StartFrom(SceneObject model) => height = model.Transform.Position.Y;

    /// <summary>The mean height of the way that lies ahead; a wall or a drop counts as level.</summary>
    private float GroundAhead(Vector3 point, float reach)
    {
        var stride = Movement.Velocity with { Y = 0 } * (2 * FollowSeconds / (Probes - 1));
        var sum = 0f;
        for (var i = 0; i < Probes; i++)
        {
            var down = new Ray(point + Vector3.UnitY * reach, -Vector3.UnitY);
            if (PhysicsWorld.Raycast(down, out var hit, 2 * reach, StageModels.GroundLayers, withTriggers: false)
                && MathUtil.Angle(hit.Normal, Vector3.UnitY) < Movement.Detection.SlopeLimit)
                point.Y = hit.Point.Y;

            sum += point.Y;
            point += stride;
        }

        return sum / Probes;
    }
}
