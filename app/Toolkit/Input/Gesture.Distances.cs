/*
 * Measures how far fingers lie from a centre at three moments: now, last and at the start. For
 * each moment the shorter overloads fill in Fingers.All and then a centre taken from the same
 * fingers at the same moment. The overload with a centre does the work, and the scaled one
 * multiplies its result by Fingers.ScalingFactor. The Try forms hand that result to Try together
 * with the caller's variable.
 */
using FingerList = System.Collections.Generic.IReadOnlyList<Kelvo.Engine.UI.Finger?>;

namespace Kelvo.Touch;

// How far the fingers are from a centre; without one, from their own.
public static partial class Gesture
{
    public static float GetScreenDistance() => GetScreenDistance(Fingers.All);
    public static float GetScreenDistance(FingerList? fingers) => GetScreenDistance(fingers, GetScreenCenter(fingers));
    /// <summary>
    /// The centre is passed as an argument because a static lambda can capture nothing.
    /// </summary>
    public static float GetScreenDistance(FingerList? fingers, Vector2 center) =>
        MeanNumber(fingers, center, static (finger, center) => finger.DistanceFrom(center));
    /// <summary>
    /// The distance is worked out before Try is called, whatever Try then answers.
    /// </summary>
    public static bool TryGetScreenDistance(FingerList? fingers, Vector2 center, ref float distance) =>
        Try(fingers, GetScreenDistance(fingers, center), ref distance);

    public static float GetScaledDistance() => GetScaledDistance(Fingers.All);
    public static float GetScaledDistance(FingerList? fingers) => GetScaledDistance(fingers, GetScreenCenter(fingers));
    /// <summary>
    /// The centre must be in screen units, since only the result is scaled: a distance of 200 at a
    /// factor of 0.5 gives 100.
    /// </summary>
    public static float GetScaledDistance(FingerList? fingers, Vector2 center) =>
        GetScreenDistance(fingers, center) * Fingers.ScalingFactor;
    public static bool TryGetScaledDistance(FingerList? fingers, Vector2 center, ref float distance) =>
        Try(fingers, GetScaledDistance(fingers, center), ref distance);

    public static float GetLastScreenDistance() => GetLastScreenDistance(Fingers.All);
    /// <summary>
    /// The last centre goes with the last positions; the present one would mix the fingers' common
    /// movement into the distance.
    /// </summary>
    public static float GetLastScreenDistance(FingerList? fingers) =>
        GetLastScreenDistance(fingers, GetLastScreenCenter(fingers));
    public static float GetLastScreenDistance(FingerList? fingers, Vector2 center) =>
        MeanNumber(fingers, center, static (finger, center) => finger.LastDistanceFrom(center));
    public static bool TryGetLastScreenDistance(FingerList? fingers, Vector2 center, ref float distance) =>
        Try(fingers, GetLastScreenDistance(fingers, center), ref distance);

    public static float GetLastScaledDistance() => GetLastScaledDistance(Fingers.All);
    /// <summary>
    /// Takes the screen centre, not a scaled one, because scaling comes after measuring.
    /// </summary>
    public static float GetLastScaledDistance(FingerList? fingers) =>
        GetLastScaledDistance(fingers, GetLastScreenCenter(fingers));
    public static float GetLastScaledDistance(FingerList? fingers, Vector2 center) =>
        GetLastScreenDistance(fingers, center) * Fingers.ScalingFactor;
    public static bool TryGetLastScaledDistance(FingerList? fingers, Vector2 center, ref float distance) =>
        Try(fingers, GetLastScaledDistance(fingers, center), ref distance);

    public static float GetStartScreenDistance() => GetStartScreenDistance(Fingers.All);
    public static float GetStartScreenDistance(FingerList? fingers) =>
        GetStartScreenDistance(fingers, GetStartScreenCenter(fingers));
    /// <summary>
    /// A centre given here is used as it is, so it should belong to the start of the touch if only
    /// the spread is wanted.
    /// </summary>
    public static float GetStartScreenDistance(FingerList? fingers, Vector2 center) =>
        MeanNumber(fingers, center, static (finger, center) => finger.StartDistanceFrom(center));
    public static bool TryGetStartScreenDistance(FingerList? fingers, Vector2 center, ref float distance) =>
        Try(fingers, GetStartScreenDistance(fingers, center), ref distance);

    public static float GetStartScaledDistance() => GetStartScaledDistance(Fingers.All);
    public static float GetStartScaledDistance(FingerList? fingers) =>
        GetStartScaledDistance(fingers, GetStartScreenCenter(fingers));
    /// <summary>
    /// The factor is the one in force at the call, not one kept from the start.
    /// </summary>
    public static float GetStartScaledDistance(FingerList? fingers, Vector2 center) =>
        GetStartScreenDistance(fingers, center) * Fingers.ScalingFactor;
    public static bool TryGetStartScaledDistance(FingerList? fingers, Vector2 center, ref float distance) =>
        Try(fingers, GetStartScaledDistance(fingers, center), ref distance);
}
