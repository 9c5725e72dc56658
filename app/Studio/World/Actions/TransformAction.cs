using System.ComponentModel.DataAnnotations;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;

namespace Kelvo.Studio.World.WorldActions;

/// <summary>Puts the player at a target, with its rotation and its scale.</summary>
public sealed class TransformAction : WorldAction
{
    private Vector3 prevPosition;
    private Quaternion prevRotation = Quaternion.Identity;
    private Vector3 prevLocalScale = Vector3.One;

    /// <summary>The end of the player's capsule that comes to lie at the target.</summary>
    public enum PositionPivot
    {
        BoundsTop,
        BoundsBottom,
    }

    [Setting]
    public PositionPivot Pivot { get; set; }

    [Setting, Required]
    public SceneTransform? TargetTransform { get => field.OrNull(); set; }

    /// <summary>Whether the player goes back at the end; a seat that overlaps something solid needs this.</summary>
    [Setting]
    public bool RestoreTransform { get; set; } = true;

    public override void Excute(PlayerCore playerCore)
    {
        var player = playerCore.Transform;
        prevPosition = player.Position;
        prevRotation = player.Rotation;
        prevLocalScale = player.LocalScale;
        if (TargetTransform is not { } target)
            return;

        player.LocalScale = target.LocalScale;
        player.Rotation = target.Rotation;
        var height = playerCore.Owner.GetComponent<CapsuleCollider>()?.Bounds.Size.Y ?? 0;
        player.Position = Pivot switch
        {
            PositionPivot.BoundsTop => target.Position - Vector3.UnitY * target.LocalScale.Y * height,
            PositionPivot.BoundsBottom => target.Position,
            _ => player.Position,
        };
    }

    public override void Cancel(PlayerCore playerCore)
    {
        if (!RestoreTransform || !playerCore.IsAlive)
            return;

        playerCore.Transform.Position = prevPosition;
        playerCore.Transform.Rotation = prevRotation;
        playerCore.Transform.LocalScale = prevLocalScale;
    }
}
