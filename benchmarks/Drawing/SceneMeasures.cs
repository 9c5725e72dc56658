using System.Diagnostics;
using System.Globalization;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Drawing.Software;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Bench.Drawing;

/// <summary>
/// Whole frames, really drawn and waited for. Their floor is the same full meshes drawn once in flat colour, without
/// texture, outline or supersampling.
/// </summary>
/// <remarks>
/// The limits hold what has been reached. The goals are 2.4 for Home, 3 for the editor, and 1.6 for the large town; what
/// stands between is the shading of supersampled pixels.
/// </remarks>
internal static class SceneMeasures
{
    private const int Frames = 10;
    private const int CountedFrames = 60;

    [Measure("scene-home", NeedsFreshProcess = true)]
    private static void Home(Report report)
    {
        using var program = RunningProgram.AtHome();
        program.Host.Resize(1280, 720);
        program.Main.HomeStudioActionButtonTutorial.CompleteTutorial();
        program.Settle();
        Compare(report, "home", 3.3, program.Host);
    }

    [Measure("scene-editor", NeedsFreshProcess = true)]
    private static void Editor(Report report)
    {
        using var program = RunningProgram.AtHome();
        program.Host.Resize(1280, 720);
        program.Main.EditSelectedModel();
        program.Settle();
        program.Click("Face");
        Compare(report, "editor", 4.4, program.Host);
    }

    /// <summary>What most users without a graphics card see: their own character in the window as it opens.</summary>
    [Measure("scene-town-alone", NeedsFreshProcess = true)]
    private static void TownAlone(Report report)
    {
        using var town = new Town(Quality.DefaultPresetIndex);
        town.Program.Host.Resize(1100, 800);
        Compare(report, "town-alone", limit: 2, town.Program.Host);
    }

    [Measure("scene-town-small", NeedsFreshProcess = true)]
    private static void SmallTown(Report report) => InTown(report, "town-small", qualityPreset: 0, limit: 1.2);

    [Measure("scene-town-large", NeedsFreshProcess = true)]
    private static void LargeTown(Report report) => InTown(report, "town-large", qualityPreset: 2, limit: 2.3);

    [Measure("scene-memory", NeedsFreshProcess = true)]
    private static void Memory(Report report)
    {
        using var town = new Town(qualityPreset: 0);
        var alone = Held();
        for (var i = 0; i < Town.MostCompanions; i++)
            town.AddCompanion();

        report.Count("one more character", (Held() - alone) / Town.MostCompanions >> 20, 80, "MB");

        long Held()
        {
            Settle(town.Program.Host);
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
            return Environment.WorkingSet;
        }
    }

    private static void InTown(Report report, string picture, int qualityPreset, double limit)
    {
        using var town = new Town(qualityPreset);
        for (var i = 0; i < Town.MostCompanions; i++)
            town.AddCompanion();

        Compare(report, picture, limit, town.Program.Host);
    }

    private static void Compare(Report report, string picture, double limit, TestHost host)
    {
        Settle(host);
        Gallery.Keep(host.Draw(), $"measures/{picture}");
        var flat = new RenderMaterial(Shader.UnlitName);
        var shown = Camera.Running.Single();
        report.RatioOfTimes(
            $"a frame of {shown.Destination.Width} x {shown.Destination.Height} / flat meshes", limit,
            () => Report.Time(() => Draw(host, Frames)) / Frames, () => TimeFlat(shown, flat) / Frames);

        var faults = PageFaults();
        var work = Environment.CpuUsage.TotalTime;
        Draw(host, CountedFrames);
        work = Environment.CpuUsage.TotalTime - work;
        report.Count("page faults in a frame", (PageFaults() - faults) / CountedFrames, 50, "faults");
        report.Note("processor time of a frame, all threads", FormattableString.Invariant(
            $"{work.TotalMilliseconds / CountedFrames,9:F3} ms"));
    }

    private static void Settle(TestHost host)
    {
        Draw(host, MeshDetail.CalmDrawings);
        MeshDetail.WaitForAll();
        Draw(host, MeshDetail.CalmDrawings);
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
    private static TimeSpan TimeFlat(Camera shown, RenderMaterial flat)
    {
        var own = new Dictionary<Renderer, RenderMaterial?[]>();
        Renderer.Running.ForEach(renderer => own[renderer] = renderer.Materials);
        foreach (var (renderer, materials) in own)
            renderer.Materials = Array.ConvertAll(materials, material => material is null ? null : flat);

        // A camera of its own, so that no backdrop is painted before it.
        var camera = new SceneObject("Floor", shown.Owner).AddComponent(new Camera
        {
            Enabled = false,
            Target = shown.Target,
            AllowMultisampling = false,
            CullingMask = shown.CullingMask,
            Viewport = shown.Viewport,
            Projection = shown.Projection,
        });
        var clock = Stopwatch.StartNew();
        for (var i = 0; i < Frames; i++)
        {
            camera.Render();
            Gpu.Api.Finish();
        }

        clock.Stop();
        camera.Owner.DestroyNow();
        foreach (var (renderer, materials) in own)
            renderer.Materials = materials;

        return clock.Elapsed;
    }

    /// <summary>The process's minor faults so far; 0 where the system has no such file.</summary>
    private static long PageFaults() => OperatingSystem.IsLinux()
        ? long.Parse(File.ReadAllText("/proc/self/stat").Split(')')[^1].Split(' ')[8], CultureInfo.InvariantCulture)
        : 0;
}
