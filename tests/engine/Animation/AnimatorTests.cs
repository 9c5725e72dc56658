/*
 * Runs an animator against a small scene and checks what reaches its objects: fades, triggers,
 * layers, copies, sleep and refused input. The tests move time in two ways, by Animator.Update
 * with exact seconds or by host.Step in frames of a sixtieth of a second, and then mostly read the
 * result from the Lamp component. The controllers are JSON whose tracks hold round numbers, so an
 * expected level tells which state plays, how far it has come and how strongly it is mixed. Diary
 * records its calls in the lamp, where a test can read them.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Tests.Animation;

/// <summary>
/// xUnit makes a new instance for each test case, so each gets its own host, animator and lamp. The
/// parsed Lamps controller is shared between them; a test that needs another assigns a new one and
/// leaves this as it is.
/// </summary>
public sealed class AnimatorTests : IDisposable
{
    /// <summary>
    /// A layer starts in its first state. Transitions listed on the layer are not bound to a state,
    /// while those inside a state apply only there. Level is 0 in Dark, 10 in Lit, rises from 0 to
    /// 100 within a second in Flash, and is 50 in Glare. Dark has no track for Tint.A, which the
    /// fade test below relies on.
    /// </summary>
    private static readonly AnimatorController Lamps = AnimatorController.Parse("Lamps", """
        {
          "parameters": { "Flash": "trigger", "Lit": "bool", "Heat": "float" },
          "layers": [
            {
              "transitions": [{ "when": ["Flash"], "to": "Flash" }, { "when": ["Heat > 0.5"], "to": "Hot" }],
              "states": [
                { "name": "Dark", "clip": { "tracks": { "Bulb:Lamp.Level": [[0, 0]] } },
                  "transitions": [{ "when": ["Lit"], "to": "Lit", "fade": 1 }] },
                { "name": "Lit",
                  "clip": { "length": 4, "tracks": { "Bulb:Lamp.Level": [[0, 10]], "Bulb:Lamp.Tint.A": [[0, 0]] } },
                  "transitions": [{ "when": ["!Lit"], "to": "Dark", "fade": 1 }] },
                { "name": "Flash",
                  "clip": { "length": 1, "tracks": { "Bulb:Lamp.Level": [[0, 0], [1, 100]], "Halo:IsActive": [[0, 1], [1, 0]] } },
                  "transitions": [{ "after": 1.5, "to": "Dark" }] },
                { "name": "Hot",
                  "behaviours": [
                    { "type": "Kelvo.Engine.Tests.Animation.AnimatorTests+Diary, Kelvo.Engine.Tests", "mark": "!" }] }
              ]
            },
            { "name": "Over",
              "states": [{ "name": "None" }, { "name": "Glare", "clip": { "tracks": { "Bulb:Lamp.Level": [[0, 50]] } } }] }
          ]
        }
        """);

    private readonly TestHost host = new();
    private readonly Animator animator;
    private readonly Lamp lamp;

    public AnimatorTests()
    {
        // As in the interface, the children come after the animator.
        animator = new SceneObject("Sign").AddComponent(new Animator { Controller = Lamps });
        // No clip holds a 7, and the step that follows lets Dark write its 0 over it, so each test
        // begins with the animator settled in its first state.
        lamp = new SceneObject("Bulb", animator.Owner).AddComponent(new Lamp { Level = 7 });
        host.Step();
    }

    public void Dispose() => host.Dispose();

    /// <summary>
    /// The clips hold 0 and 100, so the level is the eased share of the fade in percent. A straight
    /// curve gives 25 at a quarter; without a curve the ease is 3t² - 2t³, which at 0.25 is 0.1875
    /// - 0.03125, or 15.6 percent.
    /// </summary>
    [Theory]
    [InlineData("[0.4, 0, 0.2, 1]", 0.5f, 77.6f)]
    [InlineData("[0, 0, 1, 1]", 0.25f, 25)]
    [InlineData("null", 0.25f, 15.6f)]
    public void A_fade_between_listed_clips_follows_its_curve(string curve, float seconds, float expectedLevel)
    {
        animator.Controller = AnimatorController.Parse("Curved", $$"""
            {
              "parameters": { "Lit": "bool" },
              "clips": {
                "off": { "tracks": { "Bulb:Lamp.Level": [[0, 0]] } },
                "on": { "tracks": { "Bulb:Lamp.Level": [[0, 100]] } } },
              "layers": [{ "states": [
                { "name": "Dark", "clip": "off",
                  "transitions": [{ "when": ["Lit"], "to": "Lit", "fade": 1, "curve": {{curve}} }] },
                { "name": "Lit", "clip": "on" }] }]
            }
            """);
        // Settles the new controller in Dark first. A parameter set before the first update would
        // show Lit at once, without the fade under test.
        animator.Update(0);
        animator.SetBool("Lit", true);
        // Takes the transition without spending time, so the next update moves the fade by exactly
        // the given seconds.
        animator.Update(0);
        animator.Update(seconds);

        Assert.Equal(expectedLevel, lamp.Level, tolerance: 0.1f);
    }

    [Fact]
    public void A_fade_starts_from_what_is_shown_and_may_be_cut_into_without_a_jump()
    {
        animator.SetBool("Lit", true);
        animator.Update(0);
        animator.Update(0.5f);
        // Halfway through the fade Level is midway from 0 to 10. Dark does not drive Tint.A, so
        // that fades from the 1 the lamp was showing towards Lit's 0.
        Assert.Equal((5, Color.White with { A = 0.5f }), (lamp.Level, lamp.Tint));

        animator.SetBool("Lit", false);
        animator.Update(0);
        // The fade back has begun but no time has passed, so both values must still be those of
        // the interrupted mix.
        Assert.Equal((5, 0.5f), (lamp.Level, lamp.Tint.A));

        host.Step(70);
        // 70 frames outlast the one-second fade. Tint.A ends at the 0 that Lit gave it, though
        // Dark has no track for it.
        Assert.Equal(("Dark", 0, 0), (animator.GetState().Name, lamp.Level, lamp.Tint.A));
    }

    [Fact]
    public void A_cross_fade_is_measured_in_seconds()
    {
        // Lit must be true, or the state's own "!Lit" transition would lead back to Dark.
        animator.SetBool("Lit", true);
        animator.CrossFade("Lit", 0.25f);
        animator.Update(0.125f);
        // Half of 0.25 seconds gives half of 10. Taken as a share of Lit's four-second clip, the
        // fade would last a whole second and the level would be only about 0.4.
        Assert.Equal(5, lamp.Level, 1e-3f);
    }

    [Fact]
    public void A_trigger_runs_its_state_once_and_playing_the_first_state_before_it_starts_the_run_again()
    {
        var halo = new SceneObject("Halo", animator.Owner, active: false);
        animator.SetTrigger("Flash");
        // The first frame enters Flash at time 0 and the other 30 play half a second, hence a
        // level of 50.
        host.Step(31);
        Assert.Equal(50, lamp.Level, 0.1f);
        Assert.True(halo.IsActive);

        // Leaves Flash, so that the trigger enters it anew: one frame to enter and six to play
        // give 10, where a run that simply went on would be near 62.
        animator.Play("Dark");
        animator.SetTrigger("Flash");
        host.Step(7);
        Assert.Equal(10, lamp.Level, 0.1f);

        // Passes the 1.5 seconds after which Flash returns to Dark. The trigger reads false
        // because the transition used it up.
        host.Step(100);
        Assert.Equal(("Dark", false, false), (animator.GetState().Name, halo.IsActive, animator.GetBool("Flash")));
    }

    [Fact]
    public void At_rest_it_sleeps_and_writes_nothing_and_awake_it_allocates_nothing()
    {
        // Dark would write 0; the 3 survives only if the sleeping animator leaves the lamp alone.
        lamp.Level = 3;
        host.Step(5);
        Assert.Equal((true, 3), (animator.IsAsleep, lamp.Level));

        animator.Play("Flash");
        // These frames come before the count so that whatever starting the state allocates stays
        // out of it.
        host.Step(2);
        var before = GC.GetAllocatedBytesForCurrentThread();
        host.Step(50);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        // Past its last key the clip holds one value, which is not written again.
        host.Step(10);
        // After 62 frames the clip is past its last key at one second, and after 72 still short of
        // the 1.5 seconds that end the state. The animator must therefore stay awake for the
        // transition while the lamp receives no more writes.
        var writes = lamp.Writes;
        host.Step(10);
        Assert.Equal((false, writes), (animator.IsAsleep, lamp.Writes));
    }

    [Fact]
    public void Layers_mix_by_weight_an_empty_state_lets_the_lower_through_and_the_lowest_always_counts()
    {
        animator.SetBool("Lit", true);
        animator.Play("Lit");
        animator.SetLayerWeight(0, 0);
        host.Step();
        // The weight is stored as 0 and reads back so, yet the lowest layer still counts in full.
        Assert.Equal((10, 0), (lamp.Level, animator.GetLayerWeight(0)));

        animator.Play("Glare");
        animator.SetLayerWeight(1, 0.25f);
        host.Step();
        // A quarter of the way from the lower layer's 10 to Glare's 50 is 20.
        Assert.Equal(20, lamp.Level);

        animator.CrossFade("None", 1, layer: 1);
        animator.Update(0.5f);
        // None has no clip, so fading to it withdraws the upper layer: halfway from 20 back to 10
        // is 15.
        Assert.Equal(15, lamp.Level);
    }

    [Fact]
    public void A_layer_that_names_its_tracks_leaves_the_others_to_the_lower()
    {
        animator.Controller = AnimatorController.Parse("Tinted", """
            {
              "clips": {
                "dim": { "tracks": { "Bulb:Lamp.Level": [[0, 10]], "Bulb:Lamp.Tint.A": [[0, 0.5]] } },
                "bright": { "tracks": { "Bulb:Lamp.Level": [[0, 20]], "Bulb:Lamp.Tint.A": [[0, 1]] } } },
              "layers": [
                { "states": [{ "name": "Dim", "clip": "dim" }] },
                { "name": "Over", "only": ["Bulb:Lamp.Level"], "states": [{ "name": "Bright", "clip": "bright" }] }]
            }
            """);
        host.Step();
        // Over has "only" for Level, so its 20 wins there, while its Tint.A of 1 is ignored and
        // Dim's 0.5 stays.
        Assert.Equal((20, 0.5f), (lamp.Level, lamp.Tint.A));
    }

    [Fact]
    public void A_state_copied_into_a_disabled_animator_shows_at_once_and_plays_on_when_it_is_enabled()
    {
        animator.Play("Flash", normalizedTime: 0.25f);
        var copy = animator.Owner.Clone().GetComponent<Animator>()!;
        // Disabled before Play, so what shows is due to the explicit Update(0), and the 20 frames
        // that follow must not move it on from 25.
        copy.Enabled = false;
        copy.Play(animator.GetState().FullPathHash, 0, animator.GetState().NormalizedTime);
        copy.Update(0);
        host.Step(20);
        Assert.Equal(25, copy.Owner.GetComponentInTree<Lamp>()!.Level);

        copy.Enabled = true;
        // 15 frames add a quarter of a second to the copied 0.25 of a one-second clip, which makes
        // 50.
        host.Step(15);
        Assert.Equal(50, copy.Owner.GetComponentInTree<Lamp>()!.Level, 0.1f);
    }

    /// <summary>
    /// The state asked for by Play is lost when the object is deactivated, whether or not the
    /// animator is enabled, unless KeepsStateWhenInactive is set.
    /// </summary>
    [Theory]
    [InlineData(false, true, "Dark")]
    [InlineData(false, false, "Dark")]
    [InlineData(true, true, "Flash")]
    public void Deactivating_the_object_starts_the_animator_afresh_unless_it_keeps_its_state(
        bool keeps, bool enabled, string state)
    {
        animator.KeepsStateWhenInactive = keeps;
        animator.Enabled = enabled;
        animator.Play("Flash");
        animator.Owner.IsActive = false;
        animator.Owner.IsActive = true;
        Assert.Equal(state, animator.GetState().Name);
    }

    [Fact]
    public void What_is_set_before_the_first_frame_shows_in_it_without_a_fade()
    {
        var fresh = animator.Owner.Clone();
        fresh.GetComponent<Animator>()!.SetBool("Lit", true);
        host.Step();
        // One frame into a one-second fade the level would still be close to 0, so a full 10 shows
        // that Lit was entered directly.
        Assert.Equal(10, fresh.GetComponentInTree<Lamp>()!.Level);
    }

    [Fact]
    public void A_damped_float_opens_a_transition_and_the_state_calls_its_behaviour()
    {
        var frames = 0;
        // Damping brings Heat nearer to 1 with each call; it passes the 0.5 that opens the
        // transition to Hot in the fifth frame.
        for (; animator.GetState().Name != "Hot"; frames++)
        {
            animator.SetFloat("Heat", 1, dampSeconds: 0.1f, deltaSeconds: 1f / 60);
            host.Step();
        }

        host.Step(2);
        // Without damping Heat drops at once, which keeps the layer's "Heat > 0.5" transition from
        // bringing Hot back after Play.
        animator.SetFloat("Heat", 0);
        animator.Play("Dark");
        host.Step(2);
        Assert.Equal((5, "enter! update update exit"), (frames, lamp.Diary));
    }

    [Fact]
    public void What_is_not_there_does_nothing_but_a_mistyped_property_is_reported()
    {
        animator.Play("Nowhere");
        animator.CrossFade("Lit", 1, layer: 9);
        animator.SetTrigger("Nothing");
        animator.SetLayerWeight(-1, 1);
        // From here on the clip's target is gone while the animator still plays tracks addressed
        // to it.
        lamp.Owner.DestroyNow();
        new SceneObject("Bare").AddComponent<Animator>().SetBool("Lit", true);
        animator.Play("Dark");
        host.Step(2);
        Assert.Empty(host.Entries);

        animator.Controller = Figure.Playing(""" ":SceneTransform.Size": [[0, 0], [1, 1]] """);
        host.Step(5);
        // The clip changes its value in each of the five frames, yet the fault may be logged only
        // once.
        Assert.Contains("\"Size\"", Assert.Single(host.Errors).Text);
    }

    /// <summary>
    /// Each fragment goes between the brackets of a states list, so one case can pass two states of
    /// one name. The first number of a key is its time and the rest are values: three for a
    /// position and four for a rotation, which must not all be zero. Times must rise; "Key 1" is
    /// the second key, as counting starts at 0.
    /// </summary>
    [Theory]
    [InlineData("""{ "name": "A", "transitions": [{ "to": "B" }] }""", "no state \"B\"")]
    [InlineData("""{ "name": "A", "transitions": [{ "when": ["Go"] }] }""", "no parameter \"Go\"")]
    [InlineData("""{ "name": "A", "clips": "x" }""", "clips")]
    [InlineData("""{ "name": "A" }, { "name": "A" }""", "no two of one name")]
    [InlineData("""{ "name": "A", "behaviours": [{ "type": "System.String" }] }""", "no state behaviour")]
    [InlineData("""{ "name": "A", "clip": { "tracks": { "tail.rotation": [[0, 0, 0, 0, 1]] } } }""", "tail.rotation")]
    [InlineData("""{ "name": "A", "clip": { "tracks": { "head.rotation": [[0, 0, 0, 0, 0]] } } }""", "no rotation")]
    [InlineData("""{ "name": "A", "clip": { "tracks": { "hips.position": [[0, 1]] } } }""", "3 values")]
    [InlineData("""{ "name": "A", "clip": { "tracks": { "expression.a": [[1, 0], [0, 1]] } } }""", "Key 1")]
    [InlineData("""{ "name": "A", "clip": { "tracks": { "expression.a": [] } } }""", "needs a key")]
    public void A_faulty_controller_is_refused_with_its_name_and_the_fault(string states, string fault)
    {
        var error = Assert.Throws<InvalidDataException>(
            () => AnimatorController.Parse("Faulty", $$"""{ "layers": [{ "states": [{{states}}] }] }"""));
        Assert.Contains("\"Faulty\"", error.Message);
        Assert.Contains(fault, error.Message);
    }

    private sealed class Lamp : Component
    {
        /// <summary>
        /// Counts each assignment, even of an equal value, so that a test can detect needless
        /// writes.
        /// </summary>
        public float Level { get; set => (field, Writes) = (value, Writes + 1); }
        public Color Tint { get; set; } = Color.White;
        public int Writes { get; private set; }
        public string Diary { get; set; } = "";
    }

    /// <summary>
    /// The Lamps JSON finds this class by its namespace, outer class and assembly and fills Mark
    /// from "mark", so renaming any of these must be matched there.
    /// </summary>
    private sealed class Diary : StateBehaviour
    {
        public string Mark { get; set; } = "";

        public override void OnEnter(Animator animator, PlayingState state) => Write(animator, "enter" + Mark);
        public override void OnUpdate(Animator animator, PlayingState state) => Write(animator, " update");
        public override void OnExit(Animator animator, PlayingState state) => Write(animator, " exit");

        private static void Write(Animator animator, string text) => animator.Owner.GetComponentInTree<Lamp>()!.Diary += text;
    }
}
