using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Physics;

/// <summary>Turns what a player wants, a direction and a jump, into the velocity of a <see cref="CharacterMovement"/>.</summary>
public class CharacterController : Component, IUpdate, IPhysicsUpdate
{
    /// <summary>How long before landing, or after leaving an edge, a press still counts, in seconds.</summary>
    private const float JumpTolerance = 0.1f;

    private float sincePress = float.PositiveInfinity;
    private float sinceGrounded = float.PositiveInfinity;

    [Setting]
    public float Speed { get; set; } = 5;

    /// <summary>How fast the character turns, in degrees a second.</summary>
    [Setting]
    public float AngularSpeed { get; set; } = 550;

    [Setting]
    public float Acceleration { get; set; } = 50;

    [Setting]
    public float Deceleration { get; set; } = 120;

    [Setting]
    public float BaseJumpHeight { get; set; } = 1;

    /// <summary>Whether the direction also steers up and down, as in flight.</summary>
    [Setting]
    public bool AllowsVerticalMovement { get; set; }

    /// <summary>Where to go, in the world; its length, at most 1, is the share of <see cref="Speed"/>.</summary>
    public Vector3 MoveDirection
    {
        get;
        set => field = MathUtil.IsFinite(value) ? MathUtil.ClampLength(value, 1) : Vector3.Zero;
    }

    /// <summary>Whether the jump button is held. Each press jumps once, however short it is.</summary>
    public bool Jump
    {
        get;
        set
        {
            if (value && !field)
                sincePress = 0;

            field = value;
        }
    }

    /// <summary>Null once it has been taken away, as from a character that somebody else steers.</summary>
    public CharacterMovement? Movement => field = field.OrNull() ?? Owner.GetComponent<CharacterMovement>();

    public bool IsGrounded => Movement is { IsGrounded: true };

    /// <summary>The velocity that the character is heading for.</summary>
    protected virtual Vector3 WantedVelocity => MoveDirection * Speed;

    public virtual void Update() => Animate();

    public virtual void PhysicsUpdate()
    {
        Move();
        RotateTowardsMoveDirection(onlyYaw: true);
    }

    /// <summary>Hands the state of the movement to the animator, once a frame.</summary>
    protected virtual void Animate()
    {
    }

    /// <summary>Speeds up, brakes and jumps for one physics step.</summary>
    protected void Move()
    {
        if (Movement is { Enabled: true } movement)
        {
            var velocity = movement.Velocity;
            var wanted = WantedVelocity;
            var rate = wanted == Vector3.Zero ? Deceleration : Acceleration;
            wanted.Y = AllowsVerticalMovement ? wanted.Y : velocity.Y;
            velocity += MathUtil.ClampLength(wanted - velocity, rate * Time.Delta);

            sinceGrounded = movement.IsGrounded ? 0 : sinceGrounded + Time.Delta;
            if (sincePress <= JumpTolerance && sinceGrounded <= JumpTolerance)
            {
                velocity.Y = MathF.Sqrt(2 * movement.Gravity * BaseJumpHeight);
                sincePress = sinceGrounded = float.PositiveInfinity;
            }

            movement.Velocity = velocity;
        }

        sincePress += Time.Delta;
    }

    protected void RotateTowardsMoveDirection(bool onlyYaw)
    {
        var direction = MathUtil.Normalize(onlyYaw ? MoveDirection with { Y = 0 } : MoveDirection);
        if (direction == Vector3.Zero || Movement is not { Enabled: true })
            return;

        var goal = MathUtil.LookRotation(direction, Vector3.UnitY);
        var degrees = MathUtil.Angle(Transform.Rotation, goal);
        var turn = AngularSpeed * Time.Delta;
        Transform.Rotation = degrees <= turn ? goal : Quaternion.Slerp(Transform.Rotation, goal, turn / degrees);
    }
}
