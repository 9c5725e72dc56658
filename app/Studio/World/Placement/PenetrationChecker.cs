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

    public void OnTriggerEnter(Collider other)
    {
        // Round colliders are players and placed models, and a trigger is a zone: neither is in the way.
        if (other is MeshCollider or BoxCollider && !other.IsTrigger)
            hitColliders.Add(other);
    }

    public void OnTriggerExit(Collider other) => hitColliders.Remove(other);

    protected override void OnCreated()
    {
        Owner.Layer = Layers.Named(StageLayers.IgnoreRaycast);
        Owner.AddComponent(new RigidBody { IsKinematic = true, Interpolates = false });
        Owner.AddComponent(capsule);
    }
}
