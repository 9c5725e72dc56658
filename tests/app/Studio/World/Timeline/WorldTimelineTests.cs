/*
 * Runs timelines inside an entered world and checks what they drive: the entrance camera and
 * controls, triggers that start them, typed dialog and fixed steps. Directors are built into the
 * draft and fetched again with Find after Enter, since only the loaded copy plays. Lasting makes
 * the plain timeline used where just its length or one controlled object matters. Time is moved by
 * stepping the host or by setting the director's clock.
 */
using Kelvo.Engine.Cameras;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Timelines;
using Kelvo.Studio.World.TimeLine;

namespace Kelvo.Tests;

public sealed class WorldTimelineTests : SpotTest
{
    [Fact]
    public void The_entrance_movie_holds_the_controls_until_it_has_come_down_behind_the_player()
    {
        var sky = new Vector3(0, 30, -30);
        // The crane's clip runs from 0 to 2 s and the second from 1 to 3 s, so they overlap for
        // one second. The second has no target here; Enter hands the third-person camera to the
        // movie's manager.
        var track = new TimelineTrack
        {
            Name = "Virtual Camera Track", Kind = TrackKind.Camera,
            Clips =
            [
                new() { Duration = 2, Target = Thing("Crane", sky, new VirtualCamera { Priority = 0 }) },
                new() { Name = "VirtualCamera", Start = 1, Duration = 2 },
            ],
        };
        var director = new TimelineDirector { Tracks = [track] };
        Thing(
            "Movie", default, director, new EntranceMovieManager { TargetDirector = director },
            new EntranceMovieMarker { Time = 0 }, new EntranceMovieMarker { Time = 2.8, isInteractable = true });
        Enter();

        Find<TimelineDirector>("Movie").Play();
        Run(0.5f);
        AssertNear(sky, CameraPosition, 0.001f);
        // Now at 2.5 s: only the second clip is left, and the marker at 2.8 s that gives back the
        // controls is still ahead.
        Run(2);
        AssertNear(Controller.CameraManager.ThirdPersonCamera.VirtualCamera.Transform.Position, CameraPosition, 0.01f);
        Assert.False(Controller.IsInteractable);
        Run(0.5f);
        Assert.True(Controller.IsInteractable);
    }

    [Theory]
    [InlineData("Cameras", "has no track \"Virtual Camera Track\"")]
    [InlineData("Virtual Camera Track", "has no clip \"VirtualCamera\"")]
    public void An_entrance_movie_says_which_track_or_clip_it_lacks(string trackName, string expected)
    {
        // The track has no clips, so the right track name gets past the first check and fails at
        // the second.
        var director = new TimelineDirector { Tracks = [new() { Name = trackName, Kind = TrackKind.Camera }] };
        Thing("Movie", default, director, new EntranceMovieManager { TargetDirector = director });

        Assert.Contains($"\"Movie\" {expected}", Assert.Throws<InvalidOperationException>(Enter).Message);
    }

    [Theory]
    [InlineData(Trigger.OnPlayerEnter, true, true)]
    [InlineData(Trigger.OnPlayerEnter, false, false)]
    [InlineData(Trigger.OnPlayerCollision, true, false)]
    [InlineData(Trigger.OnPlayerCollision, false, true)]
    [InlineData(Trigger.SceneInitialized, true, true)]
    public void A_trigger_plays_on_its_own_kind_of_contact_and_then_goes(Trigger trigger, bool isVolume, bool plays)
    {
        var director = Lasting(0.5);
        // The player walks towards +Z, so a gate at -There is never touched and can only start
        // through the loading itself.
        var place = trigger == Trigger.SceneInitialized ? -There : There;
        // Volume makes a trigger, and this then turns it solid in the cases that need a collision.
        Volume("Gate", place, director, new TimelineTrigger { Trigger = trigger, PlayableDirector = director })
            .GetComponent<BoxCollider>()!.IsTrigger = isVolume;
        Enter();

        Player.PlayerController.MoveDirection = Vector3.UnitZ;
        Run(2);

        // A gate removes itself once its timeline has ended, so its absence is the sign that it
        // played.
        Assert.Equal(plays, !Has("Gate"));
    }

    [Fact]
    public void A_trigger_whose_timeline_never_stops_is_named_and_the_world_loads()
    {
        var director = new TimelineDirector { Wrap = TimelineWrap.Loop };
        Volume("Gate", There, director, new TimelineTrigger { PlayableDirector = director });

        Enter();

        // Single also proves that nothing else was logged. The log is then cleared, because
        // Dispose would fail on this error.
        Assert.Contains("\"Gate\" needs a director with the wrap mode None", Assert.Single(Host.Errors).Text);
        Host.ClearLog();
    }

    [Theory]
    [InlineData(0.1, 0)]
    [InlineData(0.2, 1)]
    [InlineData(1, 5)]
    [InlineData(2.5, 10)]
    public void A_dialog_is_typed_in_units_of_sixteen_bits_and_stays(double time, int length)
    {
        // The flower takes two units, which makes ten in all. At five units a second, 1 s gives 5
        // and cuts the flower in half, while 2.5 s would give 12 and stops at 10.
        const string Sentence = "Hey 🌸 you";
        var canvas = new SceneObject("Canvas", new UIRect(), Thing("Caption")).AddComponent<UICanvas>();
        var line = UIRect.Create("Line", canvas.Rect).Owner;
        // Old text that must be gone even at 0.1 s, when no unit has been typed yet.
        line.AddComponent(new TextGraphic { Text = "left over" });
        line.AddComponent(new TimelineDialog { Dialog = Sentence });
        Thing("Talk", default, Lasting(3, line));
        Enter();
        var director = Find<TimelineDirector>("Talk");

        director.Time = time;
        director.Play();
        // Stopping before the draw checks that the typed text remains after the timeline has
        // ended.
        director.Stop();
        Host.Draw();

        Assert.Equal(Sentence[..length], Find<TextGraphic>("Line").Text);
    }

    [Fact]
    public void A_fixed_step_timeline_moves_in_whole_physics_steps_at_any_frame_rate()
    {
        Thing("Lift", default, new TimelineFixedStep(), Lasting(60));
        Enter();
        var director = Find<TimelineDirector>("Lift");
        // Entering has already run some frames, so the clock is set back for the sum below to
        // hold.
        director.Time = 0;
        director.Play();

        // Seven frames of 0.033 s make 0.231 s, which the timeline may miss only by what does not
        // fill a whole physics step.
        Host.Step(frames: 7, seconds: 0.033f);

        Assert.InRange(director.Time, 0.21, 0.25);
        // This remainder is taken to the nearest multiple, so a time a hair below one gives nearly
        // 0 and not nearly a full step.
        Assert.Equal(0, Math.IEEERemainder(director.Time, Time.PhysicsStep), 1e-6);
    }

    /// <summary>
    /// The length comes from a single control clip; without a target the timeline merely passes
    /// time.
    /// </summary>
    private static TimelineDirector Lasting(double seconds, SceneObject? controlled = null) =>
        new() { Tracks = [new() { Kind = TrackKind.Control, Clips = [new() { Duration = seconds, Target = controlled }] }] };
}
