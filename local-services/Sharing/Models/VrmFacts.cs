using System.Text.Json;

namespace Kelvo.LocalServices;

/// <summary>What a VRM file holds, counted once when it is uploaded.</summary>
public sealed record VrmFacts(
    string SpecVersion, string? Exporter, int Triangles, int Meshes, int Primitives, int Morphs, int Joints, int Textures,
    IReadOnlyList<VrmFacts.Material> Materials, IReadOnlyList<VrmFacts.Shading> Shadings)
{
    /// <summary>A material as glTF describes it.</summary>
    public sealed record Material(string? Name, string AlphaMode, bool DoubleSided, Dictionary<string, JsonElement> Extensions);

    /// <summary>The shader that VRM 0.x names for a material.</summary>
    public sealed record Shading(string? Name, string? Shader);
}
