/*
 * Times writing and reading the starter character's VRM file, each against a floor that does only
 * part of the same work by hand. Both measures first export the character once, untimed, and read
 * that file back for the pictures and byte counts that their floors use. Exports and avatar builds
 * are coroutines: Run drives them frame by frame and adds one time per step to the caller's list,
 * which Sum then adds up.
 */
using System.Collections;
using System.Runtime.InteropServices;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Gltf;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Vrm;
using static System.FormattableString;

namespace Kelvo.Bench.Avatar;

/// <summary>
/// Writing and reading the starter character's VRM file. The floors work on one core; our code uses all for pictures.
/// </summary>
internal static class VrmMeasures
{
    private const int Rounds = 7;

    [Measure("vrm-export")]
    private static void Export(Report report)
    {
        using var host = new TestHost();
        using var character = new StarterCharacter(host);
        var file = Export(host, character, []);
        var model = GltfReader.Read(file, GltfSpace.FacingMinusZ);
        // Decoded ahead, so that the floor is timed for encoding alone.
        var pictures = Array.ConvertAll(model.Images, image => Picture.Decode(image.File.Span));
        var longestSteps = new List<TimeSpan>();

        report.RatioOfTimes("all steps / build, encoding, writing", 2, Ours, Floor, Rounds);
        // This has to follow the comparison, because Ours fills the list. It is the median of each
        // export's longest step: of seven entries, index 3 is taken.
        report.Note(
            "longest step", Invariant($"{longestSteps.Order().ElementAt(longestSteps.Count / 2).TotalMilliseconds,9:F3} ms"));
        report.Note("file", $"{file.Length,9} bytes");

        TimeSpan Ours()
        {
            var steps = new List<TimeSpan>();
            Export(host, character, steps);
            longestSteps.Add(steps.Max());
            return Sum(steps);
        }

        // The avatar is created before the first timed step and disposed after the sum is taken,
        // so neither counts.
        TimeSpan Floor()
        {
            var steps = new List<TimeSpan>();
            using var avatar = new LiveAvatar(character.Context, KelvoCoreShaderLibrary.Create(), new SceneObject("Origin"));
            Run(host, avatar.Update(() => null, () => { }), steps);
            return Sum(steps) + Report.Time(() =>
            {
                using var output = new MemoryStream();
                Array.ForEach(pictures, picture => output.Write(picture.EncodePng()));
                // Only the amount matters here: the slice is as long as the file without its
                // pictures, whatever bytes lie there.
                output.Write(file.AsSpan(model.Images.Sum(image => image.File.Length)));
            });
        }
    }

    [Measure("vrm-import")]
    private static void Import(Report report)
    {
        using var host = new TestHost();
        using var character = new StarterCharacter(host);
        var file = Export(host, character, []);
        var model = GltfReader.Read(file, GltfSpace.FacingMinusZ);
        var camera = new SceneObject("Camera").AddComponent(new Camera { FieldOfView = 30 });
        camera.Transform.Position = new Vector3(0, 0.9f, 4);
        camera.Transform.EulerAngles = new Vector3(0, 180, 0);

        report.RatioOfTimes("to the first frame / decoding, uploading", 2, Ours, Floor, Rounds);

        TimeSpan Ours()
        {
            SceneObject? root = null;
            var time = Report.Time(() =>
            {
                // The callback sets root, which ends the stepping below; the draw after it brings
                // the first picture into the time.
                VrmImporter.Parse(file).LoadAsync(loaded => VrmImporter.ShowMeshes(root = loaded));
                host.StepUntil(() => root is not null);
                host.Draw();
            });
            // Destroyed outside the timed part, and before the next round, which would otherwise
            // draw this character as well.
            root!.DestroyNow();
            return time;
        }

        TimeSpan Floor()
        {
            var made = new List<Engine.EngineObject>();
            var time = Report.Time(() =>
            {
                // The last image is the thumbnail, which nobody draws.
                foreach (var source in model.Textures[..^1])
                {
                    var texture = new Texture2D(Picture.Decode(model.Images[source.Image].File.Span), source.HasMipmaps);
                    made.Add(texture);
                    _ = texture.GlName;
                }

                var geometry = file.AsSpan(model.Images.Sum(image => image.File.Length));
                // The bytes only serve as a load of the right size, not as real positions. The
                // cast drops a remainder too short for a vector: 100 bytes give 8 vectors of 12
                // bytes.
                var mesh = new GpuMesh { Vertices = MemoryMarshal.Cast<byte, Vector3>(geometry).ToArray() };
                made.Add(mesh);
                mesh.Buffers.Refresh(Gpu.Api);
                // Waits until OpenGL has carried out the uploads, which could otherwise run on
                // after the clock has stopped.
                Gpu.Api.Finish();
            });
            made.ForEach(resource => resource.DestroyNow());
            return time;
        }
    }

    private static byte[] Export(TestHost host, StarterCharacter character, List<TimeSpan> times)
    {
        byte[] file = [];
        Messages.Messages.CurrentCrowdinLanguageCode = "en";
        var model = character.Session("Starter");
        // The file arrives through the first callback while Run drives the steps, so it is
        // complete only after Run returns. An error is thrown from within the second callback.
        var steps = VrmCreator.CreateVRMCoroutine(
            model, KelvoCoreShaderLibrary.Create(), "", "", bytes => file = bytes, error => throw error);
        Run(host, steps, times);
        return file;
    }

    /// <summary>
    /// Without a seed, Aggregate throws on an empty list; Run adds at least one time.
    /// </summary>
    private static TimeSpan Sum(List<TimeSpan> times) => times.Aggregate((sum, time) => sum + time);

    /// <summary>Whole frames are timed, so that waiting for other threads counts.</summary>
    private static void Run(TestHost host, IEnumerator steps, List<TimeSpan> times)
    {
        // The call that finds the end is timed too, so a coroutine that yields twice gives three
        // times.
        for (var goesOn = true; goesOn;)
        {
            times.Add(Report.Time(() =>
            {
                goesOn = steps.MoveNext();
                host.Step();
                Thread.Yield();
            }));
        }
    }
}
