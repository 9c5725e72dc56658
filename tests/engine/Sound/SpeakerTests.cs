using System.Diagnostics;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Sound;
using SDL;
using static SDL.SDL3;

namespace Kelvo.Engine.Tests.Sound;

/// <summary>Here the device is a file, which SDL fills as fast as a device would play.</summary>
public sealed class SpeakerTests : IDisposable
{
    private readonly TestHost host = new();
    private readonly string recording = Path.GetTempFileName();
    private readonly AudioSource source;

    public SpeakerTests()
    {
        SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "disk");
        SDL_SetHint(SDL_HINT_AUDIO_DISK_OUTPUT_FILE, recording);
        Speaker.IsWanted = true;
        source = new SceneObject("Radio").AddComponent(new AudioSource { Clip = new("Tones", SoundTests.TwoTones) });
    }

    public void Dispose()
    {
        Speaker.IsWanted = false;
        Speaker.Close();
        SDL_ResetHint(SDL_HINT_AUDIO_DRIVER);
        SDL_ResetHint(SDL_HINT_AUDIO_DISK_OUTPUT_FILE);
        host.Dispose();
        File.Delete(recording);
    }

    [Fact]
    public void Nothing_clicks_when_a_sound_changes_its_volume_pauses_goes_on_or_stops()
    {
        source.Play();
        Record(seconds: 0.2f);
        source.Volume = 0.3f;
        Record(seconds: 0.2f);
        source.Volume = 1;
        Record(seconds: 0.2f);
        source.Pause();
        Record(seconds: 0.2f);
        source.Play();
        Record(seconds: 0.2f);
        source.Stop();
        Record(seconds: 0.2f);
        Speaker.Close();

        // Of the two channels, the left one's tone climbs by 0.031 at most from sample to sample, and a click by up to 0.5.
        var samples = MemoryMarshal.Cast<byte, float>(File.ReadAllBytes(recording)).ToArray();
        var left = samples.Where((_, i) => i % 2 == 0).ToArray();
        Assert.InRange(left.Zip(left.Skip(1), (a, b) => Math.Abs(a - b)).Max(), 0.03f, 0.09f);
        Assert.Equal(0, left[^1]);
    }

    [Theory]
    [InlineData("/dev/full")]
    [InlineData("/missing/device")]
    public void A_device_that_was_lost_or_missing_is_used_once_it_is_there(string broken)
    {
        SDL_SetHint(SDL_HINT_AUDIO_DISK_OUTPUT_FILE, broken);
        source.Loops = true;
        source.Play();
        host.Step(60);
        Assert.Equal(0, new FileInfo(recording).Length);

        SDL_SetHint(SDL_HINT_AUDIO_DISK_OUTPUT_FILE, recording);
        Record(seconds: 0.2f);

        // The device is silent until the frame that opened it has given it the sound, and that may have taken all this time.
        Record(seconds: 0.2f);
        Assert.True(source.IsPlaying);

        // On Windows nobody can read it before.
        Speaker.Close();
        Assert.Contains(File.ReadAllBytes(recording), value => value != 0);
    }

    [Fact]
    public void A_sound_server_that_never_answers_holds_nothing_up_and_sound_joins_once_it_is_gone()
    {
        var address = Path.GetTempFileName();
        File.Delete(address);
        SDL_setenv_unsafe("PULSE_SERVER", $"unix:{address}", overwrite: 1);
        source.Loops = true;
        using (var server = new Socket(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified))
        {
            server.Bind(new UnixDomainSocketEndPoint(address));
            server.Listen();
            source.Play();
            Record(seconds: 0.2f);

            // So far the chosen driver was another one.
            Speaker.Close();
            SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "pulseaudio,disk");
            var start = Stopwatch.GetTimestamp();
            host.Step(60);
            Assert.InRange(Stopwatch.GetElapsedTime(start).TotalSeconds, 0, 15);
        }

        File.Delete(address);
        Record(seconds: 0.2f);
    }

    /// <summary>Tells the speaker of lost devices, as a window does in every frame: SDL's thread may find out late.</summary>
    private static void ReadEvents()
    {
        const SDL_EventType Loss = SDL_EventType.SDL_EVENT_AUDIO_DEVICE_REMOVED;
        SDL_PumpEvents();
        var losses = new SDL_Event[8];
        var count = SDL_PeepEvents(losses, SDL_EventAction.SDL_GETEVENT, Loss, Loss);
        foreach (var loss in losses.Take(count))
            Speaker.Miss(loss.adevice.which);
    }

    private void Record(float seconds)
    {
        var end = new FileInfo(recording).Length + seconds * 44100 * 2 * sizeof(float);
        host.StepUntil(() =>
        {
            ReadEvents();
            return new FileInfo(recording).Length >= end;
        }, timeoutSeconds: 20);
    }
}
