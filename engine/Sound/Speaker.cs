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

    /// <summary>
    /// How long the device must be gone before SDL's sound is closed. By then SDL has gone on with another, or all is quiet: its
    /// threads leave notes about each change for the next time that events are read, and one found after the close is a crash.
    /// </summary>
    private const double Grace = 3;

    private const double ShortestWait = 1;
    private const double LongestWait = 30;

    private static readonly List<nint> endingStreams = [];
    private static readonly List<SDL_AudioDeviceID> lostDevices = [];
    private static SDL_AudioDeviceID device;
    private static double? lostSince;
    private static double nextTry;
    private static double wait = ShortestWait;

    /// <summary>Only a window has sound, unless a test asks for it.</summary>
    public static bool IsWanted { get => field || WindowHost.Current is not null; set; }

    /// <summary>The device, or 0 while there is none, which is no error. Whoever plays asks in every frame.</summary>
    public static SDL_AudioDeviceID Find()
    {
        // SDL forgets a lost device as soon as ours plays on another. A name tells nothing: the same card may be back.
        lostDevices.RemoveAll(static lost => Unsafe_SDL_GetAudioDeviceName(lost) is null);
        lostSince = device == 0 || lostDevices.Count == 0 ? null : lostSince ?? Time.RealNow;
        if (Time.RealNow > lostSince + Grace)
            Close();
        else if (device == 0 && IsWanted && Time.RealNow >= nextTry && !PulseAudio.IsSilent())
            Open();

        endingStreams.RemoveAll(DestroyIfPlayed);
        return device;
    }

    /// <summary>Must hear of each device that SDL has lost, or a sound that stays with it is silent for good.</summary>
    public static void Miss(SDL_AudioDeviceID lost) => lostDevices.Add(lost);

    /// <summary>Leaves a stream to the device until the rest of it has been played.</summary>
    public static void Leave(SDL_AudioStream* stream) => endingStreams.Add((nint)stream);

    /// <summary>Destroys all streams too.</summary>
    public static void Close()
    {
        SDL_PumpEvents();
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        endingStreams.Clear();
        device = 0;
        lostSince = null;
        nextTry = 0;
    }

    /// <summary>
    /// This stays on the main thread, though it takes a moment: reading events looks into SDL's sound driver, and crashes if
    /// another thread gives one up meanwhile.
    /// </summary>
    private static void Open()
    {
        // The last try leaves SDL's sound open, since a server that just starts or ends is not quiet.
        if (OpenDevice())
            return;

        // Another driver may have a device now.
        Close();
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, FramesAtOnce);

        // SDL's own first choice does not notice when PipeWire restarts, and stays silent.
        if (OperatingSystem.IsLinux() && SDL_GetHint(SDL_HINT_AUDIO_DRIVER) is null)
            SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "pulseaudio,pipewire,alsa,sndio,jack,dsp");

        if (SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO) && OpenDevice())
            return;

        nextTry = Time.RealNow + wait;
        wait = Math.Min(2 * wait, LongestWait);
    }

    private static bool OpenDevice()
    {
        var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = Rate };
        device = SDL_OpenAudioDevice(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format);
        if (device == 0)
            return false;

        // While a sound server restarts, SDL's next driver would take the sound card away from it.
        SDL_SetHint(SDL_HINT_AUDIO_DRIVER, SDL_GetCurrentAudioDriver());
        wait = ShortestWait;
        return true;
    }

    private static bool DestroyIfPlayed(nint stream)
    {
        if (SDL_GetAudioStreamQueued((SDL_AudioStream*)stream) > 0)
            return false;

        SDL_DestroyAudioStream((SDL_AudioStream*)stream);
        return true;
    }
}
