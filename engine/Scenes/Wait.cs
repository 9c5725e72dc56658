using Kelvo.Engine.Hosting;

namespace Kelvo.Engine.Scenes;

/// <summary>What a stepped task yields to sleep longer than a frame. The time counts from when the wait is made.</summary>
public sealed class Wait
{
    private readonly Func<bool> isOver;

    private Wait(Func<bool> isOver) => this.isOver = isOver;

    internal bool IsOver => isOver();

    public static Wait Seconds(float seconds)
    {
        var end = Time.Now + seconds;
        return new Wait(() => Time.Now >= end);
    }

    public static Wait RealSeconds(float seconds)
    {
        var end = Time.RealNow + seconds;
        return new Wait(() => Time.RealNow >= end);
    }

    public static Wait Until(Func<bool> condition) => new(condition);
}
