/*
 * Holds the part groups of a collection and two maps of overrides, and converts all three to and
 * from protobuf. An instance is filled from a shared recipe, one group per listed id, or by
 * FromProtobuf. After reading, RestoreAssets has to run before anything uses the groups' assets,
 * because the message does not carry them.
 */
using KelvoCore.Common.AssetTypes;
using KelvoCore.Restorable;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>The body, face and clothing parts of a collection, with the mesh and blend-shape overrides that it brings.</summary>
public sealed class Base : IProtobufConvertibleObject<Pb.Specifics.Base>
{
    public OrderedDictionary<string, PartGroup> PartGroups { get; private init; } = [];

    // The keys of these two maps mean nothing; they are written back as they were read.
    public OrderedDictionary<string, MeshOverride> MeshOverrides { get; private init; } = [];
    public OrderedDictionary<string, BlendShapeOverride> BlendShapeOverrides { get; private init; } = [];

    public static Base CreateWithSharedRecipe(
        RestorationInfo restorationInfo, Common common, ReproductiveRandomIdGenerator reproductiveRandomIdGenerator,
        SharedRecipe sharedRecipe)
    {
        var created = new Base();
        // Every creation draws ids from the one generator, so a change in the order of the recipe
        // changes which group gets which id.
        foreach (var partGroupId in sharedRecipe.PartGroupIds)
            created.AddNewPartGroupWithId(restorationInfo, common, reproductiveRandomIdGenerator, partGroupId);

        return created;
    }

    /// <summary>
    /// The id is that of the asset; the group itself gets an id of its own from the generator. On
    /// the way, the materials of its parts are added to common.
    /// </summary>
    public void AddNewPartGroupWithId(
        RestorationInfo restorationInfo, Common common, ReproductiveRandomIdGenerator reproductiveRandomIdGenerator,
        string partGroupId) =>
        AddPartGroup(PartGroup.CreateWithAssetId(restorationInfo, common, reproductiveRandomIdGenerator, partGroupId));

    public void AddPartGroup(PartGroup partGroup) => PartGroups.AddById(partGroup);

    public void UpdateAssets(AssetUpdateInfo updateInfo)
    {
        foreach (var group in PartGroups.Values)
            group.UpdateAssets(updateInfo);
    }

    public void RestoreAssets(RestorationInfo restorationInfo)
    {
        foreach (var group in PartGroups.Values)
            group.RestoreAssets(restorationInfo);
    }

    /// <summary>
    /// The copy gets its own groups and overrides, but the cloned groups still point at the same
    /// asset objects.
    /// </summary>
    public Base CloneSpecificDeep() => new()
    {
        PartGroups = PartGroups.MapValues(group => group.CloneSpecificDeep()),
        MeshOverrides = MeshOverrides.MapValues(rule => rule.CloneDeep()),
        BlendShapeOverrides = BlendShapeOverrides.MapValues(weight => weight.CloneSpecificDeep()),
    };

    /// <summary>
    /// The groups go out as a plain list without their keys, and ReadById keys them again; the
    /// other two go out as maps, keys included.
    /// </summary>
    public Pb.Specifics.Base ToProtobuf() => new()
    {
        PartGroups = { PartGroups.Values.Select(group => group.ToProtobuf()) },
        MeshOverrides = { MeshOverrides.MapValues(rule => rule.ToProtobuf()) },
        BlendShapeOverrides = { BlendShapeOverrides.MapValues(weight => weight.ToProtobuf()) },
    };

    public void FromProtobuf(Pb.Specifics.Base serialized)
    {
        PartGroups.ReadById(serialized.PartGroups);
        ReadInto(MeshOverrides, serialized.MeshOverrides);
        ReadInto(BlendShapeOverrides, serialized.BlendShapeOverrides);
    }
}
