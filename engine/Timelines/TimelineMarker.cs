using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Timelines;

/// <summary>
/// A moment of the <see cref="TimelineDirector"/> on the same object. A derived class adds what the moment means.
/// </summary>
public class TimelineMarker : Component
{
    /// <summary>The seconds since the timeline's start.</summary>
    [Setting]
    public double Time { get; set; }
}

/// <summary>A component that hears of each marker that a director passes.</summary>
public interface IMarkerReceiver
{
    void OnMarker(TimelineDirector director, TimelineMarker marker);
}
