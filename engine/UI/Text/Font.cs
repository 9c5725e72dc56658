using System.Text;
using HarfBuzzSharp;
using SkiaSharp;
using SkiaSharp.HarfBuzz;

namespace Kelvo.Engine.UI;

/// <summary>
/// A typeface, shared and kept for as long as the program runs. Characters that it lacks come from other fonts.
/// </summary>
public sealed class Font
{
    internal const int ShapingUnits = 1000;

    private static readonly string[] SystemFamilies = ["Noto Sans CJK JP", "Noto Sans JP", "Hiragino Sans", "Yu Gothic"];
    private static readonly Dictionary<string, Font> Files = [];
    private static readonly Dictionary<(string Family, int Weight), Font> SystemCuts = [];
    private static readonly Dictionary<(Rune Character, bool IsEmoji), Font?> Fallbacks = [];

    private readonly SKTypeface typeface;
    private readonly SKFont outlines;
    private readonly bool isOfSystem;

    private Font(SKTypeface typeface, bool isOfSystem)
    {
        this.typeface = typeface;
        this.isOfSystem = isOfSystem;
        outlines = new SKFont(typeface, ShapingUnits) { Hinting = SKFontHinting.None, LinearMetrics = true, Subpixel = true };

        // The systems' fonts declare lines from 1 to 1.6 sizes high. One line box for all of them, centred on the square
        // of the Japanese characters, gives every page the same layout everywhere.
        (Ascent, Descent) = isOfSystem
            ? (1.005f, 0.245f)
            : (-outlines.Metrics.Ascent / ShapingUnits, outlines.Metrics.Descent / ShapingUnits);

        using var blob = typeface.OpenStream(out var index)?.ToHarfBuzzBlob();
        using var face = new Face(blob ?? Blob.Empty, index);
        Shaper = new HarfBuzzSharp.Font(face);
        Shaper.SetScale(ShapingUnits, ShapingUnits);
        Shaper.SetFunctionsOpenType();
    }

    /// <summary>The system's font for Latin and Japanese.</summary>
    public static Font Regular => field ??= FindSystemFont();

    public static Font Bold => Regular.BoldCut;

    public string Name => typeface.FamilyName;

    /// <summary>How far a line reaches above its baseline, as a share of the font size.</summary>
    public float Ascent { get; }

    public float Descent { get; }

    internal HarfBuzzSharp.Font Shaper { get; }

    internal Font BoldCut => field ??=
        isOfSystem && SKFontManager.Default.MatchFamily(Name, SKFontStyle.Bold) is { } bold ? OfSystem(bold) : this;

    /// <summary>
    /// A font among the built-in resources. One that is missing or unreadable is logged and reads as the regular one.
    /// </summary>
    public static Font Load(string path)
    {
        if (Files.TryGetValue(path, out var known))
            return known;

        if (BuiltInResources.Find(path) is { } file && SKTypeface.FromFile(file) is { } typeface)
            return Files[path] = new Font(typeface, isOfSystem: false);

        Log.Error($"The font \"{path}\" is missing or unreadable; the regular font stands in.");
        return Files[path] = Regular;
    }

    public bool Has(Rune character) => outlines.GetGlyph(character.Value) != 0;

    /// <summary>This font if it has the character, else the best one that does.</summary>
    /// <param name="asEmoji">The writer wants the coloured form of what the regular font has in black.</param>
    internal Font For(Rune character, bool asEmoji)
    {
        if (asEmoji && Fallback(character, isEmoji: true) is { } coloured)
            return coloured;

        if (Has(character))
            return this;

        if (Regular.Has(character))
            return Regular;

        // Some fonts for text have a few emoji in black, so a font for emoji goes before them.
        return Fallback(character, isEmoji: true) ?? Fallback(character, isEmoji: false) ?? this;
    }

    /// <summary>The box around a glyph's ink for a font size of 1, y down from the baseline.</summary>
    internal SKRect InkOf(ushort glyph)
    {
        Span<SKRect> ink = stackalloc SKRect[1];
        outlines.GetGlyphWidths([glyph], [], ink);
        return SKMatrix.CreateScale(1f / ShapingUnits, 1f / ShapingUnits).MapRect(ink[0]);
    }

    /// <summary>Outlines are fitted to the pixel grid only vertically, so that widths stay the same at every density.</summary>
    internal SKFont Rasteriser(float pixelSize, FontStyle style) => new(typeface, pixelSize)
    {
        Edging = SKFontEdging.Antialias,
        Hinting = isOfSystem ? SKFontHinting.Slight : SKFontHinting.None,
        Subpixel = true,
        LinearMetrics = true,
        Embolden = style.HasFlag(FontStyle.Bold) && !typeface.IsBold,
        BaselineSnap = isOfSystem,
        SkewX = style.HasFlag(FontStyle.Italic) ? -0.2f : 0,
    };

    private static Font? Fallback(Rune character, bool isEmoji)
    {
        if (!Fallbacks.TryGetValue((character, isEmoji), out var font))
        {
            string[]? languages = isEmoji ? ["und-Zsye"] : null;
            var found = SKFontManager.Default.MatchCharacter(null, SKFontStyle.Normal, languages, character.Value);
            Fallbacks[(character, isEmoji)] = font = found is null ? null : OfSystem(found);
        }

        return font;
    }

    private static Font OfSystem(SKTypeface typeface)
    {
        var key = (typeface.FamilyName, typeface.FontWeight);
        return SystemCuts.TryGetValue(key, out var known) ? known : SystemCuts[key] = new Font(typeface, isOfSystem: true);
    }

    private static Font FindSystemFont()
    {
        var installed = SKFontManager.Default.GetFontFamilies();
        if (SystemFamilies.FirstOrDefault(installed.Contains) is { } family)
            return OfSystem(SKFontManager.Default.MatchFamily(family, SKFontStyle.Normal));

        Log.Warning($"None of the fonts {string.Join(", ", SystemFamilies)} is installed; the system's default stands in.");
        return OfSystem(SKTypeface.Default);
    }
}
