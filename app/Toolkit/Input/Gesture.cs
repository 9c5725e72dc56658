/*
 * Reduces a list of fingers to one mean point, movement or number. The public Get forms choose
 * what to read from a finger and go through MeanPoint or MeanNumber to Mean, the one loop over the
 * list, or call Mean directly. Each TryGet form first calls its Get twin and then lets Try decide
 * whether the caller's value is overwritten. Both Mean and Try accept a null list and null
 * entries, so callers need not filter them.
 */
using Kelvo.Engine.Drawing;
using FingerList = System.Collections.Generic.IReadOnlyList<Kelvo.Engine.UI.Finger?>;

namespace Kelvo.Touch;

/// <summary>
/// What several fingers do together, as the mean over them. Without a list, all fingers on the screen count. Without a finger,
/// a <c>Get</c> form gives zero and a <c>TryGet</c> form leaves its value alone. Scaled values do not depend on the density.
/// </summary>
public static partial class Gesture
{
    public static Vector2 GetScreenCenter() => GetScreenCenter(Fingers.All);
    public static Vector2 GetScreenCenter(FingerList? fingers) => MeanPoint(fingers, finger => finger.Position);
    public static bool TryGetScreenCenter(FingerList? fingers, ref Vector2 center) =>
        Try(fingers, GetScreenCenter(fingers), ref center);

    public static Vector2 GetLastScreenCenter() => GetLastScreenCenter(Fingers.All);
    public static Vector2 GetLastScreenCenter(FingerList? fingers) => MeanPoint(fingers, finger => finger.LastPosition);
    public static bool TryGetLastScreenCenter(FingerList? fingers, ref Vector2 center) =>
        Try(fingers, GetLastScreenCenter(fingers), ref center);

    /// <summary>
    /// Averages where the fingers now in the list began, so the result jumps when a finger joins or
    /// leaves, even if no finger moves.
    /// </summary>
    public static Vector2 GetStartScreenCenter() => GetStartScreenCenter(Fingers.All);
    public static Vector2 GetStartScreenCenter(FingerList? fingers) => MeanPoint(fingers, finger => finger.StartPosition);
    public static bool TryGetStartScreenCenter(FingerList? fingers, ref Vector2 center) =>
        Try(fingers, GetStartScreenCenter(fingers), ref center);

    public static Vector2 GetScreenDelta() => GetScreenDelta(Fingers.All);
    public static Vector2 GetScreenDelta(FingerList? fingers) => MeanPoint(fingers, finger => finger.Delta);
    public static bool TryGetScreenDelta(FingerList? fingers, ref Vector2 delta) =>
        Try(fingers, GetScreenDelta(fingers), ref delta);

    public static Vector2 GetScaledDelta() => GetScaledDelta(Fingers.All);
    /// <summary>
    /// The factor is applied once, to the finished mean, which equals scaling each finger's delta
    /// before averaging.
    /// </summary>
    public static Vector2 GetScaledDelta(FingerList? fingers) => GetScreenDelta(fingers) * Fingers.ScalingFactor;
    public static bool TryGetScaledDelta(FingerList? fingers, ref Vector2 delta) =>
        Try(fingers, GetScaledDelta(fingers), ref delta);

    public static Vector3 GetWorldDelta(float distance, Camera camera) => GetWorldDelta(Fingers.All, distance, camera);
    /// <summary>
    /// Each finger's movement is turned into world space by itself and the results are averaged;
    /// the screen centre plays no part.
    /// </summary>
    public static Vector3 GetWorldDelta(FingerList? fingers, float distance, Camera camera) =>
        Mean(fingers, (distance, camera), static (finger, plane) => finger.WorldDelta(plane.distance, plane.camera));
    public static bool TryGetWorldDelta(FingerList? fingers, float distance, Camera camera, ref Vector3 delta) =>
        Try(fingers, GetWorldDelta(fingers, distance, camera), ref delta);

    /// <summary>
    /// Widens each point to a Vector3 and narrows the mean again, so that points share the loop in
    /// Mean with world deltas and plain numbers.
    /// </summary>
    private static Vector2 MeanPoint(FingerList? fingers, Func<Finger, Vector2> point) =>
        Mean(fingers, point, static (finger, point) => point(finger).AsVector3()).AsVector2();

    /// <summary>
    /// The number is copied into all three components, and X is read back from the mean.
    /// </summary>
    private static float MeanNumber<T>(FingerList? fingers, T argument, Func<Finger, T, float> number) =>
        Mean(fingers, (argument, number), static (finger, given) => new Vector3(given.number(finger, given.argument))).X;

    /// <summary>
    /// Null entries add neither to the sum nor to the count: values 2, null and 4 give 6 / 2 = 3.
    /// The argument is handed on to each call of value, so callers can pass static lambdas.
    /// </summary>
    private static Vector3 Mean<T>(FingerList? fingers, T argument, Func<Finger, T, Vector3> value)
    {
        var sum = Vector3.Zero;
        var count = 0;
        for (var i = (fingers?.Count ?? 0) - 1; i >= 0; i--)
        {
            if (fingers![i] is { } finger)
            {
                sum = sum + value(finger, argument);
                count = count + 1;
            }
        }

        // With no finger counted, the divisor becomes 1 and the result zero; dividing by 0 would
        // give NaN.
        return sum / Math.Max(count, 1);
    }

    /// <summary>
    /// The value has already been computed when this runs, so a Get form must cope with an empty
    /// list by itself.
    /// </summary>
    private static bool Try<T>(FingerList? fingers, T value, ref T result)
    {
        // A null list makes the left side null, which also differs from true, so it is refused
        // like a list without fingers.
        if (fingers?.Any(finger => finger is not null) != true)
            return false;

        result = value;
        return true;
    }
}
