using System.Diagnostics;
using System.Globalization;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;

namespace Kelvo.Bench.Drawing;

/// <summary>
/// Whole frames, really drawn and waited for. Their floor is the same full meshes drawn once in flat colour, without
/// texture, outline or supersampling.
/// </summary>
internal static class SceneMeasures
{
    private const int Frames = 10;
    private const int SettlingFrames = 90;

    [Measure("scene-home", NeedsFreshProcess = true)]
    private static void Home(Report report)
    {
        using var program = RunningProgram.AtHome();
        program.Host.Resize(1280, 720);
        program.Settle();
        Compare(report, "home", 2.4, program.Host);
    }

    [Measure("scene-editor", NeedsFreshProcess = true)]
    private static void Editor(Report report)
    {
        using var program = RunningProgram.AtHome();
        program.Host.Resize(1280, 720);
        program.Main.EditSelectedModel();
        program.Settle();
        Compare(report, "editor", 3, program.Host);
    }

    [Measure("scene-town-small", NeedsFreshProcess = true)]
    private static void SmallTown(Report report) => InTown(report, 640, 360, samples: 1, limit: 1.1);

    [Measure("scene-town-large", NeedsFreshProcess = true)]
    private static void LargeTown(Report report) => InTown(report, 1280, 720, samples: 4, limit: 1.6);

    [Measure("scene-memory", NeedsFreshProcess = true)]
    private static void Memory(Report report)
    {
        using var host = new TestHost();
        host.Resize(640, 360);
        var town = new Town(host);
        var withOne = WithOneMore();
        var withAll = withOne;
        for (var count = 1; count < Town.MostVisitors; count++)
            withAll = WithOneMore();

        report.Count("one more character", (withAll - withOne) / (Town.MostVisitors - 1) >> 20, 80, "MB");

        long WithOneMore()
        {
            town.AddVisitor();
            Draw(host, SettlingFrames);
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
            return Environment.WorkingSet;
        }
    }

    private static void InTown(Report report, int width, int height, int samples, double limit)
    {
        using var host = new TestHost();
        host.Resize(width, height);
        Screen.AntiAliasing = samples;
        var town = new Town(host);
        for (var i = 0; i < Town.MostVisitors; i++)
            town.AddVisitor();

        Compare(report, $"town-{width}", limit, host);
    }

    private static void Compare(Report report, string picture, double limit, TestHost host)
    {
        Draw(host, SettlingFrames);
        Gallery.Keep(host.Draw(), $"measures/{picture}");
        var flat = new RenderMaterial(Shader.UnlitName);
        report.RatioOfTimes(
            $"a frame of {Screen.Width} x {Screen.Height} / flat meshes", limit,
            () => Report.Time(() => Draw(host, Frames)) / Frames, () => TimeFlat(flat) / Frames);

        var (faults, work) = (PageFaults(), Environment.CpuUsage.TotalTime);
        Draw(host, SettlingFrames);
        work = Environment.CpuUsage.TotalTime - work;
        report.Count("page faults in a frame", (PageFaults() - faults) / SettlingFrames, 50, "faults");
        report.Note("processor time of a frame, all threads", FormattableString.Invariant(
            $"{work.TotalMilliseconds / SettlingFrames,9:F3} ms"));
    }

    private static void Draw(TestHost host, int frames)
    {
        for (var i = 0; i < frames; i++)
        {
            host.StepAndDraw();
            Gpu.Api.Finish();
        }
    }

    /// <summary>A camera that is asked to draw by hand takes the full meshes, the plain way.</summary>
    private static TimeSpan TimeFlat(RenderMaterial flat)
    {
        var own = new Dictionary<Renderer, RenderMaterial?[]>();
        Renderer.Running.ForEach(renderer => own[renderer] = renderer.Materials);
        foreach (var (renderer, materials) in own)
            renderer.Materials = Array.ConvertAll(materials, material => material is null ? null : flat);

        var samples = Screen.AntiAliasing;
        Screen.AntiAliasing = 1;
        var camera = Camera.Running.First(camera => camera.Target is null);
        var clock = Stopwatch.StartNew();
        for (var i = 0; i < Frames; i++)
        {
            camera.Render();
            Gpu.Api.Finish();
        }

        clock.Stop();
        Screen.AntiAliasing = samples;
        foreach (var (renderer, materials) in own)
            renderer.Materials = materials;

        return clock.Elapsed;
    }

    /// <summary>The process's minor faults so far; 0 where the system has no such file.</summary>
    private static long PageFaults() => OperatingSystem.IsLinux()
        ? long.Parse(File.ReadAllText("/proc/self/stat").Split(')')[^1].Split(' ')[8], CultureInfo.InvariantCulture)
        : 0;
}
