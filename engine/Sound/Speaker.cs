using Kelvo.Engine.Hosting;
using SDL;
using static SDL.SDL3;

namespace Kelvo.Engine.Sound;

/// <summary>The desktop's sound device, opened for the first sound of a window, and again after it was lost.</summary>
internal static unsafe class Speaker
{
    /// <summary>
    /// Some 90 ms, short enough for music to start and pause. Half of it leaves four times as many gaps when all cores are busy,
    /// and SDL's own choice of 16 ms far more.
    /// </summary>
    private const string FramesAtOnce = "4096";

    /// <summary>
    /// That of our music. At another rate SDL would resample it, and each change of volume would crackle, since taking back what
    /// has not been played makes the resampler forget the samples before.
    /// </summary>
    private const int Rate = 44100;

    private const double ShortestWait = 1;
    private const double LongestWait = 30;

    private static readonly List<nint> endingStreams = [];
    private static SDL_AudioDeviceID device;
    private static double nextTry;
    private static double wait = ShortestWait;

    /// <summary>Only a window has sound, unless a test asks for it.</summary>
    public static bool IsWanted { get => field || WindowHost.Current is not null; set; }

    /// <summary>The device, or 0 while there is none, which is no error. Whoever plays asks in every frame.</summary>
    public static SDL_AudioDeviceID Find()
    {
        if (device != 0 && !HasDevices())
            Close();
        else if (device == 0 && IsWanted && Time.RealNow >= nextTry && !PulseAudio.IsSilent())
            Open();

        endingStreams.RemoveAll(DestroyIfPlayed);
        return device;
    }

    /// <summary>Leaves a stream to the device until the rest of it has been played.</summary>
    public static void Leave(SDL_AudioStream* stream) => endingStreams.Add((nint)stream);

    /// <summary>Destroys all streams too.</summary>
    public static void Close()
    {
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        endingStreams.Clear();
        device = 0;
        nextTry = 0;
    }

    /// <summary>
    /// This stays on the main thread, though it takes a moment: reading events looks into SDL's sound driver, and crashes if
    /// another thread gives one up meanwhile.
    /// </summary>
    private static void Open()
    {
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, FramesAtOnce);
        if (SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
        {
            var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = Rate };
            device = SDL_OpenAudioDevice(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format);
            if (device != 0)
            {
                // While a sound server restarts, SDL's next driver would take the sound card away from it.
                SDL_SetHint(SDL_HINT_AUDIO_DRIVER, SDL_GetCurrentAudioDriver());
                wait = ShortestWait;
                return;
            }

            // Another driver may have a device the next time.
            Close();
        }

        nextTry = Time.RealNow + wait;
        wait = Math.Min(2 * wait, LongestWait);
    }

    private static bool HasDevices()
    {
        int count;
        SDL_free(SDL_GetAudioPlaybackDevices(&count));
        return count > 0;
    }

    private static bool DestroyIfPlayed(nint stream)
    {
        if (SDL_GetAudioStreamQueued((SDL_AudioStream*)stream) > 0)
            return false;

        SDL_DestroyAudioStream((SDL_AudioStream*)stream);
        return true;
    }
}
