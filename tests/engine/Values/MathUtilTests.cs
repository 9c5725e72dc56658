/*
 * Pins down the conventions of MathUtil's rotations, in degrees and with +Z ahead.
 */
namespace Kelvo.Engine.Tests.Values;

public sealed class MathUtilTests
{
    /// <summary>
    /// Positive x looks down, positive y turns towards +X, and angles read back from 0 up, so 330
    /// does not return as -30. At x = 90, y and z turn about the same axis; the turn is then read
    /// as y.
    /// </summary>
    [Theory]
    [InlineData(0, 90, 0, 1, 0, 0)]
    [InlineData(30, 0, 0, 0, -0.5f, 0.8660254f)]
    [InlineData(330, 90, 45, 0.8660254f, 0.5f, 0)]
    [InlineData(90, 200, 0, 0, -1, 0)]
    public void Euler_angles_turn_the_view_and_read_back(float x, float y, float z, float aheadX, float aheadY, float aheadZ)
    {
        var rotation = MathUtil.Euler(x, y, z);
        var (ahead, up) = (Vector3.Transform(Vector3.UnitZ, rotation), Vector3.Transform(Vector3.UnitY, rotation));

        AssertNear(new Vector3(aheadX, aheadY, aheadZ), ahead);
        AssertNear(new Vector3(x, y, z), MathUtil.ToEuler(rotation), 0.01f);
        Assert.InRange(MathUtil.Angle(rotation, MathUtil.LookRotation(ahead, up)), 0, 0.01f);
    }

    /// <summary>
    /// Direction and up are parallel here, so their cross product is zero and gives no sideways
    /// axis.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 0)]
    [InlineData(0, -1, 0)]
    [InlineData(0, 0, -1)]
    public void Looking_along_the_up_vector_still_looks_there(float x, float y, float z)
    {
        var direction = new Vector3(x, y, z);
        var ahead = Vector3.Transform(Vector3.UnitZ, MathUtil.LookRotation(direction, direction));

        AssertNear(direction, ahead);
    }
}
