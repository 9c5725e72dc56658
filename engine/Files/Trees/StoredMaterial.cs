/*
 * Stores a material as its shader's name, its render state and its values by property name.
 * Textures become references that the writer hands out in Of and the reader resolves in Make,
 * while matrices are packed into bytes.
 */
using Kelvo.Engine.Drawing;

namespace Kelvo.Engine.Files;

/// <summary>A material in a <see cref="TreeFile"/>; its shader is a built-in one, by name.</summary>
internal sealed record StoredMaterial(
    string Name, string Shader, int RenderQueue, string[] Keywords, Dictionary<string, float> Floats,
    Dictionary<string, Vector4> Vectors, Dictionary<string, byte[]> Matrices, Dictionary<string, StoredMaterial.Slot> Textures)
    : StoredResource
{
    /// <summary>
    /// The qualifier is needed because Shader alone means this record's string. A slot whose
    /// texture is missing or destroyed is kept with a null reference, so its offset and scale
    /// survive.
    /// </summary>
    public static StoredMaterial Of(RenderMaterial material, TreeWriter writer) => new(
        material.Name, Drawing.Shader.Require(material.Shader.Name).Name, material.RenderQueue, [.. material.Keywords],
        material.Floats.ToDictionary(), material.Vectors.ToDictionary(),
        material.Matrices.ToDictionary(matrix => matrix.Key, matrix => Pack(matrix.Value)),
        material.Textures.ToDictionary(slot => slot.Key, slot => new Slot(
            slot.Value.Texture.Exists() ? writer.ReferenceTo(slot.Value.Texture) : null, slot.Value.Offset, slot.Value.Scale)));

    public override object Make(TreeReader reader)
    {
        var material = new RenderMaterial(Shader) { Name = Name, RenderQueue = RenderQueue, Keywords = Keywords };
        foreach (var (name, value) in Floats)
            material.SetFloat(name, value);

        foreach (var (name, value) in Vectors)
            material.SetVector(name, value);

        // Single throws unless the bytes hold exactly one matrix.
        foreach (var (name, value) in Matrices)
            material.SetMatrix(name, Unpack<Matrix4x4>(value).Single());

        foreach (var (name, slot) in Textures)
        {
            // A null reference still sets the slot, to no texture, before its offset and scale
            // follow.
            material.SetTexture(name, slot.Texture is null ? null : reader.Resolve<Texture2D>(slot.Texture));
            material.SetTextureOffset(name, slot.Offset);
            material.SetTextureScale(name, slot.Scale);
        }

        return material;
    }

    public sealed record Slot(string? Texture, Vector2 Offset, Vector2 Scale);
}
