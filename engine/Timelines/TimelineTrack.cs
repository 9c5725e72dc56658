using Kelvo.Engine.Animation;
using Kelvo.Engine.Cameras;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Sound;

namespace Kelvo.Engine.Timelines;

/// <summary>What a track does while one of its clips lasts.</summary>
public enum TrackKind
{
    /// <summary>The binding is active, and between the clips it is not.</summary>
    Activation,

    /// <summary>The binding's <see cref="Animator"/> shows the state that has the clip's name, at the clip's time.</summary>
    Animation,

    /// <summary>The binding's <see cref="CameraBrain"/> shows the <see cref="VirtualCamera"/> of the clip's target.</summary>
    Camera,

    /// <summary>Each <see cref="ITimeControl"/> of the clip's target is told the clip's time.</summary>
    Control,

    /// <summary>The <see cref="AudioSource"/> of the clip's target plays, from its start.</summary>
    Sound,
}

/// <summary>One line of a <see cref="TimelineDirector"/>, with its clips in the order of their starts.</summary>
public sealed class TimelineTrack
{
    [Setting]
    public string Name { get; set; } = "";

    [Setting]
    public TrackKind Kind { get; set; }

    /// <summary>The object that the track works on. Like a clip's target it may be set later, and may be missing.</summary>
    [Setting]
    public SceneObject? Binding { get => field.OrNull(); set; }

    [Setting]
    public List<TimelineClip> Clips { get; set; } = [];

    internal void Evaluate(double time)
    {
        TimelineClip? earlier = null, current = null;
        foreach (var clip in Clips)
        {
            var isOn = time >= clip.Start && time < clip.End;
            if (isOn)
            {
                earlier = current;
                current = clip;
            }

            if (isOn || clip.IsOn)
                Play(clip, isOn, Math.Clamp(time - clip.Start, 0, Math.Max(clip.Duration, 0)));
        }

        if (Kind == TrackKind.Activation && Binding is { } switched)
            switched.IsActive = current is not null;
        else if (Kind == TrackKind.Camera)
            Direct(earlier, current, time);
    }

    /// <summary>Ends the clips that are on, and leaves things as they are.</summary>
    internal void Stop()
    {
        foreach (var clip in Clips)
        {
            if (clip.IsOn)
                Play(clip, isOn: false, time: null);
        }

        if (Kind == TrackKind.Camera)
            Direct(null, null, 0);
    }

    /// <param name="time">A clip that has run out is shown once more, at its end, so that it does not stop a frame short.</param>
    private void Play(TimelineClip clip, bool isOn, double? time)
    {
        var starts = !clip.IsOn;
        clip.IsOn = isOn;
        switch (Kind)
        {
            case TrackKind.Animation when time is { } seconds && Binding?.GetComponent<Animator>() is { } animator:
                animator.CrossFade(clip.Name, seconds: 0, startSeconds: (float)seconds);
                animator.Update(0);
                break;
            case TrackKind.Control when clip.Target is { } target:
                for (var i = 0; i < target.Components.Count; i++)
                {
                    if (target.Components[i] is ITimeControl control)
                        Callback.Run((control, starts, time, isOn), Control);
                }

                break;
            case TrackKind.Sound when (starts || !isOn) && clip.Target?.GetComponent<AudioSource>() is { } source:
                source.Stop();
                if (isOn)
                    source.Play();

                break;
        }
    }

    private static void Control((ITimeControl Control, bool Starts, double? Time, bool IsOn) call)
    {
        if (call.Starts)
            call.Control.OnControlStart();
        if (call.Time is { } time)
            call.Control.SetTime(time);
        if (!call.IsOn)
            call.Control.OnControlStop();
    }

    /// <summary>Where two clips overlap, the view glides from the earlier to the later.</summary>
    private void Direct(TimelineClip? earlier, TimelineClip? current, double time)
    {
        if (Binding?.GetComponent<CameraBrain>() is not { } brain)
            return;

        if (current is null)
        {
            brain.EndDirecting(this);
            return;
        }

        var share = earlier is null ? 1 : MathUtil.SmoothStep((float)((time - current.Start) / (earlier.End - current.Start)));
        brain.Direct(this, earlier?.Target?.GetComponent<VirtualCamera>(), current.Target?.GetComponent<VirtualCamera>(), share);
    }
}

/// <summary>A stretch of a <see cref="TimelineTrack"/>, in seconds.</summary>
public sealed class TimelineClip
{
    [Setting]
    public string Name { get; set; } = "";

    [Setting]
    public double Start { get; set; }

    [Setting]
    public double Duration { get; set; }

    [Setting]
    public SceneObject? Target { get => field.OrNull(); set; }

    public double End => Start + Duration;

    internal bool IsOn { get; set; }
}

/// <summary>A component that a clip of a <see cref="TrackKind.Control"/> track drives.</summary>
public interface ITimeControl
{
    void OnControlStart();

    /// <summary>Gets the seconds since the clip's start.</summary>
    void SetTime(double time);

    void OnControlStop();
}
