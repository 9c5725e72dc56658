using Kelvo.Engine.Drawing;
using Kelvo.Engine.Gltf;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Vrm;

/// <summary>Refuses a model that, however small its file, would stall the frame or spoil the stage's numbers.</summary>
internal static class ModelCheck
{
    private const float MostMetres = 10_000;

    /// <exception cref="InvalidDataException">It is such a model.</exception>
    public static void Run(SceneObject root, ModelLimits limits)
    {
        root.SelfAndDescendants().ForEach(node => CheckReach(node.Transform.Position));
        var renderers = root.GetComponentsInTree<SkinnedRenderer>();

        Allowance.Check((long)renderers.Sum(AreaOf), limits.SquareMetres, "square metres of surface");

        // Each variant is compiled when it is first drawn, within the frame.
        var variants = renderers.SelectMany(renderer => renderer.Materials.Select(material => VariantOf(renderer, material!)));
        Allowance.Check(variants.Distinct().Count(), 48, "kinds of materials");
    }

    private static void CheckReach(Vector3 point)
    {
        if (!(point.Length() <= MostMetres))
            throw new InvalidDataException("The model is too large: parts of it lie kilometres away.");
    }

    private static double AreaOf(SkinnedRenderer renderer)
    {
        var posed = renderer.PosedVertices();
        var area = 0.0;
        Array.ForEach(posed, CheckReach);
        foreach (var corners in renderer.Mesh!.Submeshes.Select(submesh => submesh.Indices))
        {
            for (var i = 0; i < corners.Length; i += 3)
            {
                var (a, b, c) = (posed[corners[i]], posed[corners[i + 1]], posed[corners[i + 2]]);
                area += Vector3.Cross(b - a, c - a).Length() / 2;
            }
        }

        return area;
    }

    /// <summary>All that decides which variant of its shader draws a material.</summary>
    private static string VariantOf(Renderer renderer, RenderMaterial material)
    {
        var main = material.GetTexture(Shader.MainTexture);
        var textures = material.Textures
            .Where(slot => slot.Value.Texture is not null).Select(slot => (slot.Key, slot.Value.Texture == main));
        var deformation = (renderer.Mesh!.BoneWeights.Length > 0, renderer.Mesh.BlendShapes.Count > 0);
        return $"{material.Shader.Name} {deformation} {string.Join(' ', material.Keywords)} {string.Join(' ', textures)}";
    }
}
