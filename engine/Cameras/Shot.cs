namespace Kelvo.Engine.Cameras;

/// <summary>All that a virtual camera gives the real one.</summary>
internal readonly record struct Shot(Vector3 Position, Quaternion Rotation, float FieldOfView, float Near, float Far)
{
    /// <summary>The shot a share of the way to another. Between two upright shots the horizon stays level.</summary>
    public Shot Towards(Shot other, float share)
    {
        if (share >= 1)
            return other;

        var angles = MathUtil.ToEuler(Rotation);
        var turn = MathUtil.ToEuler(other.Rotation) - angles;
        turn -= Vector3.Round(turn / 360) * 360;
        return new Shot(
            Vector3.Lerp(Position, other.Position, share),
            MathUtil.Euler(angles + turn * share),
            float.Lerp(FieldOfView, other.FieldOfView, share),
            float.Lerp(Near, other.Near, share),
            float.Lerp(Far, other.Far, share));
    }
}
