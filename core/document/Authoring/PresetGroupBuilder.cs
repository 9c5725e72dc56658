using KelvoCore.Common.TransferableTypes;

namespace KelvoCore.Authoring;

/// <summary>Puts one preset group together; its entries apply in the order of the calls.</summary>
public sealed class PresetGroupBuilder(string typeId, string editTypeId, string resourceName)
{
    private readonly TransferableGroup group =
        new() { TypeId = typeId, EditTypeId = editTypeId, Entries = [], EditableElements = [] };

    public string TypeId => group.TypeId;
    public string ResourceName => resourceName;

    public PresetGroupBuilder Bring(string transferableId) => Add(TransferableGroupEntryType.Transferable, transferableId);

    public PresetGroupBuilder BringGroup(string groupId) => Add(TransferableGroupEntryType.TransferableGroup, groupId);

    public PresetGroupBuilder Recommend(string groupId) => Add(TransferableGroupEntryType.RecommendedTransferableGroup, groupId);

    public PresetGroupBuilder Clear(string transferableType) => Add(TransferableGroupEntryType.Clear, transferableType);

    public PresetGroupBuilder ClearByResourceName(string name) => Add(TransferableGroupEntryType.ClearByResourceName, name);

    /// <summary>Adds a slider for a pose parameter, which has the slider's key unless another is given.</summary>
    public PresetGroupBuilder EditPose(string key, string transferableId, string? poseKey = null) =>
        Edit(key, transferableId, new(new TransferableGroupEditableBoneTransformElement { Key = poseKey ?? key }));

    /// <summary>Adds a colour picker for a colour element.</summary>
    public PresetGroupBuilder EditColor(string key, string transferableId, string colorId) =>
        Edit(key, transferableId, new(new TransferableGroupEditableColorElement { ColorId = colorId }));

    /// <summary>A copy of the group as it stands, ready to be worn.</summary>
    public TransferableGroup Build(string id)
    {
        var built = group.CloneSpecificDeep();
        built.Header = new() { Id = id, ResourceName = resourceName };
        return built;
    }

    /// <summary>The group as the catalogue stores it.</summary>
    public Pb.Transferables.TransferableGroup ToProtobuf(string id) => Build(id).ToProtobuf(id);

    private PresetGroupBuilder Add(TransferableGroupEntryType type, string body)
    {
        group.Entries.Add(new TransferableGroupEntry(type, body));
        return this;
    }

    private PresetGroupBuilder Edit(string key, string transferableId, TransferableGroupEditableElement element)
    {
        element.Key = key;
        element.TransferableId = transferableId;
        group.EditableElements.Add(key, element);
        return this;
    }
}
