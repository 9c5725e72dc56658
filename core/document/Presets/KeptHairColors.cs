/*
 * Reads the hair colours of a model when it is constructed and writes them into the hair of a
 * preset change later. It has to be constructed before the load writes any colour into a worn
 * preset, and PutBack belongs after the last preset has been put on.
 */
using KelvoCore.Common.TransferableTypes;
using EngineColor = Kelvo.Engine.Color;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>The hair colours that a character had before a preset load, for the hair that it has afterwards.</summary>
internal sealed class KeptHairColors
{
    /// <summary>Whose colours go where; a later line overwrites an earlier one.</summary>
    private static readonly (IReadOnlyList<string> From, string[] To)[] Routes =
    [
        (HairKind.All, [.. HairKind.All, .. HairKind.Front, .. HairKind.Back, .. HairKind.Base]),
        (HairKind.Front, [.. HairKind.All, .. HairKind.Front]),
        (HairKind.Back, [.. HairKind.All, .. HairKind.Back, .. HairKind.Base]),
    ];

    private readonly List<(string[] To, EngineColor Main, EngineColor Shade, EngineColor Highlight)> kept = [];

    public KeptHairColors(Model model)
    {
        foreach (var (from, to) in Routes)
        {
            // A route without a representative colour adds no entry, so it overwrites nothing
            // later.
            if (model.GetRepresentativeHairColor(from, out var main, out var shade, out var highlight))
                kept.Add((to, main, shade, highlight));
        }
    }

    public void PutBack(PresetChange change)
    {
        // The entries keep the order of the routes. If front and back hair both gave colours, new
        // all-in-one hair is written twice and ends with those of the back hair.
        foreach (var colors in kept)
            foreach (var hair in Model.OfTypes(change.Transferables, colors.To))
                foreach (var materialId in Model.CollectHairMaterials(hair))
                {
                    var elements = HairMaterialColors.Of(hair, materialId);
                    // Goes through the change and not straight to the element, so that abandoning
                    // or undoing can restore the former colour.
                    change.SetColor(hair, elements.Main, colors.Main);
                    change.SetColor(hair, elements.Shade, colors.Shade);
                    change.SetColor(hair, elements.Highlight, colors.Highlight);
                }
    }
}
