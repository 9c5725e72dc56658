using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Physics;

/// <summary>
/// Finds the ground under the capsule of its object, whose origin is at the feet, and tells slopes, steps and ledges apart.
/// Triggers and the character's own colliders are never ground.
/// </summary>
public class GroundDetection : Component
{
    protected const float Backstep = 0.05f;

    private const float SteepestContact = 89;
    private const float LowestStep = 0.05f;
    private const float EdgeProbeOffset = 0.001f;

    /// <summary>The steepest slope that can be walked, in degrees.</summary>
    [Setting]
    public float SlopeLimit { get; set; } = 45;

    /// <summary>The highest step that is walked up or down.</summary>
    [Setting]
    public float StepOffset { get; set; } = 0.3f;

    /// <summary>How far the character's axis may be beyond a ledge before it falls.</summary>
    [Setting]
    public float LedgeOffset { get; set; } = 0.1f;

    /// <summary>How far down the ground is looked for.</summary>
    [Setting]
    public float CastDistance { get; set; } = 0.3f;

    [Setting(IsLayerMask = true)]
    public uint GroundLayers { get; set; } = Layers.Everything;

    public CapsuleCollider Capsule => field = field.OrNull() ?? Owner.GetComponent<CapsuleCollider>()
        ?? throw new InvalidOperationException($"{this} needs a capsule collider on its object.");

    /// <summary>Looks for ground under the capsule as if its object were at <paramref name="position"/>.</summary>
    public virtual bool ComputeGroundHit(Vector3 position, Quaternion rotation, ref GroundHit ground, float distance)
    {
        var up = Vector3.Transform(Vector3.UnitY, rotation);
        var capsule = Capsule.ShapeAt(position, rotation);
        if (SphereCast(capsule.Start, capsule.Radius, -up, out var hit, distance)
            && MathUtil.Angle(hit.Normal, up) < SteepestContact)
        {
            ground.SetFrom(hit);
            DetectLedgeAndSteps(position, rotation, ref ground, distance, hit);
            ground.IsOnGround = true;
            ground.IsValidGround = !ground.IsOnLedgeEmptySide && IsWalkable(ground.SurfaceNormal, Vector3.UnitY);
            return true;
        }

        if (!BottomRaycast(position, rotation, out hit, distance))
            return false;

        ground.SetFrom(hit);
        ground.SurfaceNormal = hit.Normal;
        ground.IsOnGround = true;
        ground.IsValidGround = IsWalkable(hit.Normal, Vector3.UnitY);
        return true;
    }

    /// <summary>Looks for ground to stand on along a direction from the middle of the capsule's round bottom.</summary>
    public virtual bool FindGround(Vector3 direction, out RaycastHit hit, float distance)
    {
        var bottom = Capsule.ShapeAt(Transform.Position, Transform.Rotation).Start;
        if (!Raycast(bottom, direction, out hit, distance, backstep: 0)
            || MathUtil.Angle(hit.Normal, Vector3.UnitY) >= SteepestContact)
            return false;

        var ground = new GroundHit();
        ground.SetFrom(hit);
        DetectLedgeAndSteps(Transform.Position - Transform.Up * hit.Distance, Transform.Rotation, ref ground, CastDistance, hit);
        return !ground.IsOnLedgeEmptySide && IsWalkable(ground.SurfaceNormal, Vector3.UnitY);
    }

    /// <summary>Casts from <paramref name="backstep"/> behind the origin; the hit's distance counts from the origin.</summary>
    protected bool Raycast(Vector3 origin, Vector3 direction, out RaycastHit hit, float distance, float backstep = Backstep) =>
        SphereCast(origin, 0, direction, out hit, distance, backstep);

    /// <inheritdoc cref="Raycast"/>
    protected bool SphereCast(
        Vector3 origin, float radius, Vector3 direction, out RaycastHit hit, float distance, float backstep = Backstep)
    {
        var ray = new Ray(origin - MathUtil.Normalize(direction) * backstep, direction);
        var isHit = PhysicsWorld.Cast(ray, radius, distance + backstep, GroundLayers, withTriggers: false, Owner, null, out hit);
        hit = hit with { Distance = hit.Distance - backstep };
        return isHit;
    }

