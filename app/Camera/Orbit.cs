using Kelvo.Engine.Scenes;

namespace Kelvo;

/// <summary>
/// Where a camera stands that looks back at a point: along the direction's +Z, at the distance times its scale.
/// </summary>
internal readonly record struct Orbit(Vector3 LookAt, float Distance, float DistanceScale, Quaternion Direction, float Tilt)
{
    public static Orbit Initial => new(Vector3.Zero, Distance: 4, DistanceScale: 1, Quaternion.Identity, Tilt: 0);

    public float Reach => Distance * DistanceScale;

    /// <summary>False until a layout has given the distance its scale.</summary>
    public bool HasReach => float.IsFinite(Reach);

    /// <summary>
    /// The reach changes evenly. There is no way to or from an orbit without one, so that leads to the goal at once.
    /// </summary>
    public static Orbit Between(Orbit start, Orbit goal, float weight)
    {
        if (weight >= 1 || !start.HasReach || !goal.HasReach)
            return goal;

        var scale = MathUtil.Lerp(start.DistanceScale, goal.DistanceScale, weight);
        return new Orbit(
            Vector3.Lerp(start.LookAt, goal.LookAt, weight),
            MathUtil.Lerp(start.Reach, goal.Reach, weight) / scale,
            scale,
            Quaternion.Slerp(start.Direction, goal.Direction, weight),
            MathUtil.Lerp(start.Tilt, goal.Tilt, weight));
    }

    /// <summary>Leaves the camera where it is while the orbit is not finite.</summary>
    public void Place(SceneTransform camera)
    {
        var outward = Vector3.Transform(Vector3.UnitZ, Direction);
        var position = LookAt + outward * Reach;
        if (!MathUtil.IsFinite(position))
            return;

        var up = Vector3.Cross(Vector3.Cross(outward, Vector3.UnitY), outward);
        camera.Position = position;
        camera.Rotation = MathUtil.LookRotation(LookAt - position, up) * MathUtil.AngleAxis(Tilt, Vector3.UnitX);
        camera.LocalScale = Vector3.One;
    }
}
