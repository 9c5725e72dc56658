using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Timelines;

/// <summary>What a timeline does at its end.</summary>
public enum TimelineWrap
{
    /// <summary>It stops.</summary>
    None,

    /// <summary>It stays at its last moment.</summary>
    Hold,

    Loop,
}

/// <summary>
/// Plays tracks of clips, and tells of the <see cref="TimelineMarker"/>s on its object as it passes them. The timeline is its
/// settings, so it is copied and stored with the objects that it refers to.
/// </summary>
public sealed class TimelineDirector : Component, IUpdate
{
    private const double Instant = 1e-6;
    private const double BeforeStart = -1;

    private List<TimelineMarker>? markers;
    private double round;
    private double reachedInRound = BeforeStart;

    [Setting]
    public List<TimelineTrack> Tracks { get; set; } = [];

    [Setting]
    public TimelineWrap Wrap { get; set; }

    [Setting]
    public bool PlaysOnStart { get; set; }

    /// <summary>Whether its owner moves <see cref="Time"/> and calls <see cref="Evaluate"/>, instead of each frame.</summary>
    [Setting]
    public bool IsManual { get; set; }

    /// <summary>The object whose <see cref="IMarkerReceiver"/>s hear of the markers; without one, the director's own.</summary>
    [Setting]
    public SceneObject? MarkerReceiver { get => field.OrNull(); set; }

    /// <summary>The seconds since the start; a loop keeps counting.</summary>
    public double Time { get; set; }

    public bool IsPlaying { get; private set; }

    /// <summary>Raised when a playing timeline ends or is stopped.</summary>
    public Signal<TimelineDirector> Stopped { get; } = new();

    /// <summary>The end of the last clip or marker.</summary>
    public double Duration
    {
        get
        {
            var end = Markers is [.., var last] ? last.Time : 0;
            foreach (var track in Tracks)
            {
                foreach (var clip in track.Clips)
                    end = Math.Max(end, clip.End);
            }

            return end;
        }
    }

    private List<TimelineMarker> Markers => markers ??= [.. Owner.GetComponents<TimelineMarker>().OrderBy(marker => marker.Time)];

    /// <summary>Starts at <see cref="Time"/>, or anew when that has passed the end; a timeline that plays plays on.</summary>
    public void Play()
    {
        if (IsPlaying || !IsActiveAndEnabled)
            return;

        markers = null;
        if (Wrap == TimelineWrap.None && reachedInRound >= Duration)
            Stop();

        IsPlaying = true;
        Evaluate();
    }

    /// <summary>Lets go of everything, and goes back to the start.</summary>
    public void Stop()
    {
        Time = 0;
        reachedInRound = BeforeStart;
        End();
    }

    /// <summary>Shows the timeline at <see cref="Time"/>, and tells of the markers since the time that it showed last.</summary>
    public void Evaluate()
    {
        var duration = Duration;
        var time = Time;
        if (Wrap == TimelineWrap.Loop && duration > 0)
        {
            var formerRound = round;
            round = Math.Floor(time / duration);
            time = Math.Max(0, time - round * duration);
            if (round > formerRound && reachedInRound >= 0 && !FinishRound(duration))
                return;
        }

        var shown = Wrap == TimelineWrap.Hold ? Math.Min(time, duration - Instant) : time;
        if (!Reach(time, shown) || !IsPlaying || Wrap != TimelineWrap.None || time < duration)
            return;

        // The owner of a manual director may go on counting, which from the start would play it all again.
        if (IsManual)
            End();
        else
            Stop();
    }

    public void Update()
    {
        if (!IsPlaying || IsManual)
            return;

        Time += Hosting.Time.Delta;
        Evaluate();
    }

    protected override void OnStarted()
    {
        if (PlaysOnStart)
            Play();
    }

    protected override void OnDisabled() => Stop();

    private void End()
    {
        var wasPlaying = IsPlaying;
        IsPlaying = false;
        StopTracks();
        if (wasPlaying)
            Stopped.Invoke(this);
    }

    private void StopTracks() => Tracks.ForEach(static track => track.Stop());

    private bool FinishRound(double duration)
    {
        if (!Reach(duration, shown: duration - Instant))
            return false;

        StopTracks();
        reachedInRound = BeforeStart;
        return true;
    }

    /// <returns>False when a track or a marker's receiver has stopped the timeline, which ends the evaluation.</returns>
    private bool Reach(double time, double shown)
    {
        var from = reachedInRound;
        reachedInRound = time;
        foreach (var track in Tracks)
        {
            if (reachedInRound == time)
                track.Evaluate(shown);
        }

        foreach (var marker in Markers)
        {
            if (from < marker.Time && marker.Time <= time && reachedInRound == time)
                Tell(marker);
        }

        return reachedInRound == time;
    }

    private void Tell(TimelineMarker marker)
    {
        foreach (var receiver in (MarkerReceiver ?? Owner).GetComponents<IMarkerReceiver>())
            Callback.Run(() => receiver.OnMarker(this, marker));
    }
}
