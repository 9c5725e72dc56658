/*
 * Draws frames until the welcome screen's figure has loaded, then reports how long that took, the
 * longest frame on the way and the usual frame afterwards. These are notes without a limit, so
 * this measure is never over.
 */
using System.Diagnostics;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Vrm;
using static System.FormattableString;

namespace Kelvo.Bench.Start;

/// <summary>The first thing that a new user sees, in a process that has compiled nothing yet.</summary>
internal static class WelcomeMeasures
{
    [Measure("welcome", NeedsFreshProcess = true)]
    private static void Welcome(Report report)
    {
        using var program = new RunningProgram();
        program.Host.Resize(1100, 800);
        Stopwatch? sinceEntering = null;
        // Only the first change starts the clock; later ones leave it running.
        program.Main.Welcome.PropertyChanged += (_, _) => sinceEntering ??= Stopwatch.StartNew();

        // The first frame is the start's, and is measured there.
        DrawFrame();
        var longest = TimeSpan.Zero;
        while (program.Model.welcome.welcomeShowcaseManager.Owner.GetComponentInTree<VrmFigure>() is not { IsLoading: false })
        {
            var frame = Report.Time(DrawFrame);
            longest = frame > longest ? frame : longest;
        }

        report.Note("from entering to the figure's first picture", Invariant($"{sinceEntering!.ElapsedMilliseconds,9} ms"));
        report.Note("the longest frame until then", Invariant($"{longest.TotalMilliseconds,9:F0} ms"));
        var frames = Enumerable.Range(0, 61).Select(_ => Report.Time(DrawFrame)).ToList();
        // Index 30 of 61 sorted times is the median.
        report.Note("a frame after that", Invariant($"{frames.Order().ElementAt(30).TotalMilliseconds,9:F1} ms"));

        void DrawFrame()
        {
            program.Host.StepAndDraw();
            // Waits for the GPU, so that a frame's time includes the drawing and not just the
            // issuing of commands.
            Gpu.Api.Finish();
            MainThread.RunPostedBetweenFrames(spare: TimeSpan.Zero);
        }
    }
}
