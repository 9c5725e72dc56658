using KelvoCore.Restorable;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>An instance of a part asset: one mesh with its materials and blend-shape weights.</summary>
public sealed class Part : AssetElement, IProtobufConvertibleObject<Pb.Specifics.Part>
{
    private OrderedDictionary<string, MaterialOverride> materialOverrides = [];

    public Pb.LocalizedString? NameOverride { get; set; }

    /// <summary>The overrides by the keys of the asset's material slots.</summary>
    public IReadOnlyDictionary<string, MaterialOverride> MaterialOverrides => materialOverrides;

    public OrderedDictionary<string, float> BlendShapeValues { get; private set; } = [];
    public string? MergeKey { get; set; }
    public string? ObjectNameOverride { get; set; }

    /// <summary>Never saved: after reading, it is null until <see cref="RestoreAssets"/>.</summary>
    public AssetTypes.Part Asset { get; set; } = null!;

    /// <summary>The material elements that fill slots of this part.</summary>
    public IEnumerable<string> OverrideMaterialIds =>
        materialOverrides.Values.Where(slot => slot.Status == NonRemovableOverrideStatus.Override)
            .Select(slot => slot.OverrideValueId);

    /// <summary>Adds the materials that the part needs to <paramref name="common"/>.</summary>
    /// <param name="sharedMaterials">The material elements made so far, by material asset id; new ones are added.</param>
    /// <param name="sharedTextures">The same for textures.</param>
    public static Part CreateWithAssetId(
        RestorationInfo restorationInfo, Common common, ReproductiveRandomIdGenerator reproductiveRandomIdGenerator,
        string assetId, IDictionary<string, string> sharedMaterials, IDictionary<string, string> sharedTextures)
    {
        var asset = restorationInfo.AssetStorage.GetAsset<AssetTypes.Part, Pb.Part>(assetId);
        return new Part
        {
            Id = reproductiveRandomIdGenerator.GetNext(),
            SharedElementInfo = new(assetId, asset.ResourceName),
            materialOverrides = asset.MaterialIds.MapValues(OverrideFor),
            MergeKey = asset.MergeKey,
            Asset = asset,
        };

        MaterialOverride OverrideFor(string materialAssetId)
        {
            if (!sharedMaterials.TryGetValue(materialAssetId, out var id))
            {
                var material = Material.CreateWithAssetId(
                    restorationInfo, common, reproductiveRandomIdGenerator, materialAssetId, sharedTextures);
                common.AddMaterial(material);
                sharedMaterials[materialAssetId] = id = material.Id;
            }

            var slot = new MaterialOverride();
            slot.SetOverrideValueId(id);
            return slot;
        }
    }

    public void RestoreAssets(RestorationInfo restorationInfo) =>
        Asset = restorationInfo.AssetStorage.GetAsset<AssetTypes.Part, Pb.Part>(Origin.SharedElementId);

    public Part CloneSpecificDeep()
    {
        var copy = (Part)MemberwiseClone();
        copy.materialOverrides = materialOverrides.MapValues(slot => slot.CloneSpecificDeep());
        copy.BlendShapeValues = new(BlendShapeValues);
        return copy;
    }

    public Pb.Specifics.Part ToProtobuf() => WithOrigin(new Pb.Specifics.Part
    {
        NameOverride = NameOverride.ToOptionalProtobuf(),
        MaterialOverrides = { materialOverrides.MapValues(slot => slot.ToProtobuf()) },
        BlendShapeValues = { BlendShapeValues },
        MergeKey = MergeKey,
        ObjectNameOverride = ObjectNameOverride,
    });

    public void FromProtobuf(Pb.Specifics.Part serialized)
    {
        ReadOrigin(serialized);
        NameOverride = Required(serialized.NameOverride, "Part.name_override").Body;
        materialOverrides = serialized.MaterialOverrides.MapValues(Read<MaterialOverride, Pb.Specifics.NonRemovableOverride>);
        BlendShapeValues = new(serialized.BlendShapeValues);
        MergeKey = serialized.MergeKey;
        ObjectNameOverride = serialized.ObjectNameOverride;
    }
}
