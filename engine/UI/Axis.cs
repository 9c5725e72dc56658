namespace Kelvo.Engine.UI;

/// <summary>One of the two directions of the interface.</summary>
public enum Axis
{
    X,
    Y,
}

/// <summary>Where content lies in a box that is larger than it; numbered row by row.</summary>
public enum Alignment
{
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight,
}

/// <summary>Lets one piece of code serve both axes.</summary>
public static class AxisExtensions
{
    public static float Along(this Vector2 vector, Axis axis) => axis == Axis.X ? vector.X : vector.Y;

    public static Vector2 With(this Vector2 vector, Axis axis, float value) =>
        axis == Axis.X ? new(value, vector.Y) : new(vector.X, value);

    public static Axis Other(this Axis axis) => axis == Axis.X ? Axis.Y : Axis.X;

    /// <summary>The share of the spare room that lies to the left of the content, or above it.</summary>
    public static float Share(this Alignment alignment, Axis axis) =>
        (axis == Axis.X ? (int)alignment % 3 : (int)alignment / 3) * 0.5f;
}
