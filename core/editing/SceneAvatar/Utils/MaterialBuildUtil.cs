/*
 * Turns a material state into an engine material that is reused between builds. Build looks up the
 * state's CacheId in the shared BuildCache, lets Create make a missing entry, and has Fill write
 * the values when the state's revision is ahead of the cached one. The material object is updated
 * in place, so a renderer that holds it needs no new assignment.
 */
using Kelvo.Engine.Drawing;
using KelvoCore.Common.ScriptableObjects;
using KelvoCore.ModelIR.Context.State;

namespace KelvoCore.ModelIR.Builder.Scene.Utils;

/// <summary>Keeps the engine material of one material state.</summary>
public static class MaterialBuildUtil
{
    /// <exception cref="InvalidOperationException">
    /// The library lacks the state's shader, or one of its parameter keys.
    /// </exception>
    public static RenderMaterial Build(
        BuildCache buildCache, AccessedCacheList accessed, ShaderLibrary shaderLibrary, IMaterialState state)
    {
        if (!buildCache.MaterialBuildCaches.TryGetValue(state.CacheId, out var cache))
            buildCache.MaterialBuildCaches[state.CacheId] = cache = Create(shaderLibrary, state);

        accessed.MaterialBuildCaches.Add(state.CacheId);
        if (cache.Revision < state.Revision)
        {
            // The revision is recorded only after Fill returns, so when a parameter key throws,
            // the entry stays behind and the next build fills it again.
            Fill(cache.CachedMaterial, cache.ShaderEntry, state);
            cache.Revision = state.Revision;
        }

        return cache.CachedMaterial;
    }

    /// <summary>
    /// A missing entry and one whose shader is no longer alive both throw, before anything is
    /// cached. The shader is chosen here alone, so a state that changes its shader needs another
    /// CacheId.
    /// </summary>
    private static MaterialBuildCache Create(ShaderLibrary shaderLibrary, IMaterialState state) =>
        shaderLibrary.GetEntryByName(state.GetShaderId()) is { Shader.IsAlive: true } entry
            ? new MaterialBuildCache(new RenderMaterial(entry.Shader), entry)
            : throw new InvalidOperationException(
                $"The material \"{state.GetName()}\" needs the shader \"{state.GetShaderId()}\", "
                + "which the shader library lacks.");

    private static void Fill(RenderMaterial material, ShaderLibrary.Entry shader, IMaterialState state)
    {
        material.Name = state.GetName();
        material.RenderQueue = state.GetRenderQueue();
        material.Keywords = state.GetShaderKeywords();
        SetAll(state.GetColorArrayParameters(), material.SetColor);
        SetAll(state.GetFloatArrayParameters(), material.SetFloat);
        SetAll(state.GetMatrixArrayParameters(), material.SetMatrix);
        foreach (var (key, texture) in state.GetTextureParameters())
        {
            var property = PropertyOf(key);
            material.SetTexture(property, texture.GetTexture());
            material.SetTextureOffset(property, texture.GetTextureOffset());
            material.SetTextureScale(property, texture.GetTextureScale());
        }

        SetAll(state.GetVectorArrayParameters(), material.SetVector);
        // Validation comes last, when the queue, keywords and parameters are all set.
        if (material.Shader.Name == Shader.ToonName)
            ToonMaterial.Validate(material, isBlendModeChangedByUser: true);

        // No shader has array properties: the first element is the value.
        void SetAll<T>(IReadOnlyDictionary<string, T[]> parameters, Action<string, T> set)
        {
            foreach (var (key, values) in parameters)
            {
                // The key is resolved before the array is tested, so an unknown key throws even
                // with an empty array. Values [a, b] set a; an empty array leaves the property as
                // it is.
                var property = PropertyOf(key);
                if (values is [var value, ..])
                    set(property, value);
            }
        }

        string PropertyOf(string key) => shader.FindPropertyName(key) ?? throw new InvalidOperationException(
            $"The material \"{state.GetName()}\" has the parameter \"{key}\", which \"{shader.ShaderName}\" does not define.");
    }
}
