/*
 * Checks the swinging of spring bones at several frame rates, against colliders, under a moving
 * centre, after a new setup and with bad input. Each test takes a hanging chain from Chain,
 * changes the spring's settings, steps the host and looks at where the tip comes to lie. Frame
 * counts are often multiplied by the rate, so that runs at different rates cover the same time.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Tests.Animation;

public sealed class SpringBoneTests : IDisposable
{
    private readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData(20, 0.5f, 0.4f)]
    [InlineData(120, 0.5f, 0.4f)]
    [InlineData(20, 4, 0.1f)]
    [InlineData(120, 4, 0.1f)]
    public void A_shaken_chain_swings_as_at_sixty_frames_a_second_and_comes_to_rest(int rate, float stiffness, float drag)
    {
        var (reference, other) = (Shake(60), Shake(rate));
        var widest = reference.Max(tip => MathF.Abs(tip.X));
        Assert.InRange(widest, 0.01f, 0.4f);
        // The limit scales with the swing itself, and the check on widest above ensures there was
        // one.
        Assert.All(reference.Zip(other), tips => Assert.InRange(Vector3.Distance(tips.First, tips.Second), 0, 0.3f * widest));
        AssertNear(new Vector3(0, -0.4f, 0), other[^1], 1e-3f);

        // The tip as the body sees it, twenty times a second: one second of swaying, then three of standing.
        List<Vector3> Shake(int framesPerSecond)
        {
            // A chain from an earlier call stays in the host and steps along, but its samples have
            // already been taken.
            var (spring, tip) = Chain();
            spring.Stiffness = stiffness;
            spring.Drag = drag;
            var seen = new List<Vector3>();
            for (var frame = 1; frame <= 4 * framesPerSecond; frame++)
            {
                var time = MathF.Min((float)frame / framesPerSecond, 1);
                // Sways out to 0.3 and back once. The cosine starts and ends without speed, so the
                // body comes to a stop smoothly at one second.
                spring.Transform.Position = Vector3.UnitX * 0.15f * (1 - MathF.Cos(time * MathF.Tau));
                host.Step(1, 1f / framesPerSecond);
                if (frame % (framesPerSecond / 20) == 0)
                    seen.Add(tip.Position - spring.Transform.Position);
            }

            return seen;
        }
    }

    [Theory]
    [InlineData(20)]
    [InlineData(120)]
    public void A_chain_lies_still_on_a_sphere_and_follows_when_that_shrinks(int rate)
    {
        var (spring, tip) = Chain();
        // Slightly off the chain's line, so the chain is pushed to one side. The body stands
        // unturned at the origin, which lets the offset serve as a world position below.
        var sphere = new SpringCollider { Offset = new Vector3(0.02f, -0.3f, 0), Radius = 0.1f };
        spring.ColliderGroups = [null, spring.Owner.AddComponent(new SpringColliderGroup { Colliders = [sphere] })];
        spring.GravityPower = 1;
        host.Step(3 * rate, 1f / rate);
        var resting = tip.Position;
        host.Step(1, 1f / rate);

        AssertNear(resting, tip.Position, 1e-4f);
        // The limit of 0.11 is above the sphere's radius because HitRadius adds to the distance.
        // Index 1 is the chain's root, as Chain puts a null first.
        Assert.All(spring.RootBones[1]!.SelfAndDescendants(), joint =>
            Assert.InRange(Vector3.Distance(joint.Transform.Position, sphere.Offset), 0.11f, 1));

        sphere.Radius = 0;
        // A joint with a radius of its own would still be held aside by the sphere's centre, only
        // 0.02 from the line.
        spring.HitRadius = 0;
        host.Step(3 * rate, 1f / rate);
        Assert.Equal(0, tip.Position.X, 1e-3f);
    }

    [Fact]
    public void Moving_the_centre_does_not_swing_the_chain()
    {
        var (spring, tip) = Chain();
        spring.Center = spring.Owner;
        // Lets the spring take up the new centre before the jump, which would otherwise count as
        // movement.
        host.Step();
        spring.Transform.Position = new Vector3(5, 0, 0);
        spring.Transform.Rotation = MathUtil.Euler(0, 0, 90);
        host.Step(1, 0.05f);
        AssertNear(new Vector3(0, -0.4f, 0), spring.Transform.InverseTransformPoint(tip.Position), 1e-3f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Setup_returns_to_the_old_rest_unless_it_is_forced_to_take_the_pose_for_the_new_one(bool force)
    {
        var (spring, tip) = Chain();
        spring.GravityPower = 1;
        spring.GravityDirection = Vector3.UnitX;
        host.Step(120);
        var blown = tip.Position.X;

        spring.Setup(force);
        // With the wind gone, only the rest pose decides where the tip settles: at 0, or where it
        // was blown if that pose was taken as the new rest.
        spring.GravityPower = 0;
        host.Step(60);
        Assert.InRange(blown, 0.2f, 0.4f);
        Assert.Equal(force ? blown : 0, tip.Position.X, 1e-3f);
    }

    [Fact]
    public void No_scale_a_lost_bone_or_a_setting_that_is_no_number_leaves_no_harm()
    {
        var (spring, tip) = Chain();
        spring.Center = spring.Owner;
        spring.Transform.LocalScale = Vector3.Zero;
        // The centre's own scale is zero here, so its space cannot be inverted.
        host.Step(3);
        spring.Transform.LocalScale = Vector3.One;
        spring.Stiffness = float.NaN;
        host.Step(3);
        // Fetched before the tip is destroyed. Its final height also shows that no NaN lingered
        // from the steps before, as that would fail the comparison.
        var above = tip.Owner.Parent!.Transform;
        tip.Owner.DestroyNow();
        spring.Stiffness = 1;
        host.Step(60);

        Assert.Empty(host.Errors);
        Assert.Equal(-0.3f, above.Position.Y, 1e-3f);
    }

    /// <summary>Four bones of ten centimetres that hang from the origin.</summary>
    private (SpringBone Spring, SceneTransform Tip) Chain()
    {
        var body = new SceneObject("Body");
        var bone = new SceneObject("Joint", body);
        // The null entry makes each test cover an empty slot. The list keeps the first joint,
        // although the loop goes on to reuse the variable for the tip.
        var spring = body.AddComponent(new SpringBone { RootBones = [null, bone] });
        for (var i = 0; i < 4; i++)
            (bone = new SceneObject("Joint", bone)).Transform.LocalPosition = new Vector3(0, -0.1f, 0);

        // One frame with the chain hanging straight lets the spring start from that pose before a
        // test changes anything.
        host.Step();
        return (spring, bone.Transform);
    }
}
