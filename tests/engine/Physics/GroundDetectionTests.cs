/*
 * Checks what ground detection reports for a character put at exact spots over blocks, slopes and
 * triggers, without stepping the physics. Detect makes a walker, runs the full ground query and
 * returns its result, while Probe opens a single inner ray to the tests. The expected numbers
 * follow from a capsule of radius 0.2.
 */
using Kelvo.Engine.Physics;
using static Kelvo.Testing.Solids;

namespace Kelvo.Engine.Tests.Physics;

public sealed class GroundDetectionTests : PhysicsTest
{
    /// <summary>
    /// Makes the capsule just touch the block's edge at (0.05, 0.12): its lower sphere is centred
    /// at y = 0.31365, and √(0.05² + 0.19365²) = 0.2. The contact normal is that offset divided by
    /// 0.2, which gives (-0.25, 0.9682).
    /// </summary>
    private static readonly Vector3 OnEdge = new(0, 0.11365f, 0);

    [Fact]
    public void Resting_on_the_edge_of_a_block_is_being_on_a_step()
    {
        Floor();
        Box(new(0.05f, 0, -1), new(1, 0.12f, 1));
        var ground = Detect(OnEdge);

        AssertNear(new Vector3(0.05f, 0.12f, 0), ground.Point, 1e-3f);
        AssertNear(new Vector3(-0.25f, 0.9682f, 0), ground.Normal, 1e-3f);
        AssertNear(Vector3.UnitY, ground.SurfaceNormal);
        Assert.True(ground is { IsValidGround: true, IsOnStep: true, IsOnLedgeSolidSide: false, Distance: < 1e-3f });
        Assert.Equal(0.12f, ground.StepHeight, 1e-3f);
    }

    [Theory]
    [InlineData(0.1f, true)]
    [InlineData(0.04f, false)]
    public void Without_a_floor_below_it_is_a_ledge_that_holds_within_the_offset(float ledgeOffset, bool holds)
    {
        Box(new(0.05f, 0, -1), new(1, 0.12f, 1));
        var ground = Detect(OnEdge, ledgeOffset);

        Assert.Equal(0.05f, ground.LedgeDistance, 1e-3f);
        Assert.Equal((holds, !holds, holds), (ground.IsOnLedgeSolidSide, ground.IsOnLedgeEmptySide, ground.IsValidGround));
    }

    [Fact]
    public void The_bottom_ray_finds_where_the_capsule_would_touch_a_slope()
    {
        Floor().Transform.EulerAngles = new Vector3(0, 0, -30);
        var probe = Walker(Vector3.UnitY * 0.2f).Owner.AddComponent<Probe>();

        var hit = probe.Bottom();
        AssertNear(new Vector3(0.5f, 0.866f, 0), hit.Normal, 1e-3f);
        // Adding the distance back gives the start of the ray, the point of the lower sphere that
        // faces the slope: x = -0.2 · 0.5 = -0.1, and 0.2 · (1 - 0.866) = 0.02679 above the feet.
        AssertNear(new Vector3(-0.1f, 0.2f + 0.02679f, 0), hit.Point + Vector3.UnitY * hit.Distance, 1e-4f);
    }

    [Fact]
    public void Ground_is_found_through_the_character_itself_and_through_triggers()
    {
        var floor = Floor();
        Box(new(-1, 0, -1), new(1, 1, 1), isTrigger: true);
        var detection = Walker(Vector3.UnitY * 2).Movement!.Detection;

        Assert.True(detection.FindGround(-Vector3.UnitY, out var hit, 5) && hit.Collider == floor);
        // A reach of 2 does not get to the floor, so a hit on the trigger or on the character
        // itself would show up here as true.
        Assert.False(detection.FindGround(-Vector3.UnitY, out _, 2));
    }

    private static GroundHit Detect(Vector3 position, float ledgeOffset = 0.1f)
    {
        var detection = Walker(position).Movement!.Detection;
        detection.LedgeOffset = ledgeOffset;
        var ground = new GroundHit();
        Assert.True(detection.ComputeGroundHit(position, Quaternion.Identity, ref ground, 0.3f));
        return ground;
    }

    private sealed class Probe : GroundDetection
    {
        public RaycastHit Bottom() => BottomRaycast(Transform.Position, Transform.Rotation, out var hit, 1) ? hit : default;
    }
}
