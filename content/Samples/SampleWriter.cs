/*
 * Exports each sample as a VRM file, photographs it close up and at full length, and then
 * describes all of them in samples.json. Photograph dresses the figure anew, but opens a booth
 * only when the cache has no picture for its key.
 */
using System.Text.Json;
using Kelvo.Content.Assets;
using Kelvo.Content.Figures;
using Kelvo.Content.Packing;
using Kelvo.Content.Thumbnails;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;
using KelvoCore.AssetStorage;

namespace Kelvo.Content.Samples;

/// <summary>Writes each sample's VRM file and two pictures, and last the list by which the services find them.</summary>
internal sealed class SampleWriter(TestHost host, IAssetStorage storage, BuildCache cache)
{
    /// <summary>
    /// Pictures are taken at 1200 by 1600 and shrunk by two, which smooths their edges.
    /// </summary>
    private const int Width = 600, Height = 800, Oversampling = 2;
    private const float PoseSeconds = 0.5f;

    private readonly FigureExporter figures = new(host, storage, cache);

    public void Write(Sample[] samples, string folder)
    {
        foreach (var sample in samples)
        {
            var stem = Path.Combine(folder, sample.Figure.Name);
            // M00 figures get a wider view: 1.86 becomes about 1.99 metres for the full body.
            var scale = sample.Figure.ModelType == "F00" ? 1 : 1.07f;
            var portrait = new Framing(HumanBone.Head, new(0, 0.04f * scale, 0), 0.56f * scale, Azimuth: -2, Altitude: 2);
            var fullBody = new Framing(HumanBone.Hips, new(0, -0.08f, 0), 1.86f * scale, Azimuth: 10, Altitude: 4);
            SafeFile.Replace($"{stem}.vrm", figures.Export(sample.Figure));
            SafeFile.Replace($"{stem}-portrait.png", Photograph(sample, "home", portrait));
            SafeFile.Replace($"{stem}-full-body.png", Photograph(sample, sample.Pose, fullBody));
        }

        var list = samples.Select(
            sample => new { sample.Figure.Name, sample.Figure.ModelType, sample.Description, sample.Tags, sample.Terms });
        // Written after the loop, so that a sample that fails leaves the former list in place.
        SafeFile.Replace(Path.Combine(folder, "samples.json"), JsonSerializer.SerializeToUtf8Bytes(list));
    }

    private byte[] Photograph(Sample sample, string pose, Framing framing)
    {
        var figure = sample.Figure;
        var model = figures.Dress(figure);
        var clip = $"{char.ToLowerInvariant(figure.ModelType[0])}-{pose}";
        string[] files = [.. Photographer.ResourceFiles(figure.ModelType), BuiltInResources.Require($"Animations/{clip}.json")];
        // Hashes what the files contain, not their names, so that an edited clip leads to a new
        // key.
        var look = Hash128.Of([.. files.SelectMany(File.ReadAllBytes)]);
        return cache.Get($"{look} {framing} {sample.Backdrop} {figures.LooksOf(figure, model)}", () =>
        {
            using var booth = new PhotoBooth(host, storage) { Backdrop = sample.Backdrop };
            booth.Show(model, clip, PoseSeconds);
            var picture = booth.Take(framing, Width * Oversampling, Height * Oversampling);
            // Errors that the host collected while drawing end in an exception, so that a faulty
            // picture is not handed to the cache as a result.
            return host.Errors.Count == 0
                ? Png.Shrink(picture, Oversampling)
                : throw new InvalidDataException($"Cannot photograph {figure.Name}: {string.Join('\n', host.Errors)}");
        });
    }
}
