/*
 * Gathers all hair of a collection in three ordered dictionaries, one for each kind of group, and
 * clones, saves and loads them together. Each group converts itself; this type only walks the
 * dictionaries.
 */
namespace KelvoCore.Common.SpecificTypes;

/// <summary>The hair of a collection; each kind of group has ids of its own. Only the hair of presets is built.</summary>
public sealed class Hair : IProtobufConvertibleObject<Pb.Specifics.Hair>
{
    /// <summary>
    /// The setter is private, so code outside changes the dictionary's content but cannot replace
    /// it.
    /// </summary>
    public OrderedDictionary<string, BrushHairGroup> BrushHairGroups { get; private init; } = [];
    public OrderedDictionary<string, ProceduralHairGroup> ProceduralHairGroups { get; private init; } = [];
    public OrderedDictionary<string, HairBoneGroup> HairBoneGroups { get; private init; } = [];

    /// <summary>The brush groups, then the procedural ones.</summary>
    public IEnumerable<HairGroup> StrandGroups => BrushHairGroups.Values.Concat<HairGroup>(ProceduralHairGroups.Values);

    public static Hair CreateEmpty() => new();

    /// <summary>
    /// Groups are cloned too, so editing a copied group leaves this hair unchanged.
    /// </summary>
    public Hair CloneSpecificDeep() => new()
    {
        BrushHairGroups = BrushHairGroups.MapValues(group => group.CloneSpecificDeep()),
        ProceduralHairGroups = ProceduralHairGroups.MapValues(group => group.CloneSpecificDeep()),
        HairBoneGroups = HairBoneGroups.MapValues(group => group.CloneSpecificDeep()),
    };

    /// <summary>
    /// Only the values are written, in dictionary order. A key that differs from its group's Id is
    /// therefore not saved.
    /// </summary>
    public Pb.Specifics.Hair ToProtobuf() => new()
    {
        BrushHairGroups = { BrushHairGroups.Values.Select(group => group.ToProtobuf()) },
        ProceduralHairGroups = { ProceduralHairGroups.Values.Select(group => group.ToProtobuf()) },
        HairBoneGroups = { HairBoneGroups.Values.Select(group => group.ToProtobuf()) },
    };

    public void FromProtobuf(Pb.Specifics.Hair serialized)
    {
        BrushHairGroups.ReadById(serialized.BrushHairGroups);
        ProceduralHairGroups.ReadById(serialized.ProceduralHairGroups);
        HairBoneGroups.ReadById(serialized.HairBoneGroups);
    }
}
