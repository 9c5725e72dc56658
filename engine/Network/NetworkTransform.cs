using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Network;

/// <summary>
/// Lets the other members' copies follow the object's world pose. They replay the poses by the owner's clock, a little late,
/// so that they move evenly however unevenly the messages come.
/// </summary>
public sealed class NetworkTransform : Component, IStreamed, IUpdate
{
    /// <summary>The replay stays behind the newest pose by the time until the next, and by these seconds more.</summary>
    private const double Spare = 0.1;

    private const double ShortestInterval = 0.1;
    private const double LongestInterval = 0.6;

    /// <summary>A replay that is more seconds off than this starts anew.</summary>
    private const double LargestError = 0.5;

    /// <summary>A step of more metres is not walked but shown as a leap.</summary>
    private const float LongestStep = 5;

    private const int MostWaiting = 32;

    private readonly Queue<Sample> waiting = new(MostWaiting);
    private Sample? passed;
    private double newest;
    private bool hasNews;
    private double playhead = double.NegativeInfinity;
    private double pace = 1;

    /// <summary>The recent mean time between two poses. An owner who draws few frames sends few.</summary>
    private double interval = ShortestInterval;

    /// <summary>Where the copies are to be, in metres from the owner's object.</summary>
    public Vector3 Offset { get; set; }

    public void WriteState(ValueWriter state)
    {
        // The frame has not moved anything yet, so this is the pose of the one before.
        state.Write((int)(long)((Time.RealNow - Time.RealDelta) * 1000));
        state.WritePose(Transform.Position + Offset, Transform.Rotation);
    }

    public void ReadState(ValueReader state)
    {
        var seconds = state.ReadInt() / 1000.0;
        var (position, rotation) = state.ReadPose();
        if (waiting.Count == MostWaiting)
            passed = waiting.Dequeue();

        if (passed is not null)
            interval = double.Lerp(interval, Math.Clamp(seconds - newest, ShortestInterval, LongestInterval), 0.1);

        waiting.Enqueue(new Sample(seconds, position, rotation));
        passed ??= waiting.Peek();
        newest = seconds;
        hasNews = true;
    }

    public void Update()
    {
        if (passed is not { } from)
            return;

        AdvancePlayhead();
        while (waiting.TryPeek(out var next) && next.Seconds <= playhead)
            from = waiting.Dequeue();

        passed = from;
        var isMoving = waiting.TryPeek(out var to) && playhead > from.Seconds
            && Vector3.Distance(from.Position, to.Position) <= LongestStep;
        var share = isMoving ? (float)((playhead - from.Seconds) / (to.Seconds - from.Seconds)) : 0;
        Transform.Position = isMoving ? Vector3.Lerp(from.Position, to.Position, share) : from.Position;
        Transform.Rotation = isMoving ? Quaternion.Slerp(from.Rotation, to.Rotation, share) : from.Rotation;
    }

    /// <summary>Goes by the newest pose of the frame: after a long frame, the others have only waited to be read.</summary>
    private void AdvancePlayhead()
    {
        playhead += Time.RealDelta * pace;
        if (!hasNews)
            return;

        hasNews = false;
        var due = newest - interval - Spare;
        if (Math.Abs(due - playhead) > LargestError)
            playhead = due;

        pace = 1 + Math.Clamp(due - playhead, -0.1, 0.1);
    }

    private readonly record struct Sample(double Seconds, Vector3 Position, Quaternion Rotation);
}
