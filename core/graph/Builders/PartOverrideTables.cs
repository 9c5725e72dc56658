using KelvoCore.Common.AssetTypes;
using KelvoCore.Common.SpecificTypes;
using PartAsset = KelvoCore.Common.AssetTypes.Part;

namespace KelvoCore.Editing;

/// <summary>What the collections of a document ask of one another's parts: other meshes, and blend-shape weights.</summary>
internal sealed class PartOverrideTables(BuildPass pass)
{
    private readonly ILookup<string, MeshOverride> meshOverrides =
        pass.Collections.SelectMany(MeshOverridesOf).ToLookup(static record => record.Key);

    private readonly ILookup<(string?, string?), BlendShapeOverride> blendShapeOverrides = pass.PresetCollections
        .SelectMany(static collection => collection.Base.BlendShapeOverrides.Values)
        .ToLookup(static weight => ((string?)weight.PartGroupMergeKey, (string?)weight.PartMergeKey));

    /// <summary>
    /// The mesh of the first candidate whose condition holds for the flags that anyone declares under the part's key, or the
    /// part's own. Greater priorities come first; equal ones keep the document's order.
    /// </summary>
    public string MeshIdFor(PartAsset part)
    {
        if (part.MeshOverrideKey is null || !meshOverrides.Contains(part.MeshOverrideKey))
            return part.MeshId;

        var records = meshOverrides[part.MeshOverrideKey];
        var flags = records.SelectMany(static record => record.Flags).ToHashSet();
        var chosen = records
            .OrderByDescending(static record => record.Priority)
            .SelectMany(static record => record.Entries)
            .FirstOrDefault(entry =>
                flags.IsSupersetOf(entry.Condition.PositiveFlags) && !flags.Overlaps(entry.Condition.NegativeFlags));
        return chosen?.MeshId ?? part.MeshId;
    }

    /// <summary>The weights that presets set on the part with these merge keys, in the document's order.</summary>
    public IEnumerable<KeyValuePair<string, float>> BlendShapeValuesFor(string? partGroupMergeKey, string? partMergeKey) =>
        blendShapeOverrides[(partGroupMergeKey, partMergeKey)]
            .Select(static weight => KeyValuePair.Create(weight.BlendShapeCompatKey, weight.Value));

    private static IEnumerable<MeshOverride> MeshOverridesOf(SpecificCollection collection) =>
        collection.Base.PartGroups.Values
            .SelectMany(static group => group.Asset.MeshOverrides)
            .Concat(collection.Base.MeshOverrides.Values);
}
