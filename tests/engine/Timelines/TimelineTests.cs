/*
 * Checks the director by stepping the host, or by setting its time by hand, and comparing what its
 * tracks did to objects, cameras and sounds. A diary on the director's own object writes down the
 * callbacks of clips and markers, and the constructor adds a line when the director stops. Tracks
 * are added before Play, mostly through one helper. Disposing also fails a test in which the host
 * noted an error.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Cameras;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Sound;
using Kelvo.Engine.Tests.Sound;
using Kelvo.Engine.Timelines;

namespace Kelvo.Engine.Tests.Timelines;

public sealed class TimelineTests : IDisposable
{
    private readonly TestHost host = new();
    private readonly TimelineDirector director;
    private readonly Diary diary;

    public TimelineTests()
    {
        director = new SceneObject("Movie").AddComponent<TimelineDirector>();
        diary = director.Owner.AddComponent<Diary>();
        director.Stopped.AddListener(_ => diary.Lines.Add("stopped"));
    }

    public void Dispose()
    {
        // Fetched while the host is still there, but asserted after it is disposed, so that a
        // failure does not leave it open.
        var errors = host.Errors;
        host.Dispose();
        Assert.Empty(errors);
    }

    [Theory]
    [InlineData(TimelineWrap.None, "marker 0, start, 0, 0.25, 0.5, end, marker 1, stopped")]
    [InlineData(TimelineWrap.Hold, "marker 0, start, 0, 0.25, 0.5, end, marker 1")]
    [InlineData(TimelineWrap.Loop, "marker 0, start, 0, 0.25, 0.5, end, marker 1, marker 0, start, 0")]
    public void Clips_and_markers_come_in_order_and_once_a_round(TimelineWrap wrap, string expected)
    {
        director.Wrap = wrap;
        // Added in reverse, so the order in the diary must come from their times. The marker at 1
        // also sets the length, as the clip ends at 0.75.
        director.Owner.AddComponent(new TimelineMarker { Time = 1 });
        director.Owner.AddComponent(new TimelineMarker { Time = 0 });
        // The clip gets its own time, counted from its start: 0.5 on the director is 0.25 here.
        // Five frames make 1.25 seconds, so a loop is a quarter into its second round, where the
        // clip starts again at 0.
        Add(TrackKind.Control, null, new TimelineClip { Start = 0.25, Duration = 0.5, Target = director.Owner });
        director.Play();
        host.Step(5, 0.25f);
        Assert.Equal(expected, string.Join(", ", diary.Lines));
    }

    [Fact]
    public void A_clip_as_long_as_its_loop_starts_again_in_every_round()
    {
        director.Wrap = TimelineWrap.Loop;
        Add(TrackKind.Control, null, new TimelineClip { Duration = 0.5, Target = director.Owner });
        director.Play();
        host.Step(5, 0.25f);
        // Rounds begin at 0, 0.5 and 1, and 1.25 seconds lie within the third. End and restart
        // fall on the same moment, so the clip covers the timeline without a gap and still has to
        // report both.
        Assert.Equal(["start", "end", "start", "end", "start"], diary.Lines.Where(line => line is "start" or "end"));
    }

    [Fact]
    public void A_manual_director_that_is_moved_on_past_its_end_plays_again_only_when_it_is_told_to()
    {
        director.IsManual = true;
        director.Owner.AddComponent(new TimelineMarker { Time = 1 });
        for (var round = 0; round < 2; round++)
        {
            director.Play();
            for (var step = 0; step < 10; step++)
            {
                // Ten moves reach far past the end at 1, yet marker and stop come once. Only the
                // next Play brings them a second time.
                director.Time += 0.25;
                director.Evaluate();
            }
        }

        Assert.Equal(["marker 1", "stopped", "marker 1", "stopped"], diary.Lines);
    }

    [Fact]
    public void A_track_that_switches_its_own_director_off_keeps_the_later_tracks_from_starting()
    {
        var other = new SceneObject("Other").AddComponent<Diary>();
        // At 0.5 this track deactivates the object that carries the director, just when the clip
        // of the next track is due. The order of the two tracks matters: the first has to stop the
        // director before the second is reached.
        Add(TrackKind.Activation, director.Owner, new TimelineClip { Duration = 0.5 });
        Add(TrackKind.Control, null, new TimelineClip { Start = 0.5, Duration = 1, Target = other.Owner });
        director.Play();
        host.Step(3, 0.25f);
        Assert.Equal(["stopped"], diary.Lines);
        Assert.Empty(other.Lines);
    }

    [Fact]
    public void A_manual_director_shows_just_the_time_that_it_is_given()
    {
        var lamp = new SceneObject("Lamp");
        var door = new SceneObject("Door").AddComponent(new Animator
        {
            Enabled = false,
            Controller = AnimatorController.Parse("Door", """
                { "layers": [{ "states": [{ "name": "Open",
                  "clip": { "length": 2, "tracks": { ":SceneTransform.LocalPosition.X": [[0, 0], [2, 8]] } } }] }] }
                """),
        });
        Add(TrackKind.Activation, lamp, new TimelineClip { Start = 2, Duration = 2 });
        Add(TrackKind.Animation, door.Owner, new TimelineClip { Name = "Open", Start = 1, Duration = 2 });
        director.IsManual = true;
        director.Play();
        // X climbs by 4 a second from the clip's start at 1: time 1.5 gives 2, and time 2 gives 4.
        // At 3.5 the clip is over and its last value of 8 stays. The lamp's clip includes its
        // start at 2. The times also run backwards, and the three frames in between must change
        // nothing.
        foreach (var (time, isLit, x) in ((double, bool, float)[])[(1.5, false, 2), (3.5, true, 8), (2, true, 4)])
        {
            director.Time = time;
            director.Evaluate();
            host.Step(3);
            Assert.Equal((time, isLit, x), (director.Time, lamp.IsActive, door.Transform.Position.X));
        }
    }

    [Fact]
    public void A_camera_track_overrules_priorities_glides_over_an_overlap_and_lets_go_when_stopped()
    {
        // Without blending of its own, the brain cuts, so an in-between position can only come
        // from the track.
        var brain = new SceneObject("Main").AddComponent<Camera>().Owner.AddComponent(new CameraBrain { BlendSeconds = 0 });
        var (usual, wide, close) = (Shot(0, priority: 10), Shot(4, priority: 0), Shot(8, priority: 0));
        Add(TrackKind.Camera, brain.Owner, new() { Duration = 1, Target = wide }, new() { Start = 0.5, Duration = 2 });
        director.Tracks[0].Clips[1].Target = close;
        director.Play();
        // The frames fall on 0.25, 0.5, 0.75 and 1. The clips overlap from 0.5 to 1, so at 0.75
        // the camera is halfway between 4 and 8. The usual shot has the highest priority but must
        // not show until the stop.
        Assert.Equal([4, 4, 6, 8], Enumerable.Range(0, 4).Select(_ => NextX()));

        director.Stop();
        Assert.Equal(0, NextX());
        Assert.Same(usual, brain.Live!.Owner);

        float NextX()
        {
            host.Step(1, 0.25f);
            return brain.Transform.Position.X;
        }

        static SceneObject Shot(float x, int priority)
        {
            var camera = new SceneObject("Shot").AddComponent(new VirtualCamera { Priority = priority });
            camera.Transform.Position = Vector3.UnitX * x;
            return camera.Owner;
        }
    }

    [Fact]
    public void A_timeline_comes_out_of_a_bundle_with_its_sound_and_plays_its_own_objects()
    {
        var radio = new SceneObject("Radio", director.Owner);
        radio.AddComponent(new AudioSource { Clip = new AudioClip("Tones", SoundTests.TwoTones) });
        Add(TrackKind.Sound, null, new TimelineClip { Start = 0.5, Duration = 1, Target = radio });
        director.PlaysOnStart = true;
        // Keeps the original from playing. The copy comes out inactive as well and starts once it
        // is activated.
        director.Owner.IsActive = false;

        var bundle = AssetBundle.FromBytes("movies", new BundleWriter().AddTemplate("Movie", director.Owner).ToBytes());
        var copy = ((SceneObject)bundle.Load("Movie")!).Clone();
        copy.IsActive = true;
        var source = copy.GetComponentInTree<AudioSource>()!;
        // Looks after 0.4, 0.8, 1.2 and 1.6 seconds, while the clip runs from 0.5 to 1.5. The
        // sound itself lasts two seconds, so the last value shows that the timeline stopped it.
        // The source is the copy's own, so the clip's target must have been redirected.
        Assert.Equal([false, true, true, false], Enumerable.Range(0, 4).Select(_ =>
        {
            host.Step(4, 0.1f);
            return source.IsPlaying;
        }));
    }

    /// <summary>
    /// Activation, animation and camera tracks act on the binding; control and sound tracks get
    /// null here, as their clips name a target each.
    /// </summary>
    private void Add(TrackKind kind, SceneObject? binding, params TimelineClip[] clips) =>
        director.Tracks.Add(new TimelineTrack { Kind = kind, Binding = binding, Clips = [.. clips] });

    /// <summary>
    /// Hears markers because it sits on the director's object, and clips when its object is the
    /// target of a control clip.
    /// </summary>
    private sealed class Diary : Component, ITimeControl, IMarkerReceiver
    {
        public List<string> Lines { get; } = [];

        public void OnControlStart() => Lines.Add("start");

        /// <summary>
        /// The invariant culture keeps the decimal point that the expected lines contain, whatever
        /// the machine's settings.
        /// </summary>
        public void SetTime(double time) => Lines.Add(FormattableString.Invariant($"{time}"));

        public void OnControlStop() => Lines.Add("end");

        public void OnMarker(TimelineDirector director, TimelineMarker marker) => Lines.Add($"marker {marker.Time}");
    }
}
