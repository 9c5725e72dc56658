/*
 * Finds the colour elements of a hair material in two steps: the material's overrides turn a fixed
 * key into an element id, and the collection's colours turn that id into the element. The elements
 * are the preset's own objects, so setting a value on one recolours the preset.
 */
using KelvoCore.Common.SpecificTypes;

namespace KelvoCore.Common.TransferableTypes;

/// <summary>The three colour elements that a hair material's overrides name.</summary>
internal readonly record struct HairMaterialColors(Color Main, Color Shade, Color Highlight)
{
    public const string MainKey = "Color";
    public const string ShadeKey = "ShadeColor";
    public const string HighlightKey = "EmissionColor";

    public static HairMaterialColors Of(Transferable transferable, string materialId)
    {
        var common = transferable.Collection.Common;
        var overrides = common.Materials[materialId].ColorOverrideParameters;
        return new(ElementOf(MainKey), ElementOf(ShadeKey), ElementOf(HighlightKey));

        Color ElementOf(string key) => common.Colors[overrides[key].OverrideValueId];
    }
}
