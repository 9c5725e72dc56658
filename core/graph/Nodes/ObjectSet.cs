using Kelvo.Engine;
using KelvoCore.Restorable;

namespace KelvoCore.ModelGraph;

/// <summary>The named parameters of a material or a plug-in. Only a value that really differs counts as a change.</summary>
public sealed class ObjectSet(ObjectSetId id)
{
    private const float SmallestSquaredChange = 9.99999944e-11f;

    private readonly Dictionary<ObjectSetColorKey, Color> colors = [];
    private readonly Dictionary<ObjectSetFloatKey, float> floats = [];
    private readonly Dictionary<ObjectSetMatrixKey, Matrix4x4> matrices = [];
    private readonly Dictionary<ObjectSetTextureKey, TextureId?> textures = [];
    private readonly Dictionary<ObjectSetVectorKey, Vector4> vectors = [];

    public ObjectSetId Id => id;
    public IReadOnlyDictionary<ObjectSetColorKey, Color> Colors => colors;
    public IReadOnlyDictionary<ObjectSetFloatKey, float> Floats => floats;
    public IReadOnlyDictionary<ObjectSetMatrixKey, Matrix4x4> Matrices => matrices;
    public IReadOnlyDictionary<ObjectSetTextureKey, TextureId?> Textures => textures;
    public IReadOnlyDictionary<ObjectSetVectorKey, Vector4> Vectors => vectors;
    public long Revision { get; private set; } = 1;

    /// <summary>A value other than a texture has changed since the last plug-in pass.</summary>
    public bool NeedsUpdateDependents { get; private set; }

    internal MaterialValues Values => field = field?.Revision == Revision ? field : new MaterialValues(this);

    public void Set(ObjectSetColorKey key, Color value) =>
        NeedsUpdateDependents |= Store(colors, key, value, static (a, b) => Same(a.ToVector(), b.ToVector()));

    public void Set(ObjectSetFloatKey key, float value) =>
        NeedsUpdateDependents |= Store(floats, key, value, static (a, b) => a.Equals(b));

    public void Set(ObjectSetMatrixKey key, Matrix4x4 value) =>
        NeedsUpdateDependents |= Store(matrices, key, value, Same);

    public void Set(ObjectSetVectorKey key, Vector4 value) =>
        NeedsUpdateDependents |= Store(vectors, key, value, Same);

    /// <summary>Fills a texture slot; null leaves it empty.</summary>
    public void Set(ObjectSetTextureKey key, TextureId? value) => Store(textures, key, value, static (a, b) => a == b);

    /// <summary>
    /// Counts one change if any of the set's textures has new content, and starts loading those that it passes.
    /// </summary>
    public void UpdateRevision(Graph graph)
    {
        foreach (var texture in textures.Values)
        {
            // A material that only awaits the sweep may name a chain of layers that has been rebuilt since.
            if (texture is null
                || (texture is ProceduralTextureId layered && !graph.ProceduralTextureCollection.Contains(layered)))
                continue;

            if (graph.GetTexture(texture).GetAsync(out var node) == RestorationState.Restored && node!.NeedsUpdateDependents)
            {
                Revision++;
                return;
            }
        }
    }

    public void ClearNeedsUpdateDependents() => NeedsUpdateDependents = false;

    private bool Store<TKey, TValue>(Dictionary<TKey, TValue> values, TKey key, TValue value, Func<TValue, TValue, bool> same)
        where TKey : ObjectSetKey
    {
        if (values.TryGetValue(key, out var stored) && same(stored, value))
            return false;

        values[key] = value;
        Revision++;
        return true;
    }

    private static bool Same(Vector4 a, Vector4 b) => Vector4.DistanceSquared(a, b) < SmallestSquaredChange;

    private static bool Same(Matrix4x4 a, Matrix4x4 b) => Same(a.X, b.X) && Same(a.Y, b.Y) && Same(a.Z, b.Z) && Same(a.W, b.W);
}
