/*
 * Checks that two vectors or quaternions lie less than a limit apart; a NaN on either side fails
 * too.
 */
namespace Kelvo.Testing;

/// <summary>Compares geometry within rounding; every test project has it in scope.</summary>
internal static class Nearness
{
    private const float Rounding = 1e-5f;

    public static void AssertNear(Vector3 expected, Vector3 actual, float within = Rounding) =>
        Assert.True(Vector3.Distance(expected, actual) < within, $"Expected {expected}, but got {actual}.");

    public static void AssertNear(Vector4 expected, Vector4 actual, float within = Rounding) =>
        Assert.True(Vector4.Distance(expected, actual) < within, $"Expected {expected}, but got {actual}.");

    /// <summary>
    /// Compared as four numbers: q and -q turn alike but count as different, so signs must match.
    /// </summary>
    public static void AssertNear(Quaternion expected, Quaternion actual, float within = Rounding) =>
        AssertNear(expected.AsVector4(), actual.AsVector4(), within);
}
