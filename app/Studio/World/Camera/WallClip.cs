using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.World.Camera;

/// <summary>Sets how far behind its rig a camera is: as far as the zoom wants, unless a wall is nearer.</summary>
public sealed class WallClip
{
    /// <summary>The room that the corners of the near plane need around a camera, in metres.</summary>
    public const float Clearance = 0.1f;

    private const float Radius = 0.2f;
    private const float SharePerStep = 0.2f;

    private readonly List<Collider> near = [];

    [Setting(IsLayerMask = true)]
    public uint LayerMask { get; set; } = 1;

    /// <summary>Eases the camera along for one physics step.</summary>
    public void Update(SceneTransform rig, SceneTransform camera, Zoom zoom)
    {
        var goal = Cast(rig, Radius, zoom.Distance, out var hit) ? rig.InverseTransformPoint(hit.Point).Z : -zoom.Distance;
        camera.LocalPosition = Vector3.UnitZ * float.Lerp(camera.LocalPosition.Z, goal, SharePerStep);
    }

    /// <summary>A rig that lags behind the head cuts corners, and from inside a wall no cast would find that wall.</summary>
    public void KeepInSight(SceneTransform rig, Vector3 anchor)
    {
        var step = rig.Position - anchor;
        var way = new Ray(anchor, MathUtil.Normalize(step));
        if (way.Direction != Vector3.Zero
            && PhysicsWorld.SphereCast(way, Clearance, out var hit, step.Length(), LayerMask, withTriggers: false))
            rig.Position = anchor + way.Direction * hit.Distance;
    }

    /// <summary>Easing takes several steps, so a camera that would be seen from behind a wall meanwhile is cut forward.</summary>
    public void KeepInFront(SceneTransform rig, SceneTransform camera)
    {
        var distance = -camera.LocalPosition.Z;
        var free = Cast(rig, Clearance, distance, out var hit) ? hit.Distance : distance;

        // The sphere does not notice a wall that it touches from the start, as it does beside a head that leans.
        if (Cast(rig, 0, free, out hit))
            free = MathF.Max(hit.Distance - Clearance, 0);

        // The ray in turn can run along such a wall, so closely that the near plane reaches through it.
        while (free > 0 && IsAtWall(rig.Position - rig.Forward * free))
            free = MathF.Max(free - Clearance, 0);

        if (free < distance)
            camera.LocalPosition = -Vector3.UnitZ * free;
    }

    private bool IsAtWall(Vector3 point)
    {
        var isAtWall = PhysicsWorld.OverlapSphere(point, Clearance / 2, LayerMask, near).Exists(static one => !one.IsTrigger);
        near.Clear();
        return isAtWall;
    }

    private bool Cast(SceneTransform rig, float radius, float length, out RaycastHit hit) =>
        PhysicsWorld.SphereCast(new Ray(rig.Position, -rig.Forward), radius, out hit, length, LayerMask, withTriggers: false);
}
