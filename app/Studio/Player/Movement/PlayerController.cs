using Kelvo.Engine.Hosting;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.Player;

/// <summary>How a player gets about.</summary>
public enum ControlMode
{
    Ground,
    Fly,
}

/// <summary>Walks, jumps and flies the player as its stage steers it, and tells its animator.</summary>
public sealed class PlayerController : CharacterController
{
    private const float WalkSpeed = 2.5f;
    private const float RunSpeed = 5;
    private const float GroundGravity = 20;

    /// <summary>What a held jump adds to a flight's speed upwards in each physics step.</summary>
    private const float RisePerStep = 1;

    /// <summary>How fast a hovering player gathers speed downwards, in metres a second squared.</summary>
    private const float SinkingAcceleration = 1.5f;

    private const float SoftestSinking = 0.5f;
    private const float FastestSinking = 3;

    private static readonly Handling OnGround = new(Turning: 550, Lateral: 10, Rise: 20, Acceleration: 50, Deceleration: 120);

    private float sinkingSpeed;

    [Setting]
    public bool WalkOnly { get; set; }

    /// <summary>Whether leaving the ground starts a flight.</summary>
    [Setting]
    public bool IsFlyable { get; set; }

    [Setting]
    public float FlySpeed { get; set; } = 25;

    /// <summary>The speed upwards that a take-off gains for each metre a second of its run.</summary>
    [Setting]
    public float FlyAwayPower { get; set; } = 15;

    [Setting]
    public float FlyRiseSpeed { get; set; } = 50;

    [Setting]
    public float FlyAcceleration { get; set; } = 80;

    [Setting]
    public float FlyDeceleration { get; set; } = 150;

    /// <summary>Multiplies the speed, on the ground and in flight.</summary>
    [Setting]
    public float globalSpeed { get; set; } = 1;

    public ControlMode Mode { get; private set; }

    /// <summary>Whether a player who hovers stays at that height, as for a photo. So does one who poses.</summary>
    public bool StaysAloft { get; set; }

    protected override Vector3 WantedVelocity => base.WantedVelocity - Vector3.UnitY * sinkingSpeed;

    private PlayerCore Core => field ??= Owner.GetComponent<PlayerCore>()!;

    private bool IsSinking => Mode == ControlMode.Fly && MoveDirection == Vector3.Zero && !Jump && !StaysAloft
        && Owner.GetComponent<EmotionController>()?.ShownEmote is null;

    private Handling InFlight => new(Turning: 250, Lateral: 50, FlyRiseSpeed, FlyAcceleration, FlyDeceleration);

    /// <summary>Steers by a stick as the viewer sees it: up is away from the camera, and in flight wherever that looks.</summary>
    public void Steer(Vector3 stick, SceneTransform camera)
    {
        // The camera's right stays level when it looks straight down, which its forward does not.
        var forward = Mode == ControlMode.Fly ? camera.Forward : MathUtil.Normalize(Vector3.Cross(camera.Right, Vector3.UnitY));
        MoveDirection = camera.Right * stick.X + forward * stick.Y;
    }

    public override void Update()
    {
        if (Movement is not { } movement)
            return;

        // A flight also ends where flying is no longer allowed.
        var mode = IsFlyable && !IsGrounded && movement.Enabled ? ControlMode.Fly : ControlMode.Ground;
        if (mode != Mode)
            Switch(mode, movement);

        if (Mode == ControlMode.Ground)
        {
            Speed = (WalkOnly ? WalkSpeed : RunSpeed) * globalSpeed;
            movement.Gravity = GroundGravity;
            movement.MaxLateralSpeed = MathF.Max(OnGround.Lateral, Speed);
        }
        else
        {
            Speed = MathUtil.Lerp(Speed, FlySpeed * globalSpeed, Time.Delta);
            movement.Gravity = MathUtil.Lerp(movement.Gravity, 0, Time.Delta * 15);
        }

        Animate();
    }

    public override void PhysicsUpdate()
    {
        if (Movement is not { } movement)
            return;

        Sink();
        Move();
        Turn(movement);
        Tilt(movement);
        if (Mode == ControlMode.Fly && Jump)
            movement.Velocity += Vector3.UnitY * RisePerStep;
    }

    protected override void OnStarted() => PlayerUtil.GetDisplacePenetrationPosition(Owner.GetComponent<CapsuleCollider>()!);

    protected override void Animate()
    {
        // A player that has been scaled runs with strides of its own size.
        var movement = Movement!;
        var run = movement.ForwardSpeed / (RunSpeed * Transform.WorldScale.Z);
        var way = Transform.InverseTransformDirection(MoveDirection);
        var turn = MoveDirection == Vector3.Zero ? 0 : MathF.Atan2(way.X, way.Z);
        var animator = Core.PlayerAnimator;
        animator.MovementAnimate(MathUtil.Clamp01(run), turn, movement.Velocity.Y, IsGrounded);
        animator.KeepPace(MathF.Max(run, 1));
        animator.Fly(Mode == ControlMode.Fly);
    }

    private void Switch(ControlMode mode, CharacterMovement movement)
    {
        var handling = mode == ControlMode.Fly ? InFlight : OnGround;
        Mode = mode;
        AllowsVerticalMovement = mode == ControlMode.Fly;
        AngularSpeed = handling.Turning;
        Acceleration = handling.Acceleration;
        Deceleration = handling.Deceleration;
        movement.UsesGravity = true;
        movement.MaxLateralSpeed = handling.Lateral;
        movement.MaxRiseSpeed = handling.Rise;
        if (mode == ControlMode.Fly)
            movement.Velocity += Vector3.UnitY * FlyAwayPower * movement.ForwardSpeed;
    }

    /// <summary>Who neither steers nor climbs comes down, and touches the ground softly.</summary>
    private void Sink()
    {
        if (!IsSinking)
        {
            sinkingSpeed = 0;
            return;
        }

        var way = new Ray(Transform.Position, -Vector3.UnitY);
        var isNear = PhysicsWorld.Raycast(way, out var ground, FastestSinking, StageModels.GroundLayers, withTriggers: false);
        var most = isNear ? SoftestSinking + ground.Distance : FastestSinking;
        sinkingSpeed = MathF.Min(sinkingSpeed + SinkingAcceleration * Time.Delta, most);
    }

    /// <summary>Only a flight pitches the player, who straightens up again on landing or hovering.</summary>
    private void Turn(CharacterMovement movement)
    {
        RotateTowardsMoveDirection(onlyYaw: Mode == ControlMode.Ground);
        if (MoveDirection != Vector3.Zero || !movement.Enabled || Transform.Up.Y >= 1)
            return;

        var upright = MathUtil.FromToRotation(Transform.Up, Vector3.UnitY) * Transform.Rotation;
        Transform.Rotation = Quaternion.Slerp(Transform.Rotation, upright, Time.Delta * 10);
    }

    /// <summary>The model leans into a flight, the more the faster it goes.</summary>
    private void Tilt(CharacterMovement movement)
    {
        if (Core.VRMObject?.Transform is not { } model)
            return;

        var lean = Mode == ControlMode.Fly ? MathUtil.Euler(2 * movement.ForwardSpeed, 0, 0) : Quaternion.Identity;
        model.LocalRotation = Quaternion.Slerp(model.LocalRotation, lean, Time.Delta * 15);
    }

    /// <summary>Degrees a second, the highest speeds sideways and upwards, and metres a second squared.</summary>
    private readonly record struct Handling(float Turning, float Lateral, float Rise, float Acceleration, float Deceleration);
}