    /// <summary>Casts a ray to where the capsule's round bottom would touch the slope that lies straight below.</summary>
    protected bool BottomRaycast(Vector3 position, Quaternion rotation, out RaycastHit hit, float distance)
    {
        var up = Vector3.Transform(Vector3.UnitY, rotation);
        if (!Raycast(position, -up, out hit, distance))
            return false;

        var (sin, cos) = MathF.SinCos(MathUtil.Angle(hit.Normal, up) * MathUtil.DegreesToRadians);
        var uphill = -MathUtil.Normalize(Flattened(hit.Normal, up));
        var radius = Capsule.ShapeAt(position, rotation).Radius;
        return Raycast(position + (uphill * sin + up * (1 - cos)) * radius, -up, out hit, distance);
    }

    private static Vector3 Flattened(Vector3 vector, Vector3 up) => vector - up * Vector3.Dot(vector, up);

    private bool IsWalkable(Vector3 normal, Vector3 up) => MathUtil.Angle(normal, up) < SlopeLimit;

    /// <summary>Probes just before and just behind the contact: two floors make a step, one a ledge.</summary>
    private void DetectLedgeAndSteps(
        Vector3 position, Quaternion rotation, ref GroundHit ground, float distance, RaycastHit contact)
    {
        var up = Vector3.Transform(Vector3.UnitY, rotation);
        var point = contact.Point;
        var aside = MathUtil.Normalize(Flattened(contact.Normal, up)) * EdgeProbeOffset;
        var depth = MathF.Max(LowestStep, MathF.Max(StepOffset, distance));
        var isNearFloor = Raycast(point + aside, -up, out var near, depth) && IsWalkable(near.Normal, up);
        var isFarHit = Raycast(point - aside, -up, out var far, depth);
        var isFarFloor = isFarHit && IsWalkable(far.Normal, up);
        ground.SurfaceNormal = contact.Normal;
        if (isFarHit && !isFarFloor)
        {
            ground.SurfaceNormal = far.Normal;
            if (BottomRaycast(position, rotation, out var below, distance))
            {
                ground.SetFrom(below);
                ground.SurfaceNormal = below.Normal;
            }
        }
        else if (isNearFloor && isFarFloor)
        {
            var isNearCloser = Vector3.DistanceSquared(point, near.Point) < Vector3.DistanceSquared(point, far.Point);
            var height = MathF.Max(Vector3.Dot(point - near.Point, up), Vector3.Dot(point - far.Point, up));
            ground.SurfaceNormal = isNearCloser ? near.Normal : far.Normal;
            ground.IsOnStep = height > LowestStep && height < StepOffset;
            ground.StepHeight = ground.IsOnStep ? height : 0;
        }
        else if (isNearFloor || isFarFloor)
        {
            ground.SurfaceNormal = isFarFloor ? far.Normal : near.Normal;
            ground.LedgeDistance = Flattened(point - position, up).Length();
            ground.IsOnLedgeEmptySide =
                isFarFloor && ground.LedgeDistance > LedgeOffset && !HasFoothold(position, rotation, point, distance);
            ground.IsOnLedgeSolidSide = !ground.IsOnLedgeEmptySide;
        }
    }

    /// <summary>Whether a capsule as thin as the ledge offset would find a floor within a step of the ledge.</summary>
    private bool HasFoothold(Vector3 position, Quaternion rotation, Vector3 ledge, float distance)
    {
        var up = Vector3.Transform(Vector3.UnitY, rotation);
        var capsule = Capsule.ShapeAt(position, rotation);
        var origin = capsule.Start + up * (LedgeOffset - capsule.Radius);
        return SphereCast(origin, LedgeOffset, -up, out var hit, MathF.Max(StepOffset, distance))
            && MathF.Abs(Vector3.Dot(ledge - hit.Point, up)) <= StepOffset;
    }
}
