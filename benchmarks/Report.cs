using System.Diagnostics;
using static System.FormattableString;

namespace Kelvo.Bench;

/// <summary>Takes one measure's figures and prints each beside its floor and its limit.</summary>
internal sealed class Report(string measure)
{
    private static readonly TimeSpan WarmUp = TimeSpan.FromSeconds(1.5);

    public bool IsOver { get; private set; }

    public static TimeSpan Time(Action action)
    {
        var start = Stopwatch.GetTimestamp();
        action();
        return Stopwatch.GetElapsedTime(start);
    }

    /// <summary>Times ours and the floor in turn, so that a noisy machine slows both, and compares the medians.</summary>
    public void Ratio(string what, double limit, Action ours, Action floor, int rounds = 21) =>
        RatioOfTimes(what, limit, () => Time(ours), () => Time(floor), rounds);

    /// <summary>Like <see cref="Ratio"/>, for work that times itself to leave its preparation out.</summary>
    public void RatioOfTimes(string what, double? limit, Func<TimeSpan> ours, Func<TimeSpan> floor, int rounds = 21)
    {
        // The runtime compiles hot code a second time, in the background; only that version is of interest.
        for (var warming = Stopwatch.StartNew(); warming.Elapsed < WarmUp;)
            _ = (ours(), floor());

        var times = Enumerable.Range(0, rounds).Select(_ => (Ours: ours(), Floor: floor())).ToList();
        var (ourTime, floorTime) = (Median(times.Select(time => time.Ours)), Median(times.Select(time => time.Floor)));
        var ratio = ourTime / floorTime;
        var figures = Invariant($"{ourTime,9:F3} ms / {floorTime,9:F3} ms = {ratio,6:F3}");
        if (limit is null)
            Note(what, figures);
        else
            Print(what, Invariant($"{figures}  limit {limit:0.###}"), !(ratio <= limit));
    }

    /// <summary>Reports something counted, such as bytes or layouts.</summary>
    public void Count(string what, long count, long limit, string unit) =>
        Print(what, Invariant($"{count,9} {unit}  limit {limit}"), count > limit);

    /// <summary>Reports a figure that has no limit yet.</summary>
    public void Note(string what, string figure) => Print(what, figure, isOver: false);

    private void Print(string what, string figures, bool isOver)
    {
        IsOver |= isOver;
        Console.WriteLine($"{$"{measure}: {what}",-64} {figures}{(isOver ? "  over" : "")}");
    }

    private static double Median(IEnumerable<TimeSpan> times)
    {
        var sorted = times.Order().ToList();
        return sorted[sorted.Count / 2].TotalMilliseconds;
    }
}
