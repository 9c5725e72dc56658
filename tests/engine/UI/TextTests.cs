/*
 * Checks how text is laid out: where lines break, which tags are read, how many characters fit and
 * which font supplies a glyph. Cases that need nothing but text and a size build a TextLayout
 * directly. Those about a label put a TextGraphic under Root and read the Layout it makes from its
 * box. Host and Root come from UITest, whose Dispose fails a test that leaves errors in the log.
 */
using Kelvo.Engine.UI;
using SkiaSharp;
using static Kelvo.Testing.Elements;

namespace Kelvo.Engine.Tests.UI;

// At size 10 a Japanese character is 10 wide and a line 12.5 high.
public sealed class TextTests : UITest
{
    /// <summary>
    /// Cases that need other settings derive them using `with`, which leaves this shared one as it
    /// is.
    /// </summary>
    private static readonly TextSettings Ten = new() { Size = 10 };

    /// <summary>
    /// The bars mark line breaks. In the row of "あいう。えお" at width 30, three characters would fit,
    /// but a line may not begin with "。", so "う" moves down with it. An opening bracket may
    /// likewise not end a line. A word wider than the line is split anyway, as the zeros show. At
    /// width 1 a line still takes one whole character, and neither a surrogate pair nor a combining
    /// mark is torn off.
    /// </summary>
    [Theory]
    [InlineData("one two three", 42, "one two |three")]
    [InlineData("well-known", 42, "well-|known")]
    [InlineData("a\r\nb\n\nc", 42, "a|b||c")]
    [InlineData("あいうえおかき", 30, "あいう|えおか|き")]
    [InlineData("あいう。えお", 30, "あい|う。|えお")]
    [InlineData("ブラウザに貼り付けてください", 100, "ブラウザに|貼り付けてください")]
    [InlineData("時間をおいてもう一度お試しください。", 100, "時間をおいてもう一度|お試しください。")]
    [InlineData("あ、いうえおかきく", 70, "あ、いうえおか|きく")]
    [InlineData("あい「うえ」", 30, "あい|「う|え」")]
    [InlineData("あいKelvoう", 32, "あい|Kelvo|う")]
    [InlineData("000000000", 23, "0000|0000|0")]
    [InlineData("𠮷か\u3099", 1, "𠮷|か\u3099")]
    public void Lines_break_where_a_reader_expects(string text, float width, string expected) => Assert.Equal(
        expected, string.Join('|', new TextLayout(text, Ten, new(width, 500)).Lines.Select(line => text[line.Start..line.End])));

    /// <summary>
    /// A tag counts when its name is known, its value can be read and it is closed. Otherwise its
    /// characters stay visible, like the unclosed &lt;b&gt; around an unknown &lt;u&gt; in the
    /// second row.
    /// </summary>
    [Theory]
    [InlineData("<b>a</b> <i>b</i><color=#f00>c</color><size=20>d</size>", "a bcd")]
    [InlineData("1 < 2 <b>open <u>x</u>", "1 < 2 <b>open <u>x</u>")]
    [InlineData("<color=nonsense>a</color><color=\"red\">b</color>", "<color=nonsense>a</color>b")]
    public void Only_whole_known_tags_are_read(string text, string expected)
    {
        Assert.Equal(expected, new TextLayout(text, Ten, new(900)).VisibleText);
        Assert.Equal(text, new TextLayout(text, Ten with { IsRich = false }, new(900)).VisibleText);
    }

    /// <summary>
    /// The box is 50 wide, so a line holds five characters and two lines need a height of 25. The
    /// count refers to the source text: "あいう&lt;b&gt;えお" makes 8 with its tag, and the surrogate
    /// pair counts as 2. A height of 8 still shows one line, a height of 0 none. A line break at
    /// the very end is not counted as visible, yet calls for no ellipsis.
    /// </summary>
    [Theory]
    [InlineData("あいうえおかきく", 25, 8, "あいうえおかきく")]
    [InlineData("あいうえおかきく", 24, 5, "あいうえ…")]
    [InlineData("あいう、えおかきくけ", 25, 10, "あいう、えおかきくけ")]
    [InlineData("あいうえおかきく", 8, 5, "あいうえ…")]
    [InlineData("あいうえおかきく", 0, 0, "")]
    [InlineData("あいう<b>えおか</b>きく", 13, 8, "あいうえ…")]
    [InlineData("あいうえ𠮷かきく", 13, 6, "あいうえ…")]
    [InlineData("あい\n", 13, 2, "あい")]
    [InlineData("あ\nい", 13, 1, "…")]
    public void What_does_not_fit_is_counted_and_replaced_by_an_ellipsis(string text, float height, int visible, string drawn)
    {
        var label = new TextGraphic { Text = text, FontSize = 10 };
        Box(Root, 0, 0, 50, height, label);
        Assert.Equal(visible, label.Layout.VisibleCharacters);

        // The layout has been read already, so this must lead to a new one. The ellipsis takes the
        // place of the last character that fitted, and Text keeps what was set.
        label.Ellipsis = true;

        Assert.Equal((drawn, text), (label.Layout.VisibleText, label.Text));
    }

