using System.Collections.Concurrent;
using System.Security.Cryptography;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Gltf;

namespace Kelvo.Engine.Vrm;

/// <summary>A VRM file with all the work done that needs no main thread.</summary>
/// <param name="Pictures">The images that materials use, by their indices; those with the same file are decoded once.</param>
internal sealed record VrmContent(
    GltfModel Model, VrmExtension Extension, IReadOnlyDictionary<int, (string Digest, Picture Picture)> Pictures)
{
    private const int LongestSide = 8192;

    /// <exception cref="InvalidDataException">A picture is damaged, or the model is more than a stage can bear.</exception>
    public static VrmContent Decode(GltfModel model, VrmExtension extension, ModelLimits limits)
    {
        CheckDrawing(model, limits);
        Allowance.Check(extension.MaterialProperties.Length, 1024, "materials");
        Allowance.Check(extension.MaterialProperties.Sum(entry => entry.TextureProperties.Count), 16 * 1024, "texture slots");
        var pictures = new ConcurrentDictionary<int, (string, Picture)>();
        var content = new VrmContent(model with { Meshes = Array.ConvertAll(model.Meshes, WithNormals) }, extension, pictures);
        var textures = content.UsedTextures();
        Allowance.Check(textures.Sum(texture => (long)model.Images[texture.Image].File.Length), 512 << 20, "bytes of pictures");
        var pixels = new Allowance(limits.Pixels, "pixels in its pictures");
        foreach (var texture in textures)
        {
            var (width, height) = Picture.SizeOf(model.Images[texture.Image].File.Span);
            Allowance.Check(Math.Max(width, height), LongestSide, "pixels along the side of a picture");
            pixels.Spend(width * height);
        }

        try
        {
            var images = textures.Select(texture => texture.Image).Distinct();
            Parallel.ForEach(images.GroupBy(image => DigestOf(model.Images[image])), alike =>
            {
                var picture = Picture.Decode(model.Images[alike.First()].File.Span);
                foreach (var image in alike)
                    pictures[image] = (alike.Key, picture);
            });
        }
        catch (AggregateException errors)
        {
            throw new InvalidDataException(errors.InnerException!.Message, errors.InnerException);
        }

        return content;
    }

    /// <summary>
    /// What the extension says about a material: what stands in its place, unless only another entry has its name.
    /// </summary>
    public VrmMaterial? PropertiesOf(int material)
    {
        var name = Model.Materials[material].Name;
        var entries = Extension.MaterialProperties;
        var inPlace = entries.ElementAtOrDefault(material);
        return inPlace?.Name == name ? inPlace : Array.Find(entries, other => other.Name == name) ?? inPlace;
    }

    /// <summary>Null for an index that leads to no image.</summary>
    public GltfTexture? TextureAt(int index) =>
        Model.Textures.ElementAtOrDefault(index) is { Image: >= 0 } texture ? texture : null;

    private List<GltfTexture> UsedTextures()
    {
        IEnumerable<int> Named(GltfMaterial plain, int index) =>
            PropertiesOf(index) is { Shader: Shader.ToonName } toon ? toon.TextureProperties.Values : [plain.Texture];

        return [.. Model.Materials.SelectMany(Named).Select(TextureAt).OfType<GltfTexture>().Distinct()];
    }

    /// <summary>Models of other people share textures by it, so it must be one that nobody can forge.</summary>
    private static string DigestOf(GltfImage image) => Convert.ToHexString(SHA256.HashData(image.File.Span));

    /// <summary>A mesh counts as often as nodes show it.</summary>
    private static void CheckDrawing(GltfModel model, ModelLimits limits)
    {
        var draws = new Allowance(limits.Primitives, "primitives");
        var triangles = new Allowance(limits.Triangles, "triangles");
        var vectors = new Allowance(limits.Vectors, "vertices and morph offsets");
        var joints = new Allowance(limits.Joints, "joints");
        foreach (var node in model.Nodes.Where(node => node.Mesh >= 0))
        {
            var mesh = model.Meshes[node.Mesh];
            draws.Spend(mesh.Submeshes.Length + mesh.MorphTargets.Length / 16);
            triangles.Spend(mesh.Submeshes.Sum(submesh => submesh.Indices.LongLength) / 3);
            vectors.Spend(mesh.Positions.LongLength * (8 + 2 * mesh.MorphTargets.Length));
            joints.Spend(node.Skin >= 0 ? model.Skins[node.Skin].Joints.Length : 0);
        }
    }

    private static GltfMesh WithNormals(GltfMesh mesh)
    {
        if (mesh.Normals.Length > 0)
            return mesh;

        var positions = mesh.Positions;
        var sums = new Vector3[positions.Length];
        foreach (var indices in mesh.Submeshes.Select(submesh => submesh.Indices))
        {
            for (var i = 0; i < indices.Length; i += 3)
            {
                var (a, b, c) = (indices[i], indices[i + 1], indices[i + 2]);
                var face = Vector3.Cross(
                    MathUtil.Normalize(positions[b] - positions[a]), MathUtil.Normalize(positions[c] - positions[a]));
                (sums[a], sums[b], sums[c]) = (sums[a] + face, sums[b] + face, sums[c] + face);
            }
        }

        return mesh with { Normals = Array.ConvertAll(sums, MathUtil.Normalize) };
    }
}
