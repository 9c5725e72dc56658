using NVorbis;
using SDL;
using static SDL.SDL3;

namespace Kelvo.Engine.Sound;

/// <summary>
/// One playing of a clip: a decoder that keeps a stream filled. The device takes the samples from there; without one they are
/// taken as time passes, so that a silent program keeps the same time.
/// </summary>
internal sealed unsafe class Playback : IDisposable
{
    /// <summary>The main thread may stall for this long before the sound does.</summary>
    private const float SecondsAhead = 1;

    private readonly AudioClip clip;
    private readonly float[] buffer = new float[4096];
    private readonly SDL_AudioStream* stream;
    private VorbisReader? reader;
    private long samplesPut;
    private double samplesDue;
    private bool isHeard;

    public Playback(AudioClip clip)
    {
        this.clip = clip;
        reader = clip.Open();
        var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = clip.Channels, freq = clip.SampleRate };
        stream = SDL_CreateAudioStream(&format, &format);
    }

    /// <summary>Gets the samples that no device has taken, for tests.</summary>
    public Action<ReadOnlySpan<float>>? Unheard { get; set; }

    public float Seconds => (float)((double)(samplesPut - SamplesQueued) / SamplesPerSecond);

    public bool HasEnded => reader is null && SamplesQueued == 0;

    private int SamplesPerSecond => clip.SampleRate * clip.Channels;

    private int SamplesQueued => SDL_GetAudioStreamQueued(stream) / sizeof(float);

    public void Resume() => isHeard = Speaker.TryBind(stream);

    public void Pause() => SDL_UnbindAudioStream(stream);

    public void Advance(float seconds, float volume, bool loops)
    {
        SDL_SetAudioStreamGain(stream, volume);
        while (reader is not null && SamplesQueued < (SecondsAhead + seconds) * SamplesPerSecond)
            Decode(loops);

        if (!isHeard)
            Drain(seconds);
    }

    public void Dispose()
    {
        reader?.Dispose();
        SDL_DestroyAudioStream(stream);
    }

    private void Decode(bool loops)
    {
        var count = 0;
        try
        {
            count = reader!.ReadSamples(buffer, 0, buffer.Length);
        }
        catch (Exception error)
        {
            Log.Exception(new InvalidDataException($"The sound \"{clip.Name}\" is damaged, and ends early.", error));
            loops = false;
        }

        fixed (float* samples = buffer)
            SDL_PutAudioStreamData(stream, (nint)samples, count * sizeof(float));

        samplesPut += count;
        if (count > 0)
            return;

        reader!.Dispose();
        reader = loops && samplesPut > 0 ? clip.Open() : null;
        if (reader is null)
            SDL_FlushAudioStream(stream);
    }

    private void Drain(float seconds)
    {
        samplesDue += (double)seconds * SamplesPerSecond;
        while (samplesDue >= clip.Channels)
        {
            var wanted = Math.Min((int)samplesDue / clip.Channels * clip.Channels, buffer.Length);
            samplesDue -= wanted;
            fixed (float* samples = buffer)
            {
                var bytes = SDL_GetAudioStreamData(stream, (nint)samples, wanted * sizeof(float));
                Unheard?.Invoke(buffer.AsSpan(0, Math.Max(bytes, 0) / sizeof(float)));
            }
        }
    }
}
