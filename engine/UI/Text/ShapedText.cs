using System.Globalization;
using System.Text;
using HarfBuzzSharp;

namespace Kelvo.Engine.UI;

/// <summary>A glyph at its offset from the pen position of its character, for a font size of 1, y down.</summary>
internal readonly record struct Glyph(Font Font, ushort Id, int Character, Vector2 Offset);

/// <summary>A text turned into glyphs and advances; they hold for every font size and density.</summary>
internal sealed class ShapedText
{
    /// <summary>Follows a character that is to be shown as a coloured emoji.</summary>
    private const char EmojiSelector = '\uFE0F';

    private static readonly HarfBuzzSharp.Buffer Run = new();
    private static readonly Language Japanese = new("ja"), English = new("en");

    // Without ligatures there is a place for the caret, and for a break, between any two letters.
    private static readonly Feature[] Features = [Feature.Parse("-liga")];

    // Never finds a match, so that a search ends before the first of a character's glyphs.
    private static readonly Comparer<Glyph> ByFirstOfCharacter =
        Comparer<Glyph>.Create((glyph, sought) => glyph.Character < sought.Character ? -1 : 1);

    private readonly List<Glyph> glyphs = [];
    private readonly float[] advances;
    private readonly bool[] startsCluster;

    public ShapedText(RichText text, Font font)
    {
        Text = text;
        var plain = text.Plain;
        advances = new float[plain.Length];
        startsCluster = new bool[plain.Length + 1];
        startsCluster[^1] = true;

        var runStart = 0;
        (Font? Font, CharacterStyle Style, bool IsWide) run = default;
        var length = 0;
        for (var i = 0; i < plain.Length; i += length)
        {
            startsCluster[i] = true;
            length = StringInfo.GetNextTextElementLength(plain, i);
            Rune.DecodeFromUtf16(plain.AsSpan(i), out var character, out _);
            var style = text.StyleAt(i);
            var asEmoji = plain.IndexOf(EmojiSelector, i, length) >= 0;
            var chosen = Rune.IsControl(character) || LineBreaks.EndsLine(plain[i]) ? null : font.For(character, asEmoji);

            // An ellipsis stands in the middle of the line after Japanese, and on the baseline after anything else.
            var isWide = plain[i] == '…' ? run.IsWide : LineBreaks.IsWide(plain[i]);
            var next = (style.Cut.HasFlag(FontStyle.Bold) ? chosen?.BoldCut : chosen, style, isWide);
            if (plain[i] == '\t')
                advances[i] = 1;

            if (next == run)
                continue;

            Shape(run.Font, run.IsWide, runStart, i);
            run = next;
            runStart = i;
        }

        Shape(run.Font, run.IsWide, runStart, plain.Length);
    }

    public RichText Text { get; }

    public IEnumerable<Glyph> GlyphsOf(int start, int end)
    {
        var first = glyphs.BinarySearch(new Glyph { Character = start }, ByFirstOfCharacter);
        return glyphs.Skip(~first).TakeWhile(glyph => glyph.Character < end);
    }

    public float SizeAt(int index, int fontSize) => Text.StyleAt(index).Size ?? fontSize;

    public float AdvanceAt(int index, int fontSize) => advances[index] * SizeAt(index, fontSize);

    /// <summary>Whether what a reader sees as one character begins here.</summary>
    public bool StartsCluster(int index) => startsCluster[index];

    private void Shape(Font? font, bool isWide, int start, int end)
    {
        if (font is null)
            return;

        Run.ClearContents();
        Run.AddUtf16(Text.Plain.AsSpan(start, end - start));
        Run.Direction = Direction.LeftToRight;
        Run.Language = isWide ? Japanese : English;
        Run.GuessSegmentProperties();
        font.Shaper.Shape(Run, Features);

        var infos = Run.GetGlyphInfoSpan();
        var positions = Run.GetGlyphPositionSpan();
        for (var i = 0; i < infos.Length; i++)
        {
            var character = start + (int)infos[i].Cluster;
            var offset = new Vector2(positions[i].XOffset, -positions[i].YOffset) / Font.ShapingUnits;
            glyphs.Add(
                new Glyph(font, (ushort)infos[i].Codepoint, character, offset with { X = offset.X + advances[character] }));
            advances[character] += (float)positions[i].XAdvance / Font.ShapingUnits;
        }
    }
}
