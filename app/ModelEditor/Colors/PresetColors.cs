/*
 * Holds the colours that the editor offers ready-made, written as hex text and parsed once, when
 * the class is first used. The twelve single colours serve twice: alone as swatches, and doubled
 * as pairs for the eyes. Skins are rows of three. The properties wrap the parsed colours in item
 * models on demand, so the arrays themselves stay inside the class.
 */
using System.Globalization;
using Kelvo.Main.ModelEditor.ColorItem;
using Kelvo.Main.ModelEditor.EyeColorSet;
using Kelvo.Main.ModelEditor.SkinColorSet;

namespace Kelvo.Main.ModelEditor;

/// <summary>The editor's fixed palettes. Every read makes new items with new ids, which belong to the caller.</summary>
public static class PresetColors
{
    /// <summary>
    /// The order counts. Among the eye colours, the first entry is what a new colour or pair starts
    /// from when nothing is selected, and the odd pair takes entries 3 and 4, #DF918D and #7A3980.
    /// </summary>
    private static readonly Color[] Colors = Parse(
        "#6E5B4D", "#414168", "#E8443F", "#DF918D", "#7A3980", "#27574C",
        "#EEDB54", "#F58845", "#A0D9CC", "#C3B08C", "#E5E9ED", "#464D54");

    /// <summary>Main colour, shadow and highlight.</summary>
    private static readonly Color[][] Skins =
    [
        Parse("#EFBAA3", "#D9866A", "#FAEBDE"),
        Parse("#EEC1A2", "#E38C70", "#F9EDDE"),
        Parse("#ECD3CC", "#CA9A90", "#FCF5EF"),
        Parse("#E4C4B9", "#CA9283", "#FDF0E8"),
        Parse("#E8BEAE", "#C58675", "#F9EBE0"),
        Parse("#DEBFBD", "#C4938F", "#FCF1ED"),
        Parse("#E4B4A6", "#C97F74", "#FCE8DF"),
        Parse("#DCA398", "#BE7469", "#FADFD6"),
        Parse("#D7A58C", "#AC6E59", "#F1DBC4"),
        Parse("#D39B76", "#B46D51", "#F1D7B4"),
        Parse("#C08460", "#9B5A3E", "#E9C9A0"),
        Parse("#9C6F69", "#734744", "#D9C0B9"),
        Parse("#664647", "#452B2E", "#B09695"),
        Parse("#3B2929", "#281819", "#816F6D"),
        Parse("#985334", "#713723", "#D4A77D"),
        Parse("#76391D", "#522311", "#BC8356"),
        Parse("#441909", "#2E0C00", "#8A5239"),
        Parse("#9AD6AA", "#418F7F", "#E2FCE7"),
        Parse("#9BABE6", "#6D6FB5", "#E1E6FC"),
        Parse("#C39BE6", "#836DB5", "#F2E2FC"),
        Parse("#E48E8E", "#B44E66", "#F8D7D7"),
    ];

    public static ColorItemModel[] PresetColorItems => Array.ConvertAll(Colors, color => new ColorItemModel(color));

    /// <summary>Each colour for both eyes, and one odd pair.</summary>
    public static EyeColorSetItemModel[] PresetEyeColorSetItems =>
        [.. Colors.Select(color => new EyeColorSetItemModel(color, color)), new(Colors[3], Colors[4])];

    /// <summary>
    /// Each row must have three colours; a shorter one would parse, and fail only here with an
    /// index error.
    /// </summary>
    public static SkinColorSetItemModel[] PresetSkinColorSetItems =>
        Array.ConvertAll(Skins, skin => new SkinColorSetItemModel(skin[0], skin[1], skin[2]));

    /// <summary>Reads "#RRGGBB".</summary>
    public static Color StringToColor(string code) => code is ['#', _, _, _, _, _, _]
        && int.TryParse(code.AsSpan(1), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var rgb)
            ? new Color32((byte)(rgb >> 16), (byte)(rgb >> 8), (byte)rgb)
            : throw new FormatException($"\"{code}\" is not a colour of the form #RRGGBB.");

    /// <summary>
    /// The static fields are filled through this, so one malformed code makes the whole class
    /// unusable. For example, #E8443F gives the bytes 232, 68 and 63.
    /// </summary>
    private static Color[] Parse(params string[] codes) => Array.ConvertAll(codes, StringToColor);
}
