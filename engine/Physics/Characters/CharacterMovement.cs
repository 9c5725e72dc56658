using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Physics;

/// <summary>
/// Makes the body of its object walk: it keeps to the ground over slopes, steps and what moves under it, and falls where its
/// <see cref="GroundDetection"/> finds nothing to stand on. While it is disabled the body stands still.
/// </summary>
public sealed class CharacterMovement : Component
{
    /// <summary>The feet count as on the ground up to this distance.</summary>
    private const float Reach = 0.01f;

    /// <summary>A character that leaves the ground faster than this is in the air.</summary>
    private const float TakeOffSpeed = 0.05f;

    /// <summary>What lets less than this share of a fall go on holds the character; a slope of 8 degrees would.</summary>
    private const float SlowestSinking = 0.02f;

    /// <summary>What the last step found below, also from the air.</summary>
    private GroundHit ground;

    private Vector3 pointOnGround;

    /// <summary>The pull downwards, in metres a second squared.</summary>
    [Setting]
    public float Gravity { get; set; } = 20;

    [Setting]
    public bool UsesGravity { get; set; } = true;

    [Setting]
    public float MaxLateralSpeed { get; set; } = 10;

    [Setting]
    public float MaxRiseSpeed { get; set; } = 20;

    [Setting]
    public float MaxFallSpeed { get; set; } = 40;

    public RigidBody Body => field = field.OrNull() ?? Owner.GetComponent<RigidBody>() ?? Owner.AddComponent<RigidBody>();

    public GroundDetection Detection =>
        field = field.OrNull() ?? Owner.GetComponent<GroundDetection>() ?? Owner.AddComponent<GroundDetection>();

    public Vector3 Velocity { get => Body.Velocity; set => Body.Velocity = value; }

    /// <summary>The speed along the way that the character faces; negative when it moves backwards.</summary>
    public float ForwardSpeed => Vector3.Dot(Velocity, Transform.Forward);

    public bool IsGrounded { get; private set; }

    private float LeastFloorNormal => MathF.Cos(Detection.SlopeLimit * MathUtil.DegreesToRadians);

    /// <summary>Keeps the character from being carried along by what its ground has moved since the last step.</summary>
    public void IgnoreGroundMotion()
    {
        if (ground.Collider.Exists())
            pointOnGround = ground.Collider.Transform.InverseTransformPoint(ground.Point);
    }

    protected override void OnStarted() => TakeBody();

    protected override void OnEnabled()
    {
        // The body may be added after this component, so the first time waits for the start.
        if (HasStarted)
            TakeBody();
    }

    protected override void OnDisabled()
    {
        // The ground may be far from where the character is put meanwhile.
        ground = default;
        if (Owner.GetComponent<RigidBody>() is not { } body)
            return;

        body.Walker = null;
        body.UsesGravity = false;
        body.Velocity = Vector3.Zero;
    }

    internal void Move(ref Mover mover)
    {
        if (IsGrounded && ground.Collider.Exists())
            mover.Advance(ground.Collider.Transform.TransformPoint(pointOnGround) - ground.Point, out _);

        if (!mover.Depenetrate())
            Body.TurnBack(ref mover);

        if (IsGrounded && Velocity.Y <= TakeOffSpeed)
            Walk(ref mover);
        else
            Fly(ref mover);

        IgnoreGroundMotion();
    }

    private void TakeBody()
    {
        Body.Walker = this;
        Body.UsesGravity = false;
        ground = Detect(Transform.Position);
        IsGrounded = CanStandOn(ground);
        IgnoreGroundMotion();
    }

    private static bool CanStandOn(in GroundHit hit) => hit.IsValidGround && hit.Distance <= Reach;

    /// <summary>
    /// Whether it cannot fall any further, as in a crack or between two steep slopes. No ground there is valid, but a character
    /// that counted as falling could never jump out.
    /// </summary>
    private static bool IsWedged(Mover mover)
    {
        mover.IsTrial = true;
        return mover.Slide(-Vector3.UnitY, seconds: Reach).Y > -SlowestSinking;
    }

    private GroundHit Detect(Vector3 position)
    {
        var hit = new GroundHit();
        Detection.ComputeGroundHit(position, Transform.Rotation, ref hit, Detection.CastDistance);
        return hit;
    }

