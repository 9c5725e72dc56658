using Kelvo.Engine.Drawing;
using Kelvo.Engine.Gltf;

namespace Kelvo.Engine.Vrm;

/// <summary>All that goes into a VRM file, as plain data that outlives the model it was taken from.</summary>
/// <param name="Pictures">The model's images, which it does not hold itself.</param>
public sealed record VrmDocument(GltfModel Model, VrmExtension Extension, IReadOnlyList<(string Name, Picture Picture)> Pictures)
{
    /// <summary>Encoding the pictures takes most of an export's time, so all cores share it. Any thread may call this.</summary>
    public byte[] ToGlb()
    {
        var images = Pictures.AsParallel().AsOrdered().Select(image => new GltfImage(image.Name, image.Picture.EncodePng()));
        var model = Model with { Images = [.. images] };
        return GltfWriter.Write(model, GltfSpace.FacingMinusZ, Extension.ExporterVersion, VrmJson.Of(Extension));
    }
}
