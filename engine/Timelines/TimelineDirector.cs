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

    private List<TimelineMarker>? markers;
    private double evaluatedTime = -1;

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

    /// <summary>Starts at <see cref="Time"/>; a timeline that is playing plays on.</summary>
    public void Play()
    {
        if (IsPlaying || !IsActiveAndEnabled)
            return;

        IsPlaying = true;
        markers = null;
        Evaluate();
    }

    /// <summary>Lets go of everything, and goes back to the start.</summary>
    public void Stop()
    {
        var wasPlaying = IsPlaying;
        IsPlaying = false;
        Time = 0;
        evaluatedTime = -1;
        Tracks.ForEach(static track => track.Stop());
        if (wasPlaying)
            Stopped.Invoke(this);
    }

    /// <summary>Shows the timeline at <see cref="Time"/>, and tells of the markers since the time that it showed last.</summary>
    public void Evaluate()
    {
        var duration = Duration;
        var (from, to) = (evaluatedTime, Time);
        var loops = Wrap == TimelineWrap.Loop && duration > 0;
        evaluatedTime = to;
        var shown = loops ? to % duration : Wrap == TimelineWrap.Hold ? Math.Min(to, duration - Instant) : to;
        foreach (var track in Tracks)
            track.Evaluate(shown);

        foreach (var marker in Markers)
        {
            var lastPassing = marker.Time + (loops ? Math.Max(0, Math.Floor((to - marker.Time) / duration)) * duration : 0);

            // A receiver may stop the timeline.
            if (from < lastPassing && lastPassing <= to && evaluatedTime == to)
                Tell(marker);
        }

        if (IsPlaying && Wrap == TimelineWrap.None && Time >= duration)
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

    private void Tell(TimelineMarker marker)
    {
        foreach (var receiver in (MarkerReceiver ?? Owner).GetComponents<IMarkerReceiver>())
            Callback.Run(() => receiver.OnMarker(this, marker));
    }
}