    /// <summary>
    /// Two lines at spacing 1.5 are 12.5 × 1.5 + 12.5 = 31.25 high and 20 wide. In a box of 100 by
    /// 50 that leaves 80 and 18.75 over, of which the centre takes half: 40 and 9.375.
    /// </summary>
    [Theory]
    [InlineData(Alignment.UpperLeft, 0, 0)]
    [InlineData(Alignment.MiddleCenter, 40, 9.375f)]
    [InlineData(Alignment.LowerRight, 80, 18.75f)]
    public void Lines_are_spaced_and_aligned_in_the_box(Alignment alignment, float left, float top)
    {
        var layout = new TextLayout("あい\nう", Ten with { Alignment = alignment, LineSpacing = 1.5f }, new(100, 50));

        AssertRect(new Rect(left, top, 20, 31.25f), new Rect(new(layout.Lines[0].Left, layout.Lines[0].Top), layout.Size));
    }

    /// <summary>
    /// At size 30 two characters fill a width of 60, and two lines take 75 of the 100; at 31 there
    /// would be four lines. In a height of 20 the text must stay on one line, hence 60 / 4 = 15.
    /// The last two rows show the bounds of the search, 40 and 10.
    /// </summary>
    [Theory]
    [InlineData(60, 100, 30)]
    [InlineData(60, 20, 15)]
    [InlineData(900, 900, 40)]
    [InlineData(5, 5, 10)]
    public void Best_fit_takes_the_largest_size_that_shows_everything(float width, float height, int size) =>
        Assert.Equal(size, new TextLayout("あいうえ", Ten with { BestFit = true }, new(width, height)).FontSize);

    [Fact]
    public void A_text_in_a_box_of_its_preferred_size_is_whole_on_one_line_and_kerned()
    {
        var label = new TextGraphic { Text = "AVATAR <b>To</b> アバター", FontSize = 7 };
        Child(Root, label, new ContentFitter { Horizontal = ContentFit.Preferred, Vertical = ContentFit.Preferred });

        // The fitter sizes the label during a step, so its layout is read afterwards. If it
        // measured without kerning or bold, the width would not match and the text could wrap.
        Host.Step();

        Assert.Equal((1, label.Text.Length), (label.Layout.Lines.Count, label.Layout.VisibleCharacters));
        Assert.True(WidthOf("To") < WidthOf("T") + WidthOf("o") - 0.1f);
        Assert.True(WidthOf("<b>Name</b>") > WidthOf("Name") + 0.5f);

        static float WidthOf(string text) => new TextLayout(text, Ten, new(900)).Size.X;
    }

    [Theory, InlineData("😀"), InlineData("❤️"), InlineData("☀️"), InlineData("1️⃣"), InlineData("🇯🇵"), InlineData("👩🏽‍🚀")]
    public void An_emoji_is_one_picture_in_colour(string emoji)
    {
        Assert.SkipUnless(
            SKFontManager.Default.FontFamilies.Any(name => name.Contains("Emoji")),
            "It needs a font for emoji, which ./test installs on Debian.");

        var label = new TextGraphic { Text = emoji, FontSize = 20, Color = Color.Black };
        Box(Root, 0, 0, 100, 30, label);

        // Several code points must be shaped into one glyph: the astronaut alone has four, with a
        // skin tone and a joiner.
        Assert.Single(label.Layout.GlyphsOf(label.Layout.Lines[0]));
        // The label's black has equal red and blue, so a wide gap between them must come from the
        // picture itself.
        Assert.Contains(Host.Draw().Pixels, pixel => Math.Abs(pixel.R - pixel.B) > 60);
    }

    /// <summary>Fonts for Japanese have none of these.</summary>
    [Theory, InlineData("ł"), InlineData("ə"), InlineData("א"), InlineData("𝓐")]
    public void A_letter_that_the_regular_font_lacks_comes_from_another(string letter)
    {
        // The last letter is a surrogate pair, so the code point is read instead of the first
        // char.
        Assert.SkipWhen(SKFontManager.Default.MatchCharacter(char.ConvertToUtf32(letter, 0)) is null, "No font has it.");

        var layout = new TextLayout(letter, Ten, new(900));

        // Glyph 0 is the box a font draws for a character it lacks.
        Assert.NotEqual(0, Assert.Single(layout.GlyphsOf(layout.Lines[0])).Glyph.Id);
    }

    [Fact]
    public void A_missing_font_or_sprite_shows_the_default_and_logs_its_path_once()
    {
        for (var i = 0; i < 2; i++)
        {
            Assert.Same(Font.Regular, Font.Load("Fonts/Nowhere.ttf"));
            Assert.Null(Sprite.Load("Sprites/Nowhere.png"));
        }

        // Collection demands exactly these two entries in this order, although both paths were
        // asked for twice.
        Assert.Collection(Host.Errors,
            font => Assert.Contains("Fonts/Nowhere.ttf", font.Text),
            sprite => Assert.Contains("Sprites/Nowhere.png", sprite.Text));
        // Without this, Dispose would find the expected errors and fail the test.
        Host.ClearLog();
    }
}
