using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo;

/// <summary>
/// Keeps its object on an orbit around a point, and glides from one orbit to another. Angles are degrees: at azimuth 0 the
/// camera stands on the point's +Z side, a negative altitude raises it, and a positive tilt turns its view down.
/// </summary>
public sealed class PreviewCameraController : Component, IUpdate
{
    private Orbit current = Orbit.Initial, start = Orbit.Initial, goal = Orbit.Initial;
    private float duration = 1, elapsed = 1;

    /// <summary>The limits bind only the small changes; those of the distance count it with its scale.</summary>
    [Setting] public float DistanceMin { get; set; } = 1;
    [Setting] public float DistanceMax { get; set; } = 10;
    [Setting] public float AltitudeMin { get; set; } = -80;
    [Setting] public float AltitudeMax { get; set; } = 80;

    public Camera? Camera => Owner.GetComponent<Camera>();

    public bool IsAnimating { get; private set; }

    /// <summary>Whether small changes have taken it away from where it was last sent.</summary>
    public bool HasStrayed => !IsAnimating && current != goal;

    public float CurrentTilt => current.Tilt;
    public Vector3 CurrentLookAt => current.LookAt;
    public float CurrentDistance => current.Distance;
    public float CurrentDistanceScale => current.DistanceScale;
    public Quaternion CurrentDirection => current.Direction;

    /// <summary>After an animation it lies within 0 to 360, like the azimuth: -10 reads as 350.</summary>
    public float CurrentAltitude { get; private set; }
    public float CurrentAzimuth { get; private set; }

    public float TiltGoal => goal.Tilt;
    public Vector3 LookAtGoal => goal.LookAt;
    public float DistanceGoal => goal.Distance;
    public float DistanceScaleGoal => goal.DistanceScale;
    public Quaternion DirectionGoal => goal.Direction;

    public static Quaternion AngleToQuaternion(float altitude, float azimuth) => MathUtil.Euler(altitude, azimuth, 0);

    public void MoveWithAnimationTo(
        Vector3 lookAt, float distance, float distanceScale, float altitude, float azimuth, float tilt, float duration)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(duration, float.Epsilon);
        start = current with { Direction = AngleToQuaternion(CurrentAltitude, CurrentAzimuth) };
        goal = new Orbit(lookAt, distance, distanceScale, AngleToQuaternion(altitude, azimuth), tilt);
        this.duration = duration;
        elapsed = 0;
        IsAnimating = true;
    }

    public void MoveImmediatelyTo(Vector3 lookAt, float distance, float distanceScale, float altitude, float azimuth, float tilt)
    {
        current = start = goal = new Orbit(lookAt, distance, distanceScale, AngleToQuaternion(altitude, azimuth), tilt);
        CurrentAltitude = altitude;
        CurrentAzimuth = azimuth;
        IsAnimating = false;

        // Not with the next update: the character that it is to frame is drawn in this frame.
        current.Place(Transform);
    }

    /// <param name="delta">In shares of the camera's distance.</param>
    /// <param name="force">Whether to cut a running animation off; without it, the change is dropped while one runs.</param>
    public void AddToLookAtScaled(Vector3 delta, bool force)
    {
        if (TakeOver(force) && current.HasReach)
            current = current with { LookAt = current.LookAt + delta * current.Reach };
    }

    public void AddToAltitude(float delta, bool force)
    {
        if (TakeOver(force))
            Turn(Math.Clamp(MathF.IEEERemainder(CurrentAltitude, 360) + delta, AltitudeMin, AltitudeMax), CurrentAzimuth);
    }

    public void AddToAzimuth(float delta, bool force)
    {
        if (TakeOver(force))
            Turn(CurrentAltitude, (CurrentAzimuth + delta) % 360);
    }

    public void MultiplyToDistance(float ratio, bool force)
    {
        if (TakeOver(force) && current.HasReach)
            current = current with
            {
                Distance = Math.Clamp(current.Reach * ratio, DistanceMin, DistanceMax) / current.DistanceScale,
            };
    }

    public void AddTilt(float delta, bool force)
    {
        if (TakeOver(force))
            current = current with { Tilt = current.Tilt + delta };
    }

    void IUpdate.Update()
    {
        if (IsAnimating)
            Animate();

        current.Place(Transform);
    }

    private void Animate()
    {
        elapsed += Time.Delta;
        current = Orbit.Between(start, goal, MathUtil.SmoothStep(elapsed / duration));
        var angles = MathUtil.ToEuler(current.Direction);
        CurrentAltitude = angles.X;
        CurrentAzimuth = angles.Y;
        IsAnimating = elapsed <= duration;
    }

    private bool TakeOver(bool force)
    {
        IsAnimating &= !force;
        return !IsAnimating;
    }

    private void Turn(float altitude, float azimuth)
    {
        CurrentAltitude = altitude;
        CurrentAzimuth = azimuth;
        current = current with { Direction = AngleToQuaternion(altitude, azimuth) };
    }
}
