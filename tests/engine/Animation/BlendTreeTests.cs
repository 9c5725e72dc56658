/*
 * Checks blend trees, which mix clips by float parameters, and the parent constraint. The blend
 * tests parse the Gaits JSON, some after swapping pieces of its text, set the parameters and
 * compare the position or the state's length with hand-worked figures. The constraint test follows
 * one object through being carried, half carried and released.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Tests.Animation;

public sealed class BlendTreeTests : IDisposable
{
    // Each clip moves x from 0 to its stride, so x tells both the mix and the progress.
    private const string Gaits = """
        {
          "parameters": { "Forward": "float", "Turn": "float" },
          "clips": {
            "walk": { "length": 2, "loop": true, "tracks": { ":SceneTransform.LocalPosition.X": [[0, 0], [2, 10]] } },
            "run": { "length": 1, "loop": true, "tracks": { ":SceneTransform.LocalPosition.X": [[0, 0], [1, 30]] } }
          },
          "layers": [{ "states": [{ "name": "Move", "blend": { "by": "Forward", "points": [
            { "at": 0.5, "clip": "walk" },
            { "at": 1, "blend": { "by": "Turn", "points": [{ "at": 0, "clip": "run" }, { "at": 1, "clip": "run", "speed": 2 }] } }
          ] } }] }]
        }
        """;

    private readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    /// <summary>
    /// Outside the listed points the nearest one counts alone: 0 gives walk and 9 gives run. At
    /// 0.75 both weigh half, so the length is (2 + 1) / 2 and the stride (10 + 30) / 2. A Turn of 1
    /// plays run at double speed, in half a second.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 2, 10)]
    [InlineData(0.75f, 0, 1.5f, 20)]
    [InlineData(9, 0, 1, 30)]
    [InlineData(1, 1, 0.5f, 30)]
    public void Neighbours_are_mixed_at_one_progress_through_a_mixed_length(float forward, float turn, float length, float stride)
    {
        var animator = new SceneObject("Legs").AddComponent(new Animator { Controller = AnimatorController.Parse("", Gaits) });
        animator.SetFloat("Forward", forward);
        animator.SetFloat("Turn", turn);
        // The clips loop, so 1.25 lengths leave the progress at a quarter.
        animator.Update(1.25f * length);
        Assert.Equal(stride / 4, animator.Transform.Position.X, 1e-4f);
    }

    /// <summary>
    /// A point's "at" times its length is its stride: 0.5 · 2 for walk and 1 · 1 for run, so the
    /// mix is 1 too. The length is that stride divided by Pace, or by Forward where Pace is 0, as
    /// in 1 / 0.25 = 4.
    /// </summary>
    [Theory]
    [InlineData(0.25f, 0, 4)]
    [InlineData(0.75f, 0, 4 / 3f)]
    [InlineData(1, 2, 0.5f)]
    public void Gaits_take_as_long_as_their_mixed_stride_needs_at_that_speed(float forward, float pace, float length)
    {
        // Replace leaves the text unchanged when it finds nothing, so these strings must match
        // Gaits to the space.
        var paced = Gaits.Replace("\"by\": \"Forward\"", "\"by\": \"Forward\", \"pace\": \"Pace\"")
            .Replace("\"Turn\": \"float\"", "\"Turn\": \"float\", \"Pace\": \"float\"");
        var animator = new SceneObject("Legs").AddComponent(new Animator { Controller = AnimatorController.Parse("", paced) });
        animator.SetFloat("Forward", forward);
        animator.SetFloat("Pace", pace);
        Assert.Equal(length, animator.GetState().Length, 1e-4f);
    }

    /// <summary>
    /// Two points at the same place are refused as well, since the second case moves walk onto
    /// run's 1.
    /// </summary>
    [Theory]
    [InlineData("\"by\": \"Turn\"", "\"by\": \"Lean\"", "Lean")]
    [InlineData("\"at\": 0.5", "\"at\": 1", "rising order")]
    public void A_faulty_blend_is_refused(string sound, string faulty, string reason) => Assert.Contains(
        reason, Assert.Throws<InvalidDataException>(() => AnimatorController.Parse("", Gaits.Replace(sound, faulty))).Message);

    [Fact]
    public void A_constraint_carries_its_object_and_puts_it_back()
    {
        var hand = new SceneObject("Hand").Transform;
        var guitar = new SceneObject("Guitar").AddComponent(new ParentConstraint { PositionOffset = Vector3.UnitZ });
        guitar.Transform.Position = new Vector3(0, 2, 0);
        guitar.Source = hand;
        hand.EulerAngles = new Vector3(0, 90, 0);
        host.Step();
        AssertNear(Vector3.UnitX, guitar.Transform.Position);
        AssertNear(Vector3.UnitX, guitar.Transform.Forward);

        guitar.Weight = 0.5f;
        // Midway between its own place (0, 2, 0) and the held one (1, 0, 0). Several frames must
        // give the same result as one, so the mix may not start from its last outcome.
        host.Step(3);
        AssertNear(new Vector3(0.5f, 1, 0), guitar.Transform.Position);

        hand.Owner.Destroy();
        host.Step(2);
        AssertNear(new Vector3(0, 2, 0), guitar.Transform.Position);
    }
}