    private Vector3 LateralVelocity() => MathUtil.ClampLength(Velocity with { Y = 0 }, MaxLateralSpeed);

    /// <summary>Slides along the ground; where something is in the way, it takes the way over it if that leads further.</summary>
    private void Walk(ref Mover mover)
    {
        var lateral = LateralVelocity();
        var start = mover;
        var goal = mover.Position + lateral * Time.PhysicsStep;
        var velocity = mover.Slide(lateral, Time.PhysicsStep, LeastFloorNormal);

        // A stair that is met in the last millimetres gives no foothold yet; stopping for it would be a stumble.
        if (Vector3.Distance(mover.Position, goal) < 2 * Mover.Skin && mover.Position != start.Position)
            velocity = lateral;

        if (velocity != lateral && TryStepOver(ref start, lateral, mover.Position, out var velocityAbove))
        {
            mover = start;
            velocity = velocityAbove;
        }
        else
            Settle(ref mover, height: start.Position.Y);

        Velocity = velocity with { Y = 0 };
    }

    /// <summary>Goes up by a step's height, forward and down again, unless that ends too high or not beyond a rival.</summary>
    private bool TryStepOver(ref Mover mover, Vector3 lateral, Vector3 rival, out Vector3 velocity)
    {
        var height = mover.Position.Y;
        var floorHeight = ground.IsValidGround ? ground.Point.Y : height;
        var stepping = mover with { IsTrial = true };
        stepping.Advance(Vector3.UnitY * Detection.StepOffset, out _);
        velocity = stepping.Slide(lateral, Time.PhysicsStep, leastFloorNormal: 1);
        if (Vector3.Dot(stepping.Position - rival, MathUtil.Normalize(lateral)) < Convex.Tolerance)
            return false;

        stepping.IsTrial = false;
        Settle(ref stepping, height);
        var surface = ground.SurfaceNormal;
        var slope = ground.IsValidGround ? (surface with { Y = 0 }).Length() / surface.Y : 0;
        var highestRise = Detection.StepOffset + slope * lateral.Length() * Time.PhysicsStep;
        if (stepping.Position.Y > height + Mover.Skin
            && !(IsGrounded && ground.IsValidGround && ground.Point.Y - floorHeight <= highestRise))
            return false;

        mover = stepping;
        return true;
    }

    /// <summary>Goes down to the ground if it is within a step of <paramref name="height"/>, else only to that height.</summary>
    private void Settle(ref Mover mover, float height)
    {
        var lowered = mover;
        var isStopped = lowered.Advance(Vector3.UnitY * (height - Detection.StepOffset - mover.Position.Y), out _);
        ground = Detect(lowered.Position);

        // On the way down, an edge that the capsule's side just touches stops it, though the detection looks past that.
        IsGrounded = CanStandOn(ground)
            || (isStopped && ((ground.IsValidGround && lowered.Position.Y <= height) || IsWedged(lowered)));
        if (IsGrounded || lowered.Position.Y > height)
            mover = lowered;
        else
            mover.Position = mover.Position with { Y = MathF.Min(height, mover.Position.Y) };
    }

    private void Fly(ref Mover mover)
    {
        // Half of the pull before the move and half after it give the exact arc, so a jump reaches its height.
        var pull = UsesGravity ? Vector3.UnitY * Gravity * Time.PhysicsStep / 2 : Vector3.Zero;
        var vertical = Vector3.UnitY * Math.Clamp(Velocity.Y - pull.Y, -MaxFallSpeed, MaxRiseSpeed);
        var velocity = mover.Slide(LateralVelocity() + vertical, Time.PhysicsStep, LeastFloorNormal);

        // Pressing into a corner can stop the whole slide, but must not hold the character up.
        if (velocity == Vector3.Zero && vertical.Y < 0)
            velocity = mover.Slide(vertical, Time.PhysicsStep, LeastFloorNormal);

        ground = Detect(mover.Position);
        IsGrounded = CanStandOn(ground)
            ? Vector3.Dot(velocity, ground.SurfaceNormal) <= TakeOffSpeed
            : velocity.Y <= TakeOffSpeed && IsWedged(mover);
        Velocity = IsGrounded ? velocity with { Y = 0 } : velocity - pull;
    }
}
