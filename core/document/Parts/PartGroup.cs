using KelvoCore.Common.AssetTypes;
using KelvoCore.Restorable;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>An instance of a part-group asset, such as a face or a garment.</summary>
public sealed class PartGroup : AssetElement, IProtobufConvertibleObject<Pb.Specifics.PartGroup>
{
    public Pb.LocalizedString? NameOverride { get; set; }

    /// <summary>The overrides by the ids of their part elements.</summary>
    public OrderedDictionary<string, PartOverride> PartOverrides { get; set; } = [];

    /// <summary>A group of the base collection is built together with the presets' groups of the same key.</summary>
    public string? MergeKey { get; set; }

    // Never saved: after reading, these two are null until RestoreAssets.
    public AssetTypes.PartGroup Asset { get; set; } = null!;
    public PartGroupDefinition PartGroupDefinitionAsset { get; set; } = null!;

    /// <summary>The parts that take part in building the avatar.</summary>
    public IEnumerable<Part> OverrideParts =>
        PartOverrides.Values.Where(place => place.Status == PartOverrideStatus.Override).Select(place => place.OverridePart);

    /// <summary>The group's parts share their materials and textures with one another, and with no other group.</summary>
    public static PartGroup CreateWithAssetId(
        RestorationInfo restorationInfo, Common common, ReproductiveRandomIdGenerator reproductiveRandomIdGenerator,
        string assetId)
    {
        var group = new PartGroup();
        group.LoadAssets(restorationInfo, assetId);
        group.Id = reproductiveRandomIdGenerator.GetNext();
        group.SharedElementInfo = new(assetId, group.Asset.ResourceName);
        group.MergeKey = group.Asset.MergeKey;

        Dictionary<string, string> materials = [], textures = [];
        foreach (var partId in group.Asset.PartIds)
        {
            var part = Part.CreateWithAssetId(
                restorationInfo, common, reproductiveRandomIdGenerator, partId, materials, textures);
            var place = new PartOverride();
            place.SetOverridePart(part);
            group.PartOverrides.Add(part.Id, place);
        }

        return group;
    }

    public override void UpdateAssets(AssetUpdateInfo updateInfo)
    {
        base.UpdateAssets(updateInfo);
        foreach (var part in OverrideParts)
            part.UpdateAssets(updateInfo);
    }

    public void RestoreAssets(RestorationInfo restorationInfo)
    {
        LoadAssets(restorationInfo, Origin.SharedElementId);
        foreach (var part in OverrideParts)
            part.RestoreAssets(restorationInfo);
    }

    public PartGroup CloneSpecificDeep()
    {
        var copy = (PartGroup)MemberwiseClone();
        copy.PartOverrides = PartOverrides.MapValues(place => place.CloneSpecificDeep());
        return copy;
    }

    public Pb.Specifics.PartGroup ToProtobuf() => WithOrigin(new Pb.Specifics.PartGroup
    {
        NameOverride = NameOverride.ToOptionalProtobuf(),
        PartOverrides = { PartOverrides.MapValues(place => place.ToProtobuf()) },
        MergeKey = MergeKey,
    });

    public void FromProtobuf(Pb.Specifics.PartGroup serialized)
    {
        ReadOrigin(serialized);
        NameOverride = Required(serialized.NameOverride, "PartGroup.name_override").Body;
        PartOverrides = serialized.PartOverrides.MapValues(Read<PartOverride, Pb.Specifics.PartOverride>);
        MergeKey = serialized.MergeKey;
    }

    private void LoadAssets(RestorationInfo restorationInfo, string assetId)
    {
        var storage = restorationInfo.AssetStorage;
        Asset = storage.GetAsset<AssetTypes.PartGroup, Pb.PartGroup>(assetId);
        PartGroupDefinitionAsset = storage.GetAsset<PartGroupDefinition, Pb.PartGroupDefinition>(Asset.PartGroupDefinitionId);
    }
}
