/*
 * Checks which handlers hear of overlaps and bumps, how often and under which name. The tests of
 * messages build a small scene of solids, attach a Listener to the object in question, step the
 * physics and compare the recorded lists whole, so a repeated, missing or misordered message
 * fails. The last test needs no Listener and checks only where a falling body comes to rest.
 */
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using static Kelvo.Testing.Solids;

namespace Kelvo.Engine.Tests.Physics;

public sealed class ContactTests : PhysicsTest
{
    /// <summary>
    /// A new entry becomes a test case by itself: Ways passes on the keys, and the test looks the
    /// action up again by its key.
    /// </summary>
    private static readonly Dictionary<string, Action<BoxCollider, CharacterController>> WaysOut = new()
    {
        ["the walker is put elsewhere"] = (_, walker) => walker.Transform.Position = new Vector3(5, 0, 0),
        ["the zone's centre moves away"] = (zone, _) => zone.Center = new Vector3(1000),
        ["the zone is disabled"] = (zone, _) => zone.Enabled = false,
        ["the zone is destroyed"] = (zone, _) => zone.Owner.DestroyNow(),
    };

    public static TheoryData<string> Ways => [.. WaysOut.Keys];

    [Theory]
    [MemberData(nameof(Ways))]
    public void Whoever_is_in_a_trigger_hears_one_entry_and_one_exit(string way)
    {
        Floor();
        var zone = Box(new(-1, 0, -1), new(1, 2, 1), isTrigger: true);
        var walker = Walker(Vector3.Zero);
        var heard = walker.Owner.AddComponent<Listener>().Overlaps;
        Step(3);
        Assert.Equal(["enter Box"], heard);

        // When the zone is destroyed, the exit must still be heard and still give the name Box,
        // from a collider whose object is gone.
        WaysOut[way](zone, walker);
        Step(3);
        Assert.Equal(["enter Box", "exit Box"], heard);
    }

    [Fact]
    public void Triggers_meet_triggers_and_a_body_hears_for_the_colliders_below_it()
    {
        var zone = Box(new(-1, 0, -1), new(1, 2, 1), isTrigger: true).Owner.AddComponent<Listener>();
        // Raised by 1.9, this box overlaps the zone by 0.1, yet the zone hears only Head: two
        // triggers without a body do not report each other.
        Box(new(-1, 0, -1), new(1, 2, 1), isTrigger: true).Owner.Transform.Position += Vector3.UnitY * 1.9f;
        var model = new SceneObject("Model").AddComponent(new RigidBody { IsKinematic = true }).Owner.AddComponent<Listener>();
        new SceneObject("Head", model.Owner).AddComponent(new SphereCollider { IsTrigger = true });
        // Trunk spans y from -1.3 to -0.3, below the zone but overlapping Head, and no message may
        // come of two colliders of the same body.
        new SceneObject("Trunk", model.Owner).AddComponent(new SphereCollider { Center = -Vector3.UnitY * 0.8f });
        Step(2);

        Assert.Equal(["enter Head"], zone.Overlaps);
        Assert.Equal(["enter Box"], model.Overlaps);
    }

    [Fact]
    public void A_wall_hears_each_bump_once()
    {
        Floor();
        var wall = Box(new(-1, 0, 1), new(1, 2, 2)).Owner.AddComponent<Listener>();
        var walker = Walker(Vector3.Zero);
        // Into the wall, away, in again and then still pressing: the fourth leg adds nothing,
        // which leaves two bumps.
        foreach (var direction in (int[])[1, -1, 1, 1])
        {
            walker.MoveDirection = Vector3.UnitZ * direction;
            Step(30);
        }

        Assert.Equal(["Walker", "Walker"], wall.Bumps);
        Assert.Empty(wall.Overlaps);
    }

    [Fact]
    public void A_ceiling_hears_nothing_of_a_character_that_takes_a_step_below_it()
    {
        Floor();
        Box(new(-1, 0, 1), new(1, 0.1f, 9));
        var ceiling = Box(new(-1, 1.8f, -1), new(1, 2, 9)).Owner.AddComponent<Listener>();
        var walker = Walker(Vector3.Zero);
        walker.MoveDirection = Vector3.UnitZ;
        Step(30);

        // The height of 0.1 shows that the step was really taken; without that, an empty list
        // would prove nothing.
        Assert.Equal(0.1f, walker.Transform.Position.Y, 2e-3f);
        Assert.Empty(ceiling.Bumps);
    }

    [Fact]
    public void A_plain_body_falls_and_comes_to_rest()
    {
        Floor();
        var ball = new SceneObject("Ball").AddComponent<SphereCollider>().Owner.AddComponent<RigidBody>();
        ball.Transform.Position = new Vector3(0, 3, 0);
        Step(100);
        Assert.Equal(0.5f, ball.Transform.Position.Y, 2e-3f);
    }

    private sealed class Listener : Component, ITriggerHandler, ICollisionHandler
    {
        public List<string> Overlaps { get; } = [];
        public List<string> Bumps { get; } = [];

        public void OnTriggerEnter(Collider other) => Overlaps.Add($"enter {other.Name}");

        public void OnTriggerExit(Collider other) => Overlaps.Add($"exit {other.Name}");

        public void OnCollisionEnter(Collider other) => Bumps.Add(other.Name);
    }
}
