using System.Runtime.InteropServices;
using NVorbis;
using SDL;
using static SDL.SDL3;

namespace Kelvo.Engine.Sound;

/// <summary>
/// One playing of a clip, decoded ahead of time. The device takes the samples from a stream; without one they are taken as time
/// passes, so that a silent program keeps the same time.
/// </summary>
internal sealed unsafe class Playback(AudioClip clip, float volume) : IDisposable
{
    /// <summary>The main thread may stall for this long before the sound does.</summary>
    private const float SecondsAhead = 2;

    /// <summary>A change of volume, a pause and a stop take this long, since a leap in the samples clicks.</summary>
    private const float FadeSeconds = 0.01f;

    private readonly float[] buffer = new float[4096];

    /// <summary>What was decoded and has not been played, at full volume.</summary>
    private readonly List<float> ahead = [];

    private VorbisReader? reader = clip.Open();
    private long samplesDecoded;
    private double samplesDue;

    private SDL_AudioDeviceID device;
    private SDL_AudioStream* stream;

    /// <summary>How many samples of <see cref="ahead"/> are in the stream.</summary>
    private int samplesPut;

    /// <summary>The volume that the device has reached. What is in the stream goes from there to <see cref="volume"/>.</summary>
    private float volumeHeard = volume;

    private float volume = volume;

    /// <summary>Gets the samples that no device has taken, for tests.</summary>
    public Action<ReadOnlySpan<float>>? Unheard { get; set; }

    public float Seconds => (float)((double)(samplesDecoded - ahead.Count) / SamplesPerSecond);

    public bool HasEnded => reader is null && ahead.Count == 0;

    private int SamplesPerSecond => clip.SampleRate * clip.Channels;

    private int FadeSamples => (int)(FadeSeconds * clip.SampleRate) * clip.Channels;

    public void Advance(float seconds, float volume, bool loops)
    {
        FindDevice();
        DropPlayed();
        while (reader is not null && ahead.Count < SecondsAhead * SamplesPerSecond)
            Decode(loops);

        // After a long stall a device too would have played no more than this.
        if (stream is null)
            Drain(MathF.Min(seconds, SecondsAhead), volume);
        else if (volume != this.volume)
            ChangeTo(volume, ahead.Count);
        else
            Put(ahead.Count);
    }

    public void Pause()
    {
        FindDevice();
        if (stream is not null)
            ChangeTo(0, FadeSamples);
    }

    public void Dispose()
    {
        Pause();
        if (stream is not null)
            Speaker.Leave(stream);

        reader?.Dispose();
    }

    private void FindDevice()
    {
        var found = Speaker.Find();
        if (found == device)
            return;

        if (device != 0)
            FadeInNext();

        device = found;
        samplesPut = 0;
        stream = null;
        if (device == 0)
            return;

        var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = clip.Channels, freq = clip.SampleRate };
        stream = SDL_CreateAudioStream(&format, &format);
        SDL_BindAudioStream(device, stream);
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

        ahead.AddRange(buffer.AsSpan(0, count));
        samplesDecoded += count;
        if (count > 0)
            return;

        reader!.Dispose();
        reader = loops && samplesDecoded > 0 ? clip.Open() : null;
    }

    private void DropPlayed()
    {
        var played = stream is null ? 0 : samplesPut - SDL_GetAudioStreamQueued(stream) / sizeof(float);
        if (played == 0)
            return;

        ahead.RemoveRange(0, played);
        samplesPut -= played;
        volumeHeard = volume;
    }

    /// <summary>Takes back what the device has not played, and gives it so many samples of that at the new volume.</summary>
    private void ChangeTo(float volume, int samples)
    {
        SDL_LockAudioStream(stream);
        DropPlayed();
        SDL_ClearAudioStream(stream);
        samplesPut = 0;
        this.volume = volume;
        Put(Math.Min(samples, ahead.Count));
        SDL_UnlockAudioStream(stream);
    }

    private void Put(int end)
    {
        // The device must not come for a part of it, and play silence after that.
        SDL_LockAudioStream(stream);
        while (samplesPut < end)
        {
            var samples = CopyAtVolume(samplesPut, end);
            fixed (float* first = samples)
                SDL_PutAudioStreamData(stream, (nint)first, samples.Length * sizeof(float));

            samplesPut += samples.Length;
        }

        // Nothing follows for now, and the resampler must not wait for it.
        if (reader is null || end < ahead.Count)
            SDL_FlushAudioStream(stream);

        SDL_UnlockAudioStream(stream);
    }

    private Span<float> CopyAtVolume(int start, int end)
    {
        var samples = buffer.AsSpan(0, Math.Min(end - start, buffer.Length));
        CollectionsMarshal.AsSpan(ahead).Slice(start, samples.Length).CopyTo(samples);
        for (var i = 0; i < samples.Length; i++)
            samples[i] *= float.Lerp(volumeHeard, volume, MathF.Min((float)(start + i) / FadeSamples, 1));

        return samples;
    }

    private void Drain(float seconds, float volume)
    {
        this.volume = volume;
        volumeHeard = volume;
        samplesDue += (double)seconds * SamplesPerSecond;
        while (samplesDue >= clip.Channels && ahead.Count > 0)
        {
            var samples = CopyAtVolume(0, Math.Min((int)samplesDue / clip.Channels * clip.Channels, ahead.Count));
            Unheard?.Invoke(samples);
            ahead.RemoveRange(0, samples.Length);
            samplesDue -= samples.Length;
        }

        FadeInNext();
    }

    /// <summary>A device that comes in the middle of the clip begins in silence.</summary>
    private void FadeInNext()
    {
        volume = 0;
        volumeHeard = 0;
    }
}
