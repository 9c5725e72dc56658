/*
 * Reads and writes hair colours by going from type ids to worn presets and on to the ids of their
 * hair materials. Reading takes the first material of the first preset that has one as the sample;
 * writing covers all collected materials of all matching presets. Both select presets with
 * OfTypes, list materials with CollectHairMaterials, and reach the colours through
 * HairMaterialColors.Of, whose three results are read or assigned through Value. The variants for
 * one kind of hair only fix the list of types.
 */
using KelvoCore.Common.TransferableTypes;
using EngineColor = Kelvo.Engine.Color;
using WornPresets = System.Collections.Generic.IReadOnlyDictionary<string, KelvoCore.Common.TransferableTypes.Transferable>;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>The main, shade and highlight colour of each kind of hair. Setting them changes the presets in place.</summary>
public sealed partial class Model
{
    public bool GetRepresentativeAllHairColor(
        out EngineColor color, out EngineColor shadeColor, out EngineColor highlightColor) =>
        GetRepresentativeHairColor(HairKind.All, out color, out shadeColor, out highlightColor);

    public bool GetRepresentativeFrontHairColor(
        out EngineColor color, out EngineColor shadeColor, out EngineColor highlightColor) =>
        GetRepresentativeHairColor(HairKind.Front, out color, out shadeColor, out highlightColor);

    public bool GetRepresentativeBackHairColor(
        out EngineColor color, out EngineColor shadeColor, out EngineColor highlightColor) =>
        GetRepresentativeHairColor(HairKind.Back, out color, out shadeColor, out highlightColor);

    public bool GetRepresentativeBaseHairColor(
        out EngineColor color, out EngineColor shadeColor, out EngineColor highlightColor) =>
        GetRepresentativeHairColor(HairKind.Base, out color, out shadeColor, out highlightColor);

    /// <summary>The colours of the first preset of these types that has a hair material; clear and false if none has.</summary>
    public bool GetRepresentativeHairColor(
        IReadOnlyList<string> typeIds, out EngineColor color, out EngineColor shadeColor, out EngineColor highlightColor)
    {
        // The out parameters need a value even if no preset matches and the loop body never runs.
        color = shadeColor = highlightColor = EngineColor.Clear;
        // The order of the worn presets decides, not that of typeIds: with types [A, B] and a B
        // worn before an A, the B is asked first.
        foreach (var transferable in OfTypes(Transferables, typeIds))
        {
            // A preset without hair materials sets the three colours to clear again, so they are
            // still clear when the loop ends without a result.
            if (GetRepresentativeHairColor(transferable, out color, out shadeColor, out highlightColor))
                return true;
        }

        return false;
    }

    /// <summary>The colours of the preset's first hair material; clear and false if it has none.</summary>
    public static bool GetRepresentativeHairColor(
        Transferable transferable, out EngineColor color, out EngineColor shadeColor, out EngineColor highlightColor)
    {
        color = shadeColor = highlightColor = EngineColor.Clear;
        // The pattern fails on an empty list. Otherwise it takes the first id, which is the first
        // strand group's own material if the preset has strand groups.
        if (CollectHairMaterials(transferable) is not [var materialId, ..])
            return false;

        var (main, shade, highlight) = HairMaterialColors.Of(transferable, materialId);
        color = main.Value;
        shadeColor = shade.Value;
        highlightColor = highlight.Value;
        return true;
    }

    public void SetAllHairColor(EngineColor color, EngineColor shadeColor, EngineColor highlightColor) =>
        SetHairColor(Transferables, HairKind.All, color, shadeColor, highlightColor);

    public void SetFrontHairColor(EngineColor color, EngineColor shadeColor, EngineColor highlightColor) =>
        SetHairColor(Transferables, HairKind.Front, color, shadeColor, highlightColor);

    public void SetBackHairColor(EngineColor color, EngineColor shadeColor, EngineColor highlightColor) =>
        SetHairColor(Transferables, HairKind.Back, color, shadeColor, highlightColor);

    public void SetBaseHairColor(EngineColor color, EngineColor shadeColor, EngineColor highlightColor) =>
        SetHairColor(Transferables, HairKind.Base, color, shadeColor, highlightColor);

    /// <summary>
    /// Works on any map, not just the document's own. The map stays as it is, but its preset
    /// objects are changed, so whoever else holds them sees the new colours.
    /// </summary>
    public static void SetHairColor(
        WornPresets transferables, IReadOnlyList<string> typeIds, EngineColor color, EngineColor shadeColor,
        EngineColor highlightColor)
    {
        foreach (var transferable in OfTypes(transferables, typeIds))
            SetColorToHairMaterials(transferable, CollectHairMaterials(transferable), color, shadeColor, highlightColor);
    }

    public static void SetColorToHairMaterials(
        Transferable transferable, IEnumerable<string> materialIds, EngineColor color, EngineColor shadeColor,
        EngineColor highlightColor)
    {
        // The ids are looked up in this preset, so they must come from it, as those of
        // CollectHairMaterials do.
        foreach (var materialId in materialIds)
        {
            var (main, shade, highlight) = HairMaterialColors.Of(transferable, materialId);
            main.Value = color;
            shade.Value = shadeColor;
            highlight.Value = highlightColor;
        }
    }

    /// <summary>The materials of a preset's hair groups and strands and, for base hair, of its parts; each once.</summary>
    public static IReadOnlyList<string> CollectHairMaterials(Transferable transferable)
    {
        var collection = transferable.Collection;
        // Each group's material comes before those of its strands. A group with m1 and strands m2
        // and m1 gives m1, m2, m1, which Distinct below cuts to m1, m2.
        var ids = collection.Addition.Hair.StrandGroups
            .SelectMany(group => group.ResolveStrands().Select(strand => strand.MaterialId).Prepend(group.MaterialId));
        // Parts count as hair only for the base hair types; for other types their materials are
        // left out, so recolouring does not touch them.
        if (HairKind.Base.Contains(transferable.TypeId))
        {
            var parts = collection.Base.PartGroups.Values.SelectMany(group => group.OverrideParts);
            ids = ids.Concat(parts.SelectMany(part => part.OverrideMaterialIds));
        }

        // Runs the lazy query once and fixes the result. Its order matters, as the representative
        // colour comes from the first id.
        return [.. ids.Distinct()];
    }

    /// <summary>
    /// Filters lazily in the order of the map, so the map must not gain or lose presets while a
    /// caller enumerates. Changing colours inside the presets is fine.
    /// </summary>
    internal static IEnumerable<Transferable> OfTypes(WornPresets transferables, IReadOnlyList<string> typeIds) =>
        transferables.Values.Where(transferable => typeIds.Contains(transferable.TypeId));
}
