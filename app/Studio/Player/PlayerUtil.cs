using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using KelvoSDK;

namespace Kelvo.Studio.Player;

/// <summary>Fits models and players to a stage.</summary>
public static class PlayerUtil
{
    public const float CapsuleRadius = 0.2f;

    /// <summary>Makes hair and skirts swing with the body's own motion, and not with its way through the world.</summary>
    public static void AdjustVRMSpringBone(SceneObject vrmObject)
    {
        foreach (var spring in vrmObject.GetComponentsInTree<SpringBone>(includeInactive: true))
        {
            spring.Center = vrmObject;

            // The model may be moved before the next frame, and a hem left behind gets caught on the wrong side of the hips.
            spring.Setup();
        }
    }

    public static CharacterType ConvertPersonalityToCharacterType(PersonalityName personalityName) =>
        personalityName < PersonalityName.Energetic ? CharacterType.Female : CharacterType.Male;

    /// <summary>Makes a capsule as tall as the meshes below its object; without any it stays as it is.</summary>
    public static void AdjustCapsuleColliderAndBounds(CapsuleCollider collider)
    {
        var renderers = collider.Owner.GetComponentsInTree<SkinnedRenderer>(includeInactive: true)
            .FindAll(renderer => renderer.Mesh is not null);
        if (renderers is [])
            return;

        var bounds = renderers.Select(renderer => renderer.Mesh!.Bounds).Aggregate((all, next) => all.Including(next));
        Stand(collider, bounds.Size.Y);
        foreach (var renderer in renderers)
            renderer.LocalBounds = bounds;
    }

    /// <summary>A capsule with its bottom at its object's origin.</summary>
    public static CapsuleCollider NewCapsule() => Stand(new CapsuleCollider(), height: 1.6f);

    /// <summary>Moves a capsule's object out of the first solid that its middle is in, and returns where it then is.</summary>
    public static Vector3 GetDisplacePenetrationPosition(CapsuleCollider playerCollider)
    {
        var transform = playerCollider.Transform;
        var obstacle = PhysicsWorld.OverlapSphere(transform.Position + playerCollider.Center, playerCollider.Radius)
            .Find(other => !other.IsTrigger && other.Owner != playerCollider.Owner);
        if (obstacle is not null && PhysicsWorld.ComputePenetration(playerCollider, obstacle, out var direction, out var depth))
            transform.Position += direction * depth;

        return transform.Position;
    }

    /// <summary>A capsule is a ball at least, and must not reach below the feet of a tiny model.</summary>
    private static CapsuleCollider Stand(CapsuleCollider capsule, float height)
    {
        capsule.Radius = CapsuleRadius;
        capsule.Height = MathF.Max(height, 2 * CapsuleRadius);
        capsule.Center = new Vector3(0, capsule.Height / 2, 0);
        return capsule;
    }
}
