using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.World.Camera;

/// <summary>Sets how far behind its rig a camera is: as far as the zoom wants, unless a wall is nearer.</summary>
public sealed class WallClip
{
    /// <summary>The room that the corners of the near plane need around a camera, in metres.</summary>
    public const float Clearance = 0.1f;

    /// <summary>
    /// How near to the rig a wall that is seen from within only may bring a camera. Where there is less room, the camera
    /// stands behind the wall rather than at the player's neck.
    /// </summary>
    private const float LeastInShell = 1.5f;

    private const float Radius = 0.2f;
    private const float SharePerStep = 0.2f;

    private readonly List<Collider> near = [];

    [Setting(IsLayerMask = true)]
    public uint LayerMask { get; set; } = 1;

    /// <summary>Eases the camera along for one physics step.</summary>
    public void Update(SceneTransform rig, SceneTransform camera, Zoom zoom)
    {
        var wanted = WithinShell(rig, Radius, zoom.Distance);
        var goal = Cast(rig, Radius, wanted, out var hit) ? rig.InverseTransformPoint(hit.Point).Z : -wanted;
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
        var wanted = WithinShell(rig, Clearance, distance);
        var free = Cast(rig, Clearance, wanted, out var hit) ? hit.Distance : wanted;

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

    private static float WithinShell(SceneTransform rig, float radius, float length) =>
        length > LeastInShell && Cast(rig, radius, length, out var wall, Layers.Mask(StageLayers.Shell))
            ? MathF.Max(wall.Distance, LeastInShell)
            : length;

    private static bool Cast(SceneTransform rig, float radius, float length, out RaycastHit hit, uint layerMask) =>
        PhysicsWorld.SphereCast(new Ray(rig.Position, -rig.Forward), radius, out hit, length, layerMask, withTriggers: false);

    private bool Cast(SceneTransform rig, float radius, float length, out RaycastHit hit) =>
        Cast(rig, radius, length, out hit, LayerMask);
}
