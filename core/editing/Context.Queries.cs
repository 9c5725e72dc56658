/*
 * Answers questions about the character by passing them to ActiveModel, so the answers come from
 * the editing copy during an edit and from the committed document otherwise. Nothing is cached
 * here, so an answer fetched before a commit or a discard may no longer match afterwards. Ids and
 * keys are passed on as they come; apart from the two lookups that handle a missing type or key
 * themselves, an unknown one is left to the model.
 */
using Kelvo.Engine;

namespace KelvoCore.Editing;

// What the editor asks about the active document.
public sealed partial class Context
{
    public OrderedDictionary<string, TransferableGroupInfo> GetActiveTransferableGroups() =>
        ActiveModel.GetActiveTransferableGroups();

    public OrderedDictionary<string, TransferableGroupInfo> GetActiveLeafTransferableGroups() =>
        ActiveModel.GetActiveLeafTransferableGroups();

    /// <summary>
    /// May be null, which the caller must handle; RequireGroupOfType turns that null into an
    /// exception instead.
    /// </summary>
    public string? GetTransferableGroupIdOfType(string type) => ActiveModel.GetTransferableGroupIdOfType(type);

    /// <summary>The id of the worn group of a type that every character has.</summary>
    public string RequireGroupOfType(string type) =>
        GetTransferableGroupIdOfType(type) ?? throw new KeyNotFoundException($"The character has no group of the type {type}.");

    public string GetTypeOfTransferableGroup(string transferableGroupId) =>
        ActiveModel.GetTypeOfTransferableGroup(transferableGroupId);

    public string GetEditTypeOfTransferableGroup(string transferableGroupId) =>
        ActiveModel.GetEditTypeOfTransferableGroup(transferableGroupId);

    public OrderedDictionary<string, TransferableGroupParameterInfo> GetParametersForTransferableGroup(
        string transferableGroupId) =>
        ActiveModel.GetParametersForTransferableGroup(transferableGroupId);

    /// <summary>One weight, without making the map of all; null if the group has no such key.</summary>
    public float? FindBoneTransformParameter(string transferableGroupId, string key) =>
        ActiveModel.TransferableGroups[transferableGroupId].EditableElements.ContainsKey(key)
            ? ActiveModel.GetBoneTransformParameter(transferableGroupId, key)
            : null;

    /// <summary>
    /// Unlike FindBoneTransformParameter, this does not look first whether the group has the key.
    /// </summary>
    public Color GetColorParameter(string transferableGroupId, string editKey) =>
        ActiveModel.GetColorParameter(transferableGroupId, editKey);

    /// <summary>
    /// Hands on the model's answer and its three colours unchanged; the front and back variants
    /// below do the same for their own part of the hair.
    /// </summary>
    public bool GetRepresentativeAllHairColor(out Color color, out Color shadeColor, out Color highlightColor) =>
        ActiveModel.GetRepresentativeAllHairColor(out color, out shadeColor, out highlightColor);

    public bool GetRepresentativeFrontHairColor(out Color color, out Color shadeColor, out Color highlightColor) =>
        ActiveModel.GetRepresentativeFrontHairColor(out color, out shadeColor, out highlightColor);

    public bool GetRepresentativeBackHairColor(out Color color, out Color shadeColor, out Color highlightColor) =>
        ActiveModel.GetRepresentativeBackHairColor(out color, out shadeColor, out highlightColor);
}
