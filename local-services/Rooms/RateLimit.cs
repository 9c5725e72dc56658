using System.Diagnostics;

namespace Kelvo.LocalServices;

/// <summary>A token bucket for one kind of message from one client.</summary>
internal sealed class RateLimit(double perSecond, double burst)
{
    private double spent;
    private long checkedAt = Stopwatch.GetTimestamp();

    public bool TryTake()
    {
        var now = Stopwatch.GetTimestamp();
        spent = Math.Max(0, spent - Stopwatch.GetElapsedTime(checkedAt, now).TotalSeconds * perSecond);
        checkedAt = now;
        if (spent + 1 > burst)
            return false;

        spent++;
        return true;
    }
}
