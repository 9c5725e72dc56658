/*
 * Loads a recipe from its protobuf message into plain properties. It holds other assets only by id
 * and resolves none of them here, so an id that leads nowhere goes unnoticed at this point.
 */
namespace KelvoCore.Common.AssetTypes;

/// <summary>What a new character is made from: a base body, its part groups and its global textures.</summary>
public sealed class SharedRecipe : IProtobufConvertibleAsset<Pb.SharedRecipe>
{
    public string ResourceName { get; set; } = "";
    public Pb.LocalizedString? Name { get; set; }
    public string PresetId { get; set; } = "";
    public bool Edited { get; set; }
    public string BaseModelDefinitionId { get; set; } = "";
    public string[] PartGroupIds { get; set; } = [];
    public string[] AttachmentIds { get; set; } = [];
    public string GlobalResourceDefinitionId { get; set; } = "";

    public void FromProtobuf(Pb.SharedRecipe serialized)
    {
        ResourceName = Required(serialized.AssetHeader, "SharedRecipe.asset_header").ResourceName;
        // Keeps a reference to the message's own object, or null if it has none, whereas the id
        // lists below are copied into new arrays.
        Name = serialized.Name;
        PresetId = serialized.PresetId;
        Edited = serialized.Edited;
        BaseModelDefinitionId = serialized.BaseModelDefinitionId;
        PartGroupIds = [.. serialized.PartGroupIds];
        AttachmentIds = [.. serialized.AttachmentIds];
        GlobalResourceDefinitionId = serialized.GlobalResourceDefinitionId;
    }
}
