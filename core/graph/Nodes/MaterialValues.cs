using Kelvo.Engine;

namespace KelvoCore.ModelGraph;

/// <summary>
/// A material's plain values at one revision, as avatar states hold them. All states of that revision share them.
/// </summary>
internal sealed class MaterialValues(ObjectSet set)
{
    public long Revision { get; } = set.Revision;
    public Dictionary<string, Color[]> Colors { get; } = AsArrays(set.Colors);
    public Dictionary<string, float[]> Floats { get; } = AsArrays(set.Floats);
    public Dictionary<string, Matrix4x4[]> Matrices { get; } = AsArrays(set.Matrices);
    public Dictionary<string, Vector4[]> Vectors { get; } = AsArrays(set.Vectors);

    private static Dictionary<string, TValue[]> AsArrays<TKey, TValue>(IReadOnlyDictionary<TKey, TValue> values)
        where TKey : ObjectSetKey =>
        values.ToDictionary(static pair => pair.Key.Value, static pair => new[] { pair.Value });
}
