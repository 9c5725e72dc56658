using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.AR;

/// <summary>Keeps the patch of floor that bears the avatar and its shadow right below it, at its own height.</summary>
public sealed class SimpleShadow : Component, IPhysicsUpdate
{
    public required SceneTransform reference { get; init; }

    void IPhysicsUpdate.PhysicsUpdate() => Transform.Position = reference.Position with { Y = Transform.Position.Y };
}
