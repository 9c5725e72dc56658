using System.Collections;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Sound;

namespace Kelvo.Studio.World.WorldActions.Audio;

/// <summary>Once started, plays its clips one after the other without end. Only the own client hears it.</summary>
public sealed class AudioPlayer : Component
{
    private RunningTask? playing;

    [Setting]
    public AudioSource? Source { get => field.OrNull(); set; }

    [Setting]
    public AudioClip[] Clips { get; set; } = [];

    /// <summary>Raised when the music starts, goes on, or moves to another clip.</summary>
    [Setting]
    public SceneEvent PlayEvent { get; set; } = new();

    [Setting]
    public SceneEvent PauseEvent { get; set; } = new();

    public int Index { get; set => field = Util.LoopArrayIndex(value, Clips); }

    public void PlayOrPause()
    {
        if (Source is not { IsPlaying: true })
        {
            PlaySound();
            return;
        }

        playing?.Stop();
        Source.Pause();
        PauseEvent.Invoke();
    }

    public void Next() => PlayClip(Index + 1);

    /// <summary>Goes back one clip.</summary>
    public void Resume() => PlayClip(Index - 1);

    public void PlaySound()
    {
        playing?.Stop();
        if (Source is not { Clip: { } clip } source)
            return;

        playing = StartTask(PlayToEnd(source, clip));
        PlayEvent.Invoke();
    }

    protected override void OnCreated() => Source?.Clip = Clips.FirstOrDefault();

    private void PlayClip(int index)
    {
        Index = index;
        Source?.Clip = Clips.ElementAtOrDefault(Index);
        PlaySound();
    }

    private IEnumerator PlayToEnd(AudioSource source, AudioClip clip)
    {
        source.Play();

        // Sound runs on through a slow frame, of which the scene's time counts only a part.
        yield return Wait.RealSeconds(clip.Length - source.Time);

        // The device keeps a time of its own; where it has fallen behind, the last notes are still to come.
        while (source is { IsPlaying: true, Loops: false })
            yield return null;

        Next();
    }
}
