using Kelvo.Engine;
using Kelvo.Engine.Drawing;

namespace KelvoCore.Common.ScriptableObjects;

/// <summary>Binds the shader ids and parameter keys of material assets to the engine's shaders; the first match counts.</summary>
public sealed class ShaderLibrary(params ShaderLibrary.Entry[] entries)
{
    public IReadOnlyList<Entry> Entries => entries;

    public Entry? GetEntryByName(string shaderName) => Array.Find(entries, entry => entry.ShaderName == shaderName);

    /// <summary>A destroyed shader counts as none.</summary>
    public Entry? GetEntryByShader(Shader? shader) => Array.Find(entries, entry => entry.Shader.OrNull() == shader.OrNull());

    /// <summary>One shader id with its shader and the properties that receive its parameters.</summary>
    public sealed record Entry(string ShaderName, Shader? Shader, IReadOnlyList<PropertyDef> PropertyDefinitions)
    {
        /// <summary>The shader property for a parameter key, or null when the key is not defined.</summary>
        public string? FindPropertyName(string key) =>
            PropertyDefinitions.FirstOrDefault(property => property.Key == key)?.PropertyName;
    }

    public sealed record PropertyDef(string Key, string PropertyName);
}
