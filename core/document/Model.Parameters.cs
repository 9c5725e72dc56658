/*
 * Resolves a worn group's editable element to the value behind it. The group id and key give the
 * element, which names the preset and the pose or colour within it; the private helpers walk this
 * path for getters and setters alike. An unknown group or preset id throws KeyNotFoundException.
 */
using KelvoCore.Editing;
using EngineColor = Kelvo.Engine.Color;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>The sliders and colour pickers of the worn groups. Setting one changes the preset in place.</summary>
public sealed partial class Model
{
    public OrderedDictionary<string, TransferableGroupParameterInfo> GetParametersForTransferableGroup(
        string transferableGroupId) =>
        TransferableGroups[transferableGroupId].EditableElements
            .MapValues(element => Transferables[element.TransferableId].GetParameter(element));

    public float GetBoneTransformParameter(string transferableGroupId, string key)
    {
        var (weights, poseKey) = PoseBehind(transferableGroupId, key);
        // Throws if the preset has no weight under this pose key.
        return weights[poseKey];
    }

    public void SetBoneTransformParameter(string transferableGroupId, string key, float value)
    {
        var (weights, poseKey) = PoseBehind(transferableGroupId, key);
        // Adds the weight if it is missing, and a preset with any weight counts as moving bones
        // when it is replaced or removed.
        weights[poseKey] = value;
    }

    public EngineColor GetColorParameter(string transferableGroupId, string key) => ColorBehind(transferableGroupId, key).Value;

    public void SetColorParameter(string transferableGroupId, string key, EngineColor color) =>
        ColorBehind(transferableGroupId, key).Value = color;

    /// <summary>
    /// Hands out the preset's own dictionary instead of a weight, so that the setter can write
    /// through it.
    /// </summary>
    private (OrderedDictionary<string, float> Weights, string PoseKey) PoseBehind(string groupId, string key)
    {
        var element = TransferableGroups[groupId].EditableElements[key];
        var poseKey = element.BoneTransformElement.Key;
        return (Transferables[element.TransferableId].Collection.Global.BoneTransformParameters, poseKey);
    }

    /// <summary>
    /// Returns the stored colour object itself; assigning its Value is what changes the preset.
    /// </summary>
    private Color ColorBehind(string groupId, string key)
    {
        var element = TransferableGroups[groupId].EditableElements[key];
        var colorId = element.ColorElement.ColorId;
        return Transferables[element.TransferableId].Collection.Common.Colors[colorId];
    }
}
