/*
 * Measures how far a set of fingers has pinched or twisted between two frames. Short overloads
 * fill in all fingers and the fingers' own mean centres for this frame and the last, then pass
 * control to the form that takes both centres, where the arithmetic is. The Try forms for scale
 * and twist compute through their Get twin and write only if the list holds a finger. The ratio
 * works the other way round: its Get form wraps the Try form.
 */
using FingerList = System.Collections.Generic.IReadOnlyList<Kelvo.Engine.UI.Finger?>;

namespace Kelvo.Touch;

// How the fingers have spread and turned since the last frame, about centres given for both frames or about their own.
public static partial class Gesture
{
    public static float GetPinchScale(float sensitivity) => GetPinchScale(Fingers.All, sensitivity);
    public static float GetPinchScale(FingerList? fingers, float sensitivity) =>
        GetPinchScale(fingers, GetScreenCenter(fingers), GetLastScreenCenter(fingers), sensitivity);
    /// <summary>
    /// Success depends on the fingers alone: with none in the list this returns false and leaves
    /// scale as it was, even while the wheel turns and GetPinchScale returns the wheel's axis.
    /// </summary>
    public static bool TryGetPinchScale(
        FingerList? fingers, Vector2 center, Vector2 lastCenter, ref float scale, float sensitivity) =>
        Try(fingers, GetPinchScale(fingers, center, lastCenter, sensitivity), ref scale);

    /// <summary>Negative for spreading fingers. While the wheel turns, it speaks instead.</summary>
    public static float GetPinchScale(FingerList? fingers, Vector2 center, Vector2 lastCenter, float sensitivity) =>
        Fingers.WheelAxis != 0
            ? Fingers.WheelAxis
            : (GetLastScreenDistance(fingers, lastCenter) - GetScreenDistance(fingers, center)) * sensitivity;

    public static float GetPinchRatio(float wheelSensitivity = 0) => GetPinchRatio(Fingers.All, wheelSensitivity);
    public static float GetPinchRatio(FingerList? fingers, float wheelSensitivity = 0) =>
        GetPinchRatio(fingers, GetScreenCenter(fingers), GetLastScreenCenter(fingers), wheelSensitivity);

    /// <summary>Below 1 for spreading fingers, and 1 where there is no pinch.</summary>
    public static float GetPinchRatio(FingerList? fingers, Vector2 center, Vector2 lastCenter, float wheelSensitivity = 0)
    {
        // Seeded with 1, not 0, because a ratio is a factor: when the call below finds no pinch
        // and returns false, multiplying by the result changes nothing.
        var ratio = 1f;
        TryGetPinchRatio(fingers, center, lastCenter, ref ratio, wheelSensitivity);
        return ratio;
    }

    /// <summary>The wheel counts only where the fingers have no distance from the centre.</summary>
    public static bool TryGetPinchRatio(
        FingerList? fingers, Vector2 center, Vector2 lastCenter, ref float ratio, float wheelSensitivity = 0)
    {
        // Distances of 100 in the last frame and 125 now give 100 / 125 = 0.8. At distance 0 the
        // division is skipped, and a wheel sensitivity of 0.1 gives 1.1 or 0.9 by the sign of the
        // notches, however many there are.
        var distance = GetScreenDistance(fingers, center);
        if (distance > 0)
            ratio = GetLastScreenDistance(fingers, lastCenter) / distance;
        else if (wheelSensitivity != 0 && Fingers.WheelNotches != 0)
            ratio = 1 + MathF.Sign(Fingers.WheelNotches) * wheelSensitivity;
        else
            return false;

        return true;
    }

    public static float GetTwistRadians() => GetTwistRadians(Fingers.All);
    public static float GetTwistRadians(FingerList? fingers) =>
        GetTwistRadians(fingers, GetScreenCenter(fingers), GetLastScreenCenter(fingers));
    /// <summary>
    /// Each finger's turn is measured first and the turns are then averaged, so two fingers turning
    /// by 0.2 and 0.4 give 0.3. The centres travel as an argument, which lets the lambda be static
    /// and capture nothing.
    /// </summary>
    public static float GetTwistRadians(FingerList? fingers, Vector2 center, Vector2 lastCenter) =>
        MeanNumber(fingers, (center, lastCenter), static (finger, about) => finger.TurnAbout(about.center, about.lastCenter));
    public static bool TryGetTwistRadians(FingerList? fingers, Vector2 center, Vector2 lastCenter, ref float radians) =>
        Try(fingers, GetTwistRadians(fingers, center, lastCenter), ref radians);

    public static float GetTwistDegrees() => GetTwistDegrees(Fingers.All);
    public static float GetTwistDegrees(FingerList? fingers) =>
        GetTwistDegrees(fingers, GetScreenCenter(fingers), GetLastScreenCenter(fingers));
    public static float GetTwistDegrees(FingerList? fingers, Vector2 center, Vector2 lastCenter) =>
        GetTwistRadians(fingers, center, lastCenter) * MathUtil.RadiansToDegrees;
    public static bool TryGetTwistDegrees(FingerList? fingers, Vector2 center, Vector2 lastCenter, ref float degrees) =>
        Try(fingers, GetTwistDegrees(fingers, center, lastCenter), ref degrees);
}
