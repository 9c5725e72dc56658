using Kelvo.Engine.Gltf;

namespace Kelvo.Engine.Vrm;

/// <summary>All that goes into a VRM file, as plain data that outlives the model it was taken from.</summary>
public sealed record VrmDocument(GltfModel Model, VrmExtension Extension)
{
    public byte[] ToGlb() => GltfWriter.Write(Model, GltfSpace.FacingMinusZ, Extension.ExporterVersion, VrmJson.Of(Extension));
}
