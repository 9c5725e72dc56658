/*
 * Checks playback without a sound device: the host is stepped by hand, and the tests read the
 * source's position or collect the samples it gives out. The clip lasts two seconds, which the
 * expected times are reckoned from.
 */
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Sound;

namespace Kelvo.Engine.Tests.Sound;

public sealed class SoundTests : IDisposable
{
    private const int Rate = 44100;

    private readonly TestHost host = new();
    private readonly AudioSource source;

    public SoundTests() => source = new SceneObject("Radio").AddComponent(new AudioSource { Clip = new("Tones", TwoTones) });

    /// <summary>Two seconds of 440 Hz at half the range on the left, and of 660 Hz at a quarter on the right.</summary>
    public static byte[] TwoTones => File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "Sound/two-tones.ogg"));

    public void Dispose() => host.Dispose();

    [Fact]
    public void The_stream_gives_every_sample_once_at_its_volume_across_a_pause()
    {
        var samples = new List<float>();
        source.Volume = 0.5f;
        source.Play();
        // The playback exists only after Play, and the listener must be set before the first step
        // to miss nothing.
        source.Playback!.Unheard = taken => samples.AddRange(taken);
        host.Step(7, 0.1f);
        source.Pause();
        host.Step(5, 0.1f);
        Assert.False(source.IsPlaying);
        Assert.Equal(0.7f, source.Time, 1e-3f);

        source.Play();
        // With the 0.7 seconds from before, 1.4 more pass the end at 2. The count is two channels
        // times two seconds times the rate.
        host.Step(14, 0.1f);
        Assert.Equal((false, 0, 2 * 2 * Rate), (source.IsPlaying, source.Time, samples.Count));
        for (var i = Rate / 10; i < 2 * Rate - Rate / 10; i++)
        {
            // Left and right samples alternate. The volume of 0.5 halves the tones' 0.5 and 0.25.
            // A tenth of a second at either end is left out of the comparison.
            Assert.Equal(0.25 * Math.Sin(Math.Tau * 440 * i / Rate), samples[2 * i], 0.02);
            Assert.Equal(0.125 * Math.Sin(Math.Tau * 660 * i / Rate), samples[2 * i + 1], 0.02);
        }
    }

    [Fact]
    public void A_loop_goes_on_and_a_clip_that_is_set_starts_at_its_beginning()
    {
        source.Loops = true;
        source.Play();
        host.Step(45, 0.1f);
        Assert.True(source.IsPlaying);
        // After 4.5 seconds two rounds of 2 are over, which leaves 0.5.
        Assert.Equal(0.5f, source.Time, 1e-3f);

        // Setting even the same clip rewinds, or the time below would be 0.6.
        source.Clip = source.Clip;
        source.Play();
        host.Step(1, 0.1f);
        Assert.Equal(0.1f, source.Time, 1e-3f);
    }

    [Fact]
    public void A_silent_loop_does_not_make_up_for_a_long_sleep()
    {
        source.Loops = true;
        source.Play();
        // A single frame of 101 seconds. Had it been made up for, the loop would stand at 1 and
        // end at 1.5, not at 0.5.
        host.Step(1, 101);
        host.Step(5, 0.1f);
        Assert.Equal(0.5f, source.Time, 1e-3f);
    }

    [Fact]
    public void A_damaged_sound_is_refused_by_name_or_plays_to_an_end()
    {
        // The fixed seed repeats the same damage in every run.
        var random = new Random(1);
        for (var i = 0; i < 60; i++)
        {
            // TwoTones reads the file anew each time, so damage does not pile up. Even rounds keep
            // the full length, odd ones cut it.
            var bytes = i % 2 == 0 ? TwoTones : TwoTones[..random.Next(1, TwoTones.Length)];
            bytes[random.Next(bytes.Length)] ^= 0x55;
            if (Record.Exception(() => source.Clip = new AudioClip("Scratched", bytes)) is { } refusal)
            {
                Assert.Contains("Scratched", Assert.IsType<InvalidDataException>(refusal).Message);
                continue;
            }

            source.Play();
            // Three seconds outlast the whole clip, so whatever was accepted must have ended.
            host.Step(10, 0.3f);
            Assert.False(source.IsPlaying);
        }

        Assert.All(host.Errors, error => Assert.Contains("Scratched", error.Text));
    }
}
