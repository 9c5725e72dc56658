/*
 * Checks a player of several clips that is worked by spots, one for each control mode. EnterWith
 * builds the radio with a lamp and a record that follow playing and pausing, Press uses the spot
 * of a mode, and Run lets time pass in shares of a clip's length.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Sound;
using Kelvo.Studio.World;
using Kelvo.Studio.World.WorldActions.Audio;

namespace Kelvo.Tests;

public sealed class AudioPlayerTests : SpotTest
{
    /// <summary>
    /// All clips share these bytes and so have the same length, which lets the tests reckon in
    /// shares of it.
    /// </summary>
    private static readonly byte[] Sound = File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "two-tones.ogg"));

    private AudioSource Source => Find<AudioSource>("Radio");

    [Fact]
    public void Paused_music_goes_on_where_it_was_and_then_from_clip_to_clip_for_ever()
    {
        EnterWith("a", "b", "c");
        var length = Source.Clip!.Length;
        Press(AudioControlMode.PlayOrPause);
        Run(0.4f * length);

        Press(AudioControlMode.PlayOrPause);
        Run(3 * length);
        Assert.False(Source.IsPlaying || Find("Lamp").IsActive || Find<SceneryMotion>("Record").Enabled);

        Press(AudioControlMode.PlayOrPause);
        // The pause came at 0.4 of a. The shares then add up to 0.9, 1.1, 1.8, 2.1, 2.8, 3.2 and
        // 3.8 lengths, which is a, b, b, c, c, a, a.
        Assert.Equal("abbccaa", string.Concat(((float[])[0.5f, 0.2f, 0.7f, 0.3f, 0.7f, 0.4f, 0.6f]).Select(share =>
        {
            Run(share * length);
            return Source.IsPlaying ? Source.Clip.Name : "-";
        })));
        Assert.True(Find("Lamp").IsActive && Find<SceneryMotion>("Record").Enabled);
    }

    [Fact]
    public void A_clip_is_heard_to_its_end_on_a_device_that_has_fallen_behind()
    {
        EnterWith("a", "b");
        var length = Source.Clip!.Length;
        Press(AudioControlMode.PlayOrPause);

        // The sound stands still, and the player is not told.
        Source.Pause();
        Run(0.5f * length);
        Source.Play();

        // Counted by the clock, 1.3 lengths have passed and b would be due. The sound itself is at
        // 0.8, so a must go on until the next run takes it past its end.
        Run(0.8f * length);
        Assert.Equal("a", Source.Clip.Name);
        Run(0.4f * length);
        Assert.Equal(("b", true), (Source.Clip.Name, Source.IsPlaying));
    }

    /// <summary>
    /// From a, Next leads to b, and Resume steps back past the start to c. With a single clip, Next
    /// starts that clip again.
    /// </summary>
    [Theory]
    [InlineData(AudioControlMode.Next, "b", "a", "b", "c")]
    [InlineData(AudioControlMode.Resume, "c", "a", "b", "c")]
    [InlineData(AudioControlMode.Next, "a", "a")]
    public void Skipping_plays_a_clip_from_its_start_also_from_a_pause(
        AudioControlMode mode, string expected, params string[] clips)
    {
        EnterWith(clips);
        Press(AudioControlMode.PlayOrPause);
        Run(0.5f * Source.Clip!.Length);
        Press(AudioControlMode.PlayOrPause);

        Press(mode);

        Assert.Equal((expected, true, 0f), (Source.Clip.Name, Source.IsPlaying, Source.Time));
    }

    private void EnterWith(params string[] clips)
    {
        var (radio, lamp, record) = (Thing("Radio"), Thing("Lamp"), Thing("Record").AddComponent<SceneryMotion>());
        var player = radio.AddComponent(new AudioPlayer
        {
            Source = radio.AddComponent<AudioSource>(),
            Clips = [.. clips.Select(name => new AudioClip(name, Sound))],
            PlayEvent = new() { Shows = [lamp], Enables = [record] },
            PauseEvent = new() { Hides = [lamp], Disables = [record] },
        });
        // Each spot is named after its mode, which is how Press finds it.
        foreach (var mode in Enum.GetValues<AudioControlMode>())
            Volume($"{mode}", default, new RepeatableInteractionSpot(), new AudioAction { AudioPlayer = player, Mode = mode });

        Enter();
    }

    private void Press(AudioControlMode mode) => Find<InteractionSpot>($"{mode}").ExecuteInteraction();
}
