using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Physics;

/// <summary>
/// Makes the colliders of its object, and of those below, set off triggers. Unless it is kinematic it also moves by its
/// velocity, sliding along what its first solid <see cref="RoundCollider"/> meets; it never tumbles, and pushes nothing.
/// </summary>
public sealed class RigidBody : Component
{
    public const float Gravity = 9.81f;

    private Pose previous;
    private Pose simulated;
    private Pose? shown;

    /// <summary>A kinematic body moves only as its transform is moved.</summary>
    [Setting]
    public bool IsKinematic { get; set; }

    [Setting]
    public bool UsesGravity { get; set; } = true;

    /// <summary>
    /// Whether, outside the physics steps, the transform lies between the poses of the last two, so that the body moves evenly
    /// at any frame rate. Writing the transform then puts the body there at once.
    /// </summary>
    [Setting]
    public bool Interpolates { get; set; } = true;

    /// <summary>Metres a second; a value that is not finite is refused with an error in the log.</summary>
    public Vector3 Velocity
    {
        get;
        set
        {
            if (MathUtil.IsFinite(value))
                field = value;
            else
                Log.Error($"The velocity given to {Owner} is not a finite number; it keeps the one it had.");
        }
    }

    /// <summary>Its running colliders, as of the last step.</summary>
    internal List<Collider> Colliders { get; } = [];

    /// <summary>What moves the body in place of the plain slide.</summary>
    internal CharacterMovement? Walker { get; set; }

    private Pose CurrentPose => new(Transform.LocalPosition, Transform.LocalRotation);

    /// <summary>Turns the body within a physics step.</summary>
    public void MoveRotation(Quaternion rotation) => Transform.Rotation = rotation;

    protected override void OnEnabled()
    {
        shown = null;
        previous = CurrentPose;
        Simulation.Add(this);
    }

    protected override void OnDisabled() => Simulation.Remove(this);

    protected internal override void OnParentChanged()
    {
        shown = null;
        previous = CurrentPose;
    }

    /// <summary>Takes the transform back to the simulated pose, except for what somebody else has written.</summary>
    internal void Resume()
    {
        var now = CurrentPose;
        if (now.Position == shown?.Position)
            Transform.LocalPosition = simulated.Position;
        else
            previous = previous with { Position = now.Position };

        if (now.Rotation == shown?.Rotation)
            Transform.LocalRotation = simulated.Rotation;
        else
            previous = previous with { Rotation = now.Rotation };

        shown = null;
    }

    internal void BeginStep() => previous = CurrentPose;

    internal void Move()
    {
        if (IsKinematic)
            return;

        if (UsesGravity)
            Velocity -= Vector3.UnitY * Gravity * Time.PhysicsStep;

        if (SolidShape() is not { } shape)
        {
            Transform.Position += Velocity * Time.PhysicsStep;
            return;
        }

        var mover = new Mover(shape, Transform);
        if (Walker is { } walker)
            walker.Move(ref mover);
        else
        {
            mover.Depenetrate();
            Velocity = mover.Slide(Velocity, Time.PhysicsStep);
        }

        Transform.Position = mover.Position;
    }

    /// <summary>Undoes this step's turn, for which there was no room, as when a flier leans over in a narrow place.</summary>
    internal void TurnBack(ref Mover mover)
    {
        if (Transform.LocalRotation == previous.Rotation || SolidShape() is not { } shape)
            return;

        Transform.LocalRotation = previous.Rotation;
        mover = new Mover(shape, Transform);
        mover.Depenetrate();
    }

    internal void Interpolate(float share)
    {
        simulated = CurrentPose;
        if (!Interpolates || simulated == previous)
            return;

        Transform.LocalPosition = Vector3.Lerp(previous.Position, simulated.Position, share);
        Transform.LocalRotation = Quaternion.Slerp(previous.Rotation, simulated.Rotation, share);
        shown = CurrentPose;
    }

    private RoundCollider? SolidShape()
    {
        foreach (var collider in Colliders)
        {
            if (collider is RoundCollider { IsTrigger: false, Solids.IsEmpty: false } round)
                return round;
        }

        return null;
    }

    private readonly record struct Pose(Vector3 Position, Quaternion Rotation);
}
