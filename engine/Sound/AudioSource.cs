using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Sound;

/// <summary>Plays a clip, equally loud wherever its object is. It stops when it is disabled.</summary>
public sealed class AudioSource : Component, IUpdate
{
    /// <summary>Setting a clip, also the same one, stops the sound; the next <see cref="Play"/> begins at the start.</summary>
    [Setting]
    public AudioClip? Clip
    {
        get => field.OrNull();
        set
        {
            Stop();
            field = value;
        }
    }

    /// <summary>The loudness from 0 to 1.</summary>
    [Setting]
    public float Volume { get; set; } = 1;

    [Setting]
    public bool Loops { get; set; }

    public bool IsPlaying { get; private set; }

    /// <summary>How many seconds of the clip have been played.</summary>
    public float Time => Playback is { } playback && Clip is { Length: > 0 } clip ? playback.Seconds % clip.Length : 0;

    internal Playback? Playback { get; private set; }

    private float Loudness => Volume > 0 ? MathF.Min(Volume, 1) : 0;

    /// <summary>Plays on where the clip was paused, or else from its start.</summary>
    public void Play()
    {
        if (IsPlaying || !IsActiveAndEnabled || Clip is not { } clip)
            return;

        IsPlaying = true;
        Playback ??= new Playback(clip, Loudness);
        Advance(0);
    }

    public void Pause()
    {
        IsPlaying = false;
        Playback?.Pause();
    }

    public void Stop()
    {
        IsPlaying = false;
        Playback?.Dispose();
        Playback = null;
    }

    public void Update()
    {
        if (IsPlaying)
            Advance(Hosting.Time.RealDelta);
    }

    protected override void OnDisabled() => Stop();

    private void Advance(float seconds)
    {
        Playback!.Advance(seconds, Loudness, Loops);
        if (Playback.HasEnded || Clip is null)
            Stop();
    }
}
