using Kelvo.Engine;

namespace KelvoCore.Editing;

// What the editor asks about the active document.
public sealed partial class Context
{
    public OrderedDictionary<string, TransferableGroupInfo> GetActiveTransferableGroups() =>
        ActiveModel.GetActiveTransferableGroups();

    public OrderedDictionary<string, TransferableGroupInfo> GetActiveLeafTransferableGroups() =>
        ActiveModel.GetActiveLeafTransferableGroups();

    public string? GetTransferableGroupIdOfType(string type) => ActiveModel.GetTransferableGroupIdOfType(type);

    public string GetTypeOfTransferableGroup(string transferableGroupId) =>
        ActiveModel.GetTypeOfTransferableGroup(transferableGroupId);

    public string GetEditTypeOfTransferableGroup(string transferableGroupId) =>
        ActiveModel.GetEditTypeOfTransferableGroup(transferableGroupId);

    public OrderedDictionary<string, TransferableGroupParameterInfo> GetParametersForTransferableGroup(
        string transferableGroupId) =>
        ActiveModel.GetParametersForTransferableGroup(transferableGroupId);

    public Color GetColorParameter(string transferableGroupId, string editKey) =>
        ActiveModel.GetColorParameter(transferableGroupId, editKey);

    public bool GetRepresentativeAllHairColor(out Color color, out Color shadeColor, out Color highlightColor) =>
        ActiveModel.GetRepresentativeAllHairColor(out color, out shadeColor, out highlightColor);

    public bool GetRepresentativeFrontHairColor(out Color color, out Color shadeColor, out Color highlightColor) =>
        ActiveModel.GetRepresentativeFrontHairColor(out color, out shadeColor, out highlightColor);

    public bool GetRepresentativeBackHairColor(out Color color, out Color shadeColor, out Color highlightColor) =>
        ActiveModel.GetRepresentativeBackHairColor(out color, out shadeColor, out highlightColor);
}
