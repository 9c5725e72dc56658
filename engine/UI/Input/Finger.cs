using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;

namespace Kelvo.Engine.UI;

/// <summary>
/// One touch from down to up, real or played by the mouse. Positions are screen pixels from the lower left corner.
/// </summary>
public sealed class Finger(Vector2 start)
{
    private const double TapSeconds = 0.2;

    /// <summary>How far a tap may stray, in pixels of the reference density.</summary>
    private const float TapReach = 20;

    private readonly double downAt = Time.RealNow;

    public Vector2 StartPosition { get; } = start;

    /// <summary>Where it was a frame ago.</summary>
    public Vector2 LastPosition { get; internal set; } = start;

    public Vector2 Position { get; internal set; } = start;

    public Vector2 Delta => Position - LastPosition;

    /// <summary>False once it has strayed, or has been part of a gesture of the mouse.</summary>
    internal bool MayTap { get; set; } = true;

    /// <summary>A release is heard of up to a frame late, and must not count as slow for that.</summary>
    internal bool IsTap => MayTap && Time.RealNow - Time.RealDelta - downAt <= TapSeconds;

    public float DistanceFrom(Vector2 point) => Vector2.Distance(Position, point);

    public float LastDistanceFrom(Vector2 point) => Vector2.Distance(LastPosition, point);

    public float StartDistanceFrom(Vector2 point) => Vector2.Distance(StartPosition, point);

    /// <summary>
    /// How far it has turned against the clock in this frame about a centre that may move too; radians within ±π.
    /// </summary>
    public float TurnAbout(Vector2 center, Vector2 lastCenter)
    {
        var (from, to) = (LastPosition - lastCenter, Position - center);
        return MathF.Atan2(Vector2.Cross(from, to), Vector2.Dot(from, to));
    }

    /// <summary>This frame's movement in the world, in the plane at a distance in front of a camera.</summary>
    public Vector3 WorldDelta(float distance, Camera camera)
    {
        return InPlane(Position) - InPlane(LastPosition);

        Vector3 InPlane(Vector2 point)
        {
            var (origin, direction) = camera.ScreenToRay(point);
            var ahead = camera.Transform.Forward;
            var remaining = distance - Vector3.Dot(origin - camera.Transform.Position, ahead);
            return origin + direction * remaining / Vector3.Dot(direction, ahead);
        }
    }

    internal void MoveTo(Vector2 position)
    {
        Position = position;
        MayTap &= DistanceFrom(StartPosition) * Fingers.ScalingFactor <= TapReach;
    }
}
