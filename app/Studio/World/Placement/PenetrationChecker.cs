using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.World.Placement;

/// <summary>A trigger, somewhat smaller than a model's capsule, that tells whether the model would stand in a wall.</summary>
public sealed class PenetrationChecker : Component, ITriggerHandler
{
    private const float SizeRatio = 0.7f;

    private readonly List<Collider> hitColliders = [];
    private readonly CapsuleCollider capsule = new() { IsTrigger = true, Enabled = false };

    /// <summary>As of the last physics step.</summary>
    public bool IsPenetrated => hitColliders.Count > 0;

    /// <exception cref="InvalidOperationException">The model has no capsule.</exception>
    public void SetUpChecker(SceneObject model)
    {
        var shape = model.GetComponent<CapsuleCollider>()
            ?? throw new InvalidOperationException($"{model} has no capsule, so it cannot be placed.");
        capsule.Center = shape.Center;
        capsule.Direction = shape.Direction;
        capsule.Height = shape.Height * SizeRatio;
        capsule.Radius = shape.Radius * SizeRatio;
        capsule.Enabled = true;
    }

    /// <summary>Tells at once whether the model would stand in a wall somewhere else.</summary>
    public bool WouldPenetrateAt(Vector3 place)
    {
        Transform.Position = place;
        return PhysicsWorld.OverlapSphere(capsule.Bounds.Center, capsule.Height / 2)
            .Exists(other => IsInTheWay(other) && PhysicsWorld.ComputePenetration(capsule, other, out _, out _));
    }

    public void OnTriggerEnter(Collider other)
    {
        if (IsInTheWay(other))
            hitColliders.Add(other);
    }

    public void OnTriggerExit(Collider other) => hitColliders.Remove(other);

    protected override void OnCreated()
    {
        Owner.Layer = Layers.Named(StageLayers.IgnoreRaycast);
        Owner.AddComponent(new RigidBody { IsKinematic = true, Interpolates = false });
        Owner.AddComponent(capsule);
    }

    /// <summary>Round colliders are players and placed models, and a trigger is a zone: neither is.</summary>
    private static bool IsInTheWay(Collider other) => other is MeshCollider or BoxCollider && !other.IsTrigger;
}
