using Kelvo.Engine.Drawing;
using Kelvo.Engine.Drawing.Gl;
using Kelvo.Engine.UI;

namespace Kelvo.Bench.Drawing;

/// <summary>Photo mode in the town, in the whole program and really drawn: at rest, and from the shutter to the file.</summary>
internal static class PhotoMeasures
{
    private const int Frames = 60;

    [Measure("photo")]
    private static void Photos(Report report)
    {
        using var program = RunningProgram.AtHome();
        program.Host.Resize(1280, 720);
        program.EnterStage(RunningProgram.TutorialWorld);
        program.Click("Controls/Photo");
        MeasureTiles(program, report);
        MeasureRest(program, report);
        MeasureShutter(program, report, "no filter");
        program.Stage.Photo.Filters.Single(filter => filter.Name == "Portrait").Apply();
        MeasureShutter(program, report, "Portrait");
        MeasureSaving(program, report);
    }

    /// <summary>The first time, each filter's shader is compiled too.</summary>
    private static void MeasureTiles(RunningProgram program, Report report)
    {
        var photo = program.Stage.Photo;
        Draw(program, 10);
        var plain = Longest(10);
        program.Host.Click(program.Find("Controls/Filters"));
        var first = Longest(photo.Filters.Length);
        photo.UpdateFilterThumbnails();
        var again = Longest(photo.Filters.Length);
        report.Note("longest frame: plain, first tiles, later tiles", $"{plain:F0}, {first:F0}, {again:F0} ms");

        double Longest(int frames) =>
            Enumerable.Range(0, frames).Select(_ => Report.Time(() => Draw(program)).TotalMilliseconds).Order().Last();
    }

    private static void MeasureRest(RunningProgram program, Report report)
    {
        var photo = program.Stage.Photo;
        photo.Filters.Single(filter => filter.Name == "Old film").Apply();
        foreach (var parameter in photo.PostProcessParameters)
            parameter.Parameter = 0.6f;

        Draw(program, 2 * Frames);

        // A collection that is still running in the background would disturb the count of bytes.
        GC.Collect();
        GC.WaitForPendingFinalizers();
        Draw(program);
        var textures = GlObject.TexturesMade;
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        Draw(program, Frames);
        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        report.Count($"allocated in {Frames} frames with every slider up", allocated, 0, "bytes");
        report.Count($"made in {Frames} frames with every slider up", GlObject.TexturesMade - textures, 0, "textures");
        photo.ClearFilter();
    }

    /// <summary>The floor is the camera alone, drawing as finely as for a photo into a texture that it already has.</summary>
    private static void MeasureShutter(RunningProgram program, Report report, string look)
    {
        var camera = program.CurrentStage.camera!;
        var target = new RenderTexture(1920, 1440) { Samples = 4 };
        report.RatioOfTimes($"shutter to preview, {look} / photo-size frame", 2, Shutter, Frame, rounds: 7);
        target.DestroyNow();

        TimeSpan Shutter()
        {
            // Between two photos, the effects give their large textures back.
            program.Settle();
            Draw(program);
            var time = Report.Time(() =>
            {
                program.Host.Click(program.Find("Shutter"));
                Draw(program);
            });
            program.Host.Click(program.Find("PhotoPreview/Close"));
            return time;
        }

        TimeSpan Frame()
        {
            var view = camera.Target;
            camera.Target = target;
            DrawCamera();
            var time = Report.Time(DrawCamera);
            camera.Target = view;
            return time;
        }

        void DrawCamera()
        {
            camera.Render();
            Gpu.Api.Finish();
        }
    }

    /// <summary>The main thread only stamps the photo and reads it back; if it encoded too, the ratio would be over 1.</summary>
    private static void MeasureSaving(RunningProgram program, Report report)
    {
        var photo = program.Stage.Photo;
        photo.Capture();
        photo.Logos[0].Select();
        var picture = photo.CapturedRT!.ReadBack();
        report.RatioOfTimes("main thread's part of a save / encoding", 0.5, Save, Encode, rounds: 7);

        TimeSpan Encode() => Report.Time(() => picture.EncodePng());

        TimeSpan Save()
        {
            var time = Report.Time(() => photo.DownloadTexture());
            program.Host.StepUntil(() => !photo.IsSaving);
            return time;
        }
    }

    private static void Draw(RunningProgram program, int frames = 1)
    {
        for (var i = 0; i < frames; i++)
        {
            program.Host.StepAndDraw();
            Gpu.Api.Finish();
        }
    }
}
