/*
 * Splits a marked-up string into plain characters, a style for each, and the index each had in the
 * source. A first pass pairs the tags by regex; the constructor then walks the source once,
 * skipping paired tags and keeping a stack of outer styles. Layout and shaping work on plain
 * indices, and go back through the source indices to count what is shown with tags included.
 */
using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Kelvo.Engine.UI;

/// <summary>What tags have made of one character; without a size or a colour it takes the text's own.</summary>
internal readonly record struct CharacterStyle(FontStyle Cut, int? Size = null, Color32? Color = null);

/// <summary>A text with its b, i, size and color tags taken out. A tag without its partner stays as it was written.</summary>
internal sealed partial class RichText
{
    private const int LargestSize = 500;

    private static readonly Dictionary<string, string> NamedColors = new(StringComparer.OrdinalIgnoreCase)
    {
        ["black"] = "#000000", ["white"] = "#ffffff", ["grey"] = "#808080", ["gray"] = "#808080", ["silver"] = "#c0c0c0",
        ["red"] = "#ff0000", ["green"] = "#008000", ["blue"] = "#0000ff", ["yellow"] = "#ffff00", ["orange"] = "#ffa500",
        ["cyan"] = "#00ffff", ["magenta"] = "#ff00ff", ["purple"] = "#800080", ["lime"] = "#00ff00", ["brown"] = "#a52a2a",
    };

    private readonly List<CharacterStyle> styles = [];
    /// <summary>
    /// Holds one entry more than the styles, for the end: "&lt;b&gt;a&lt;/b&gt;" gives the plain
    /// text "a" and the indices 3 and 8.
    /// </summary>
    private readonly List<int> sourceIndices = [];

    public RichText(string source, FontStyle cut, bool readsTags)
    {
        var tags = readsTags && source.Contains('<') ? PairedTags(source) : null;
        var plain = new StringBuilder(source.Length);
        var outer = new Stack<CharacterStyle>();
        var style = new CharacterStyle(cut);
        for (var i = 0; i < source.Length; i++)
        {
            if (tags is not null && tags.TryGetValue(i, out var tag))
            {
                // The style from before the tag is saved, so that the closing tag brings it back
                // whatever the tag changed.
                if (!Closes(tag))
                    outer.Push(style);

                style = Closes(tag) ? outer.Pop() : Apply(tag, style)!.Value;
                // The loop's own increment steps over the tag's last character.
                i += tag.Length - 1;
                continue;
            }

            plain.Append(source[i]);
            styles.Add(style);
            sourceIndices.Add(i);
        }

        sourceIndices.Add(source.Length);
        Plain = plain.ToString();
    }

    /// <summary>
    /// Leaves both lists empty; the caller must fill them to match the text.
    /// </summary>
    private RichText(string plain) => Plain = plain;

    public string Plain { get; }

    public CharacterStyle StyleAt(int index) => styles[index];

    /// <summary>Where a character of <see cref="Plain"/>, or its end, stands in the text with the tags.</summary>
    public int SourceIndex(int index) => sourceIndices[index];

    /// <summary>The first characters, followed by an ellipsis in the style of the first one that it replaces.</summary>
    public RichText Shortened(int length)
    {
        // The length must be below that of the plain text, as the ellipsis needs a replaced
        // character's style. Untagged "abcd" cut to 2 gives "ab…" with the indices 0, 1, 2, 2: the
        // end maps to where the cut was made, so the ellipsis counts for nothing in the source.
        var shortened = new RichText(Plain[..length] + '…');
        shortened.styles.AddRange(styles[..(length + 1)]);
        shortened.sourceIndices.AddRange([.. sourceIndices[..(length + 1)], sourceIndices[length]]);
        return shortened;
    }

    private static bool Closes(Match tag) => tag.ValueSpan[1] == '/';

    private static Dictionary<int, Match> PairedTags(string source)
    {
        var paired = new Dictionary<int, Match>();
        var open = new List<Match>();
        foreach (Match tag in Tag().Matches(source))
        {
            if (!Closes(tag))
            {
                // Whether Apply gives null depends on the tag alone, not on the style, so a tag
                // accepted here can't fail in the constructor.
                if (Apply(tag, default) is not null)
                    open.Add(tag);
            }
            else if (open.FindLastIndex(other => NameOf(other) == NameOf(tag)) is >= 0 and var partner)
            {
                (paired[open[partner].Index], paired[tag.Index]) = (open[partner], tag);
                // Tags opened inside the pair and still open lose their chance of a partner, which
                // keeps pairs nested and the style stack balanced. In "<b><i>x</b></i>" only b is
                // paired, and "<i>x</i>" remains as text.
                open.RemoveRange(partner, open.Count - partner);
            }
        }

        return paired;
    }

    private static string NameOf(Match tag) => tag.Groups[1].Value.ToLowerInvariant();

    /// <summary>
    /// Null marks a tag that is to stay as text, such as "&lt;b=1&gt;" or "&lt;size=big&gt;". A
    /// size out of range is clamped instead: 0 becomes 1, and 900 becomes 500.
    /// </summary>
    private static CharacterStyle? Apply(Match tag, CharacterStyle style) =>
        (NameOf(tag), tag.Groups[2].Value.Trim('"', '\'')) switch
        {
            ("b", "") => style with { Cut = style.Cut | FontStyle.Bold },
            ("i", "") => style with { Cut = style.Cut | FontStyle.Italic },
            ("size", var value) when int.TryParse(value, CultureInfo.InvariantCulture, out var size) =>
                style with { Size = Math.Clamp(size, 1, LargestSize) },
            ("color", var value) when ParseColor(NamedColors.GetValueOrDefault(value, value)) is { } color =>
                style with { Color = color },
            _ => null,
        };

    /// <summary>
    /// Reads red, green, blue and an optional alpha; without alpha the padding makes it opaque.
    /// "#f80" doubles to "ff8800", is padded to "ff8800ff" and gives 255, 136, 0, 255. A name
    /// missing from the table arrives unchanged and fails for want of a "#".
    /// </summary>
    private static Color32? ParseColor(string text)
    {
        if (text is not ['#', .. var digits])
            return null;

        if (digits.Length is 3 or 4)
            digits = string.Concat(digits.Select(digit => $"{digit}{digit}"));

        return digits.Length is 6 or 8
            && uint.TryParse(digits.PadRight(8, 'f'), NumberStyles.AllowHexSpecifier, null, out var rgba)
            ? new Color32((byte)(rgba >> 24), (byte)(rgba >> 16), (byte)(rgba >> 8), (byte)rgba)
            : null;
    }

    [GeneratedRegex("</?(b|i|size|color)(?:=([^<>]*))?>", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Tag();
}
