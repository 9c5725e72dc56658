namespace KelvoCore.Common.AssetTypes;

/// <summary>Parts that form one unit of a character, such as the body or the shoes.</summary>
public sealed class PartGroup : IProtobufConvertibleAsset<Pb.PartGroup>
{
    public string ResourceName { get; set; } = "";
    public Pb.LocalizedString? Name { get; set; }
    public string PresetId { get; set; } = "";
    public bool Edited { get; set; }
    public string PartGroupDefinitionId { get; set; } = "";
    public string[] PartIds { get; set; } = [];
    public Pb.PartSubCategory PartSubCategory { get; set; }
    public MeshOverride[] MeshOverrides { get; set; } = [];

    /// <summary>Groups of one key are built together. The empty key is a key like any other; null is none.</summary>
    public string? MergeKey { get; set; }

    public void FromProtobuf(Pb.PartGroup serialized)
    {
        ResourceName = Required(serialized.AssetHeader, "PartGroup.asset_header").ResourceName;
        Name = serialized.Name;
        PresetId = serialized.PresetId;
        Edited = serialized.Edited;
        PartGroupDefinitionId = serialized.PartGroupDefinitionId;
        PartIds = [.. serialized.PartIds];
        PartSubCategory = serialized.PartSubCategory;
        MeshOverrides = ReadAll<MeshOverride, Pb.MeshOverride>(serialized.MeshOverrides);
        MergeKey = serialized.MergeKey;
    }
}
