using System.Diagnostics;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Hosting;

namespace Kelvo.Bench.Avatar;

/// <summary>Runs one update pass of a female avatar by hand, so that nothing else of a frame is timed with it.</summary>
internal static class UpdatePass
{
    private static readonly AnimatorController Controller = AnimatorController.Load("KelvoCoreF00AnimatorController");

    /// <summary>The total includes the wait for images, which other threads read and decode.</summary>
    public static (TimeSpan Total, TimeSpan LongestStep) Time(TestHost host, LiveAvatar avatar)
    {
        var steps = avatar.Update(() => Controller, () => { });
        var longest = TimeSpan.Zero;
        var total = Stopwatch.StartNew();
        for (var goesOn = true; goesOn;)
        {
            var step = Report.Time(() => goesOn = steps.MoveNext());
            longest = step > longest ? step : longest;
            if (!goesOn || steps.Current is null)
                continue;

            Thread.Sleep(1);
            host.Step();
        }

        return (total.Elapsed, longest);
    }
}
