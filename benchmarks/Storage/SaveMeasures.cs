/*
 * Times a save with thumbnails against the bare work behind it: four pictures drawn and encoded,
 * then written and flushed together with the other files. Save is timed whole, while Floor
 * prepares first and returns only the time of its inner block. Both work in the same running
 * program, and Floor borrows its thumbnail camera.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Files;
using Kelvo.Main.ModelEditor;

namespace Kelvo.Bench.Storage;

/// <summary>What a confirmed edit costs beyond drawing, encoding and flushing its pictures and files.</summary>
internal static class SaveMeasures
{
    private static readonly string[] FoldersWithoutPictures = ["appstate", "models", "user-icons"];

    [Measure("save")]
    private static void SaveWithThumbnails(Report report)
    {
        using var program = RunningProgram.AtHome();
        var main = program.Main;
        var camera = program.Model.thumbnailCamera;
        var bones = main.ModelEditor!.ReferenceHumanoidSkeleton;
        report.RatioOfTimes("with thumbnails / drawn, encoded and flushed", 2, () => Report.Time(Save), Floor, rounds: 11);

        void Save()
        {
            // A save that gives up early would look fast, so it ends the measure instead.
            if (!main.SaveState(skipThumbnails: false))
                throw new IOException($"The save has failed: {main.Notice.Text}");
        }

        // The posed copy, the camera's two places and the bytes of the other files are there before the clock starts.
        TimeSpan Floor()
        {
            using var sitter = new ThumbnailModel(camera, bones[HumanBone.Hips].Position, bones[HumanBone.Head].Position);
            sitter.Setup(main.ModelOrigin!, main.Resources.KelvoCoreF00ThumbnailAnimatorController);
            var longShot = PlaceOf(sitter.TakeLongShot);
            var closeUp = PlaceOf(sitter.TakeCloseUp);
            // RatioOfTimes calls Save before each Floor, so these are the files as the latest save
            // left them.
            var files = FoldersWithoutPictures.SelectMany(folder => Directory.GetFiles(Path.Combine(Folders.Files, folder)))
                .Select(File.ReadAllBytes).ToList();
            var scratch = Directory.CreateDirectory(Path.Combine(program.DataFolder, "floor"));
            var time = Report.Time(() =>
            {
                files.AddRange(
                    Shoot(longShot, 600, 800), Shoot(closeUp, 600, 600), Shoot(longShot, 1200, 1600), Shoot(closeUp, 1200, 1600));
                foreach (var (index, bytes) in files.Index())
                {
                    // Numbers serve as names, because files from different folders could share
                    // one.
                    using var file = File.Create(Path.Combine(scratch.FullName, $"{index}"));
                    file.Write(bytes);
                    file.Flush(flushToDisk: true);
                }
            });
            scratch.Delete(recursive: true);
            return time;
        }

        Place PlaceOf(Func<int, int, byte[]> take)
        {
            // The tiny picture is thrown away; taking it makes the model place the camera, and
            // Shoot can then repeat the view without the model.
            take(8, 8);
            return new Place(camera.Transform.Position, camera.Transform.Rotation);
        }

        byte[] Shoot(Place place, int width, int height)
        {
            var target = new RenderTexture(width, height);
            camera.Target = target;
            camera.Transform.Position = place.Position;
            camera.Transform.Rotation = place.Rotation;
            camera.Render();
            var jpeg = target.ReadBack().EncodeJpeg(ThumbnailModel.JpegQuality);
            // The camera lets go of the target before it is destroyed.
            camera.Target = null;
            target.DestroyNow();
            return jpeg;
        }
    }

    private readonly record struct Place(Vector3 Position, Quaternion Rotation);
}
