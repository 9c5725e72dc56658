/*
 * Maps a worn group's type and edit type to a factory for its sliders, or to null if it has none.
 * One lookup serves both the question whether a group can be configured and the opening of its
 * sliders, so the two answers can't drift apart.
 */
using Kelvo.Main.ModelEditor.Configuration;
using KelvoCore.Editing;
using static KelvoCore.Common.TransferableTypes.TransferableGroupType;

namespace Kelvo.Main.ModelEditor;

/// <summary>Knows which worn groups have sliders of their own: the eyebrows, and the eyeball set for its irises.</summary>
public static class TransferableGroupEditTypeInfo
{
    /// <summary>
    /// Only looks for a factory and never calls it, so asking builds no view models.
    /// </summary>
    public static bool IsParameterEditable(string type, string editType) => ConfigurationFor(type, editType) is not null;

    /// <summary>
    /// Eyebrows are recognised by edit type and their sliders act on the group's own type. An
    /// eyeball set is recognised by type, but its sliders act on the iris group of the same
    /// character type.
    /// </summary>
    internal static Func<Resources, Context, IConfigurationViewModel>? ConfigurationFor(string type, string editType) =>
        (type, editType) switch
        {
            (_, "TransferableGroupEditType.F00.Level1.Eyebrow" or "TransferableGroupEditType.M00.Level1.Eyebrow") =>
                (resources, context) => SimpleConfigurationViewModel.ForEyebrows(resources, context, type),
            (F00Level2EyeballSet, _) =>
                (resources, context) => SimpleConfigurationViewModel.ForIrises(resources, context, F00Level3Iris),
            (M00Level2EyeballSet, _) =>
                (resources, context) => SimpleConfigurationViewModel.ForIrises(resources, context, M00Level3Iris),
            _ => null,
        };
}
