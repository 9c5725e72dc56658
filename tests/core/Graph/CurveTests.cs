/*
 * Checks how profiles (Curve2) and centre lines (Curve3) are sampled: where they end, which
 * samples are dropped and how repeated points behave.
 */
using KelvoCore.Plugin;

namespace KelvoCore.Tests.Graphs;

public sealed class CurveTests
{
    /// <summary>
    /// The last of 100 samples lies at 99/100 of the segment, 1 - 0.99 * 0.5 = 0.505, and x = 1 is
    /// held to it.
    /// </summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(0.5f, 0.75f)]
    [InlineData(1, 0.505f)]
    public void A_profile_ends_one_sample_before_its_last_point(float x, float y) =>
        Assert.Equal(y, new Curve2([new(0, 1), new(1, 0.5f)], 100, 0.01f).InterpolateX(x).Y, 1e-4f);

    /// <summary>
    /// Samples lie about 0.00707 apart, so a distance of 0.01 keeps every second one, 50 in each of
    /// two segments; 10 keeps just the two segment starts.
    /// </summary>
    [Theory]
    [InlineData(0.01f, 100)]
    [InlineData(0.001f, 200)]
    [InlineData(10, 2)]
    public void A_profile_drops_close_samples_but_never_the_first_of_a_segment(float minDistance, int samples) =>
        Assert.Equal(samples, new Curve2([new(0, 0), new(0.5f, 0.5f), new(1, 1)], 100, minDistance).Count);

    /// <summary>
    /// With 1000 segments the cap must hold for the sum, not for each segment.
    /// </summary>
    [Theory, InlineData(2), InlineData(1001)]
    public void A_profile_of_any_points_and_divisions_has_a_bounded_number_of_samples(int points) => Assert.Equal(
        10_000, new Curve2([.. Enumerable.Range(0, points).Select(i => new Vector2(i, 1))], int.MaxValue, 0).Count);

    [Fact]
    public void A_centre_line_runs_from_its_first_point_to_exactly_its_last()
    {
        var line = new Curve3([Vector3.Zero, Vector3.UnitY], [Vector3.UnitX, Vector3.UnitZ], -Vector3.UnitY, 100, 0.005f);

        // Here both ends are among the 100 samples, so the tip is reached.
        Assert.Equal(100, line.Count);
        AssertNear(Vector3.Zero, line.InterpolateWithMeta(0, out var atRoot));
        AssertNear(Vector3.UnitY, line.InterpolateWithMeta(1, out var atTip));
        Assert.Equal((Vector3.UnitX, Vector3.UnitZ), (atRoot, atTip));
    }

    [Fact]
    public void Equal_control_points_give_that_point()
    {
        var profile = new Curve2([new(0, 1), new(0, 1), new(1, 1)], 100, 0.01f);
        var line = new Curve3([Vector3.One, Vector3.One], [Vector3.UnitX, Vector3.UnitX], Vector3.One, 100, 0.005f);

        Assert.Equal(new Vector2(0, 1), profile.InterpolateX(0));
        Assert.Equal(1, profile.InterpolateX(0.5f).Y, 1e-4f);
        Assert.Equal(Vector3.One, line.InterpolateWithMeta(0.5f, out _));
    }
}
