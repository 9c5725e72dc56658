/*
 * Times a stage entry against its bare steps and the update of the emotes' tiles against a drawn
 * frame, and counts what stays alive after repeated visits. Each measure starts a program of its
 * own and disposes of it at the end. The two sides of the entry measure share one program, so each
 * cleans up after its clock has stopped, and both wait by drawing frames in DrawUntil. The leak
 * measure counts twice in one process and reports the growth between the counts.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Vrm;
using static System.FormattableString;

namespace Kelvo.Bench.Studio;

/// <summary>The way onto a stage, the emotes' tiles, and what many visits leave behind.</summary>
internal static class StageMeasures
{
    private const string World = RunningProgram.Atelier;
    private const int Rounds = 5, Visits = 20, TileFrames = 21;

    /// <summary>Both sides run in frames that are drawn and paced as the window's are, with nothing left to download.</summary>
    [Measure("stage-entry")]
    private static void Entry(Report report)
    {
        using var program = Start();
        program.EnterStage(World);
        program.LeaveStage();
        var address = program.Model.studio.WorldTypes.Single(world => world.sceneName == World).address;
        // Ours overwrites this on each call, so the note tells of the last round alone.
        var longestFrame = TimeSpan.Zero;
        report.RatioOfTimes("to the user's control / export, import, bundle", 2, Ours, Floor, Rounds);
        report.Note("longest frame of the last entry", Invariant($"{longestFrame.TotalMilliseconds,9:F1} ms"));

        TimeSpan Ours()
        {
            program.Editor.ClearVrm();
            var time = Report.Time(() =>
            {
                program.BeginEntry(World);
                // The pattern also fails while Stage is null, so the wait covers the time before
                // the stage exists, its loading, and the showing of the controller UI.
                longestFrame = DrawUntil(() => program.Stage is { IsBeingLoaded: false, ControllerUIIsVisible: true });
            });
            program.LeaveStage();
            return time;
        }

        TimeSpan Floor()
        {
            program.Editor.ClearVrm();
            SceneObject? model = null;
            LoadHandle<SceneAsset>? scene = null;
            var time = Report.Time(() =>
            {
                var vrm = Await<byte[]>(program.Editor.GetVrm);
                model = Await<SceneObject>(VrmImporter.Parse(vrm).LoadAsync);
                // The upload reports only that it is done, so the callback is wrapped to give
                // Await a value.
                Await<bool>((onDone, _) => VrmImporter.UploadTextures(model, () => onDone(true)));
                scene = AddressLoader.LoadAsset<SceneAsset>(address);
                DrawUntil(() => scene.Status != LoadStatus.InProgress);
            });
            // Cleaning up is not timed. The model and the scene handle are let go before the
            // unloading, which could otherwise still find them in use.
            model!.DestroyNow();
            scene!.Release();
            program.Host.Await((onDone, _) => UnusedAssets.Unload(onDone));
            return time;
        }

        // Turns a callback into a plain return value by drawing frames until one of the two
        // callbacks has run. GetResult rethrows the exception itself, not wrapped in an
        // AggregateException.
        T Await<T>(Action<Action<T>, Action<Exception>> start)
        {
            var result = new TaskCompletionSource<T>();
            start(result.SetResult, result.SetException);
            DrawUntil(() => result.Task.IsCompleted);
            return result.Task.GetAwaiter().GetResult();
        }

        // Returns the longest of the frames.
        TimeSpan DrawUntil(Func<bool> isDone)
        {
            // The condition is tested before each frame, so work that is already done draws none
            // and gives zero.
            var longest = TimeSpan.Zero;
            while (!isDone())
            {
                var frame = Report.Time(() => program.Host.DrawInRealTime());
                longest = frame > longest ? frame : longest;
                // An error may mean that the condition never comes true, so the first one ends the
                // loop.
                if (program.Errors is [var error, ..])
                    throw new InvalidOperationException(error.Text, error.Exception);
            }

            return longest;
        }
    }

    [Measure("stage-tiles")]
    private static void Tiles(Report report)
    {
        using var program = Start();
        program.EnterStage(World);
        var data = program.Model.studio.AnimationData!;
        // UpdateItems is bound to the current stage's Emotions here, so the stage stays entered
        // throughout the measure.
        report.Ratio(
            $"all {data.EmotionClips.Length + data.PoseClips.Length} tiles / a frame of the stage", TileFrames,
            program.Stage.Emotions.UpdateItems, () => program.Host.Draw(), rounds: 11);
    }

    /// <summary>
    /// The heap is counted for the whole process, so leftovers of other measures would blur the
    /// growth.
    /// </summary>
    [Measure("stage-visits", NeedsFreshProcess = true)]
    private static void Leaks(Report report)
    {
        using var program = Start();
        var ids = program.PublishSamples();
        using var census = new ObjectCensus();
        // The first 2 visits may fill caches that stay, so they only set the baseline; the next
        // call adds 18 to reach 20.
        var second = After(2);
        var last = After(Visits - 2);
        var since = $"after {Visits} visits, more than after 2";
        report.Count($"textures {since}", last.Textures - second.Textures, 0, "");
        report.Count($"meshes {since}", last.Meshes - second.Meshes, 0, "");
        report.Count($"scene objects {since}", last.Objects - second.Objects, 0, "");
        report.Note("heap at once, with the runtime's pooled buffers", $"{(last.HeapAtOnce - second.HeapAtOnce) / 1024,9} KiB");
        // The figure beside the growth is a twentieth of the baseline heap: 40 MiB gives 2048 KiB.
        report.Count($"heap {since}", (last.Heap - second.Heap) / 1024, second.Heap / 20 / 1024, "KiB");

        (int Textures, int Meshes, int Objects, long HeapAtOnce, long Heap) After(int visits)
        {
            for (var visit = 0; visit < visits; visit++)
                program.Visit(World, ids[0], ids[1]);

            // The tuple is evaluated from left to right, so HeapAtOnce is read before
            // HeapAfterRest sleeps.
            var alive = census.Alive();
            return (alive.Count(made => made is GpuTexture), alive.Count(made => made is GpuMesh),
                alive.Count(made => made is SceneObject), GC.GetTotalMemory(forceFullCollection: true), HeapAfterRest());
        }
    }

    /// <summary>
    /// The runtime's array pool keeps a buffer of each size for every thread that has needed one, some of 8 MB, and lets
    /// go of those that have lain unused between two collections half a minute apart.
    /// </summary>
    private static long HeapAfterRest()
    {
        // The forced collection for HeapAtOnce is the first of the two, the one below is the
        // second, and 35 seconds keep them more than half a minute apart.
        Thread.Sleep(TimeSpan.FromSeconds(35));
        return GC.GetTotalMemory(forceFullCollection: true);
    }

    private static RunningProgram Start()
    {
        var program = RunningProgram.AtHome();
        program.Host.Resize(1100, 800);
        return program;
    }
}
