/*
 * Draws the sample page and checks the pixels themselves. One test compares a drawing with one
 * made after a detour through another window shape, and the other looks for the underline below
 * text that is still being composed.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.UI;

namespace Kelvo.Engine.Tests.UI;

public sealed class SamplePageTests : UITest
{
    [Theory]
    [InlineData(380, 680, 1)]
    [InlineData(540, 960, 1)]
    [InlineData(1600, 1300, 2)]
    public void The_page_is_drawn_the_same_after_the_window_has_had_another_shape(int width, int height, float displayScale)
    {
        Host.Resize(width, height, displayScale);
        var page = new SamplePage(Root);
        page.Caption.Text = "Two lines of caption,\n二行目";
        Host.Press(Key.Tab);
        var first = Gallery.Keep(Host.Draw(seconds: 1), $"interface/components-{width}");

        Host.Resize(height, width);
        // The other shape has to be drawn once, or its layout might never be taken and nothing
        // could be left over from it.
        Host.Draw();
        Host.Resize(width, height, displayScale);

        Assert.Equal(0, Gallery.Difference(first, Host.Draw()));
    }

    [Fact]
    public void Unfinished_text_is_underlined()
    {
        Host.Resize(570, 1020);
        var field = new SamplePage(Root).Name;
        Host.Click(field.Rect);
        Host.Do(new TextEntered("Kelvo "), new TextComposed("にほんご", 4));

        var picture = Gallery.Keep(Host.Draw(), "interface/composing");

        var caret = TextInput.CaretArea!.Value;
        // Four characters of size 6 at three pixels to a unit are 72 pixels wide and end at the
        // caret, so the 68 pixels checked lie within them; one light pixel would mean a gap.
        Assert.All(picture.Row((int)caret.Y + 1).Slice((int)caret.X - 70, 68).ToArray(), pixel => Assert.InRange(pixel.R, 0, 60));
    }
}
