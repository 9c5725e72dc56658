using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.AR;

/// <summary>Keeps the patch of floor that bears the avatar and its shadow right below it, at its own height.</summary>
public sealed class SimpleShadow : Component, IPhysicsUpdate
{
    public required CharacterMovement reference { get; init; }

    void IPhysicsUpdate.PhysicsUpdate()
    {
        Transform.Position = reference.Transform.Position with { Y = Transform.Position.Y };

        // Otherwise the floor would carry the player further, and follow again.
        reference.IgnoreGroundMotion();
    }
}
