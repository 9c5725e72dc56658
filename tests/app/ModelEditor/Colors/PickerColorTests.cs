/*
 * Checks the colour picker's conversions between RGB, HSV and six-digit codes, including greys and
 * black, where hue or saturation cannot be derived from RGB.
 */
using static Kelvo.Main.View.ColorPickerTransform;

namespace Kelvo.Tests;

public sealed class PickerColorTests
{
    /// <summary>
    /// In the first row the largest channel is 0.8 (CC) and the smallest 0.8 × (1 - 0.5) = 0.4
    /// (66). Hue 0.25 lies halfway from yellow to green, so red is 0.6 (99).
    /// </summary>
    [Theory]
    [InlineData(0.25f, 0.5f, 0.8f, "99CC66")]
    [InlineData(0.55f, 1, 0.5f, "005980")]
    [InlineData(5 / 9f, 0.75f, 0.8f, "3399CC")]
    [InlineData(1 / 6f, 1, 1, "FFFF00")]
    [InlineData(5 / 6f, 1, 1, "FF00FF")]
    [InlineData(0, 0, 0.5f, "808080")]
    public void A_colour_comes_back_from_its_code(float h, float s, float v, string code)
    {
        Assert.Equal(code, RGBHSV.FromHSV(h, s, v).GetColorHexCode());

        var read = RGBHSV.FromColorHexCode(code.ToLowerInvariant())!.Value;
        // A code holds 8 bits per channel, so the values come back slightly rounded.
        AssertNear(new Vector3(h, s, v), new Vector3(read.H, read.S, read.V), within: 0.003f);
    }

    [Fact]
    public void Grey_keeps_the_hue_and_black_the_saturation_too()
    {
        var before = RGBHSV.FromHSV(0.5f, 0.7f, 1);
        Assert.Equal(new RGBHSV(0.5f, 0.5f, 0.5f, 0.5f, 0, 0.5f), RGBHSV.FromRGB(before, new Color(0.5f, 0.5f, 0.5f)));
        Assert.Equal(new RGBHSV(0, 0, 0, 0.5f, 0.7f, 0), RGBHSV.FromRGB(before, Color.Black));
        Assert.Equal(new Color(1, 0, 0), RGBHSV.ReplaceH(before, 1).GetHueVividColor());
    }

    /// <summary>
    /// A leading blank is accepted by the number parser and reads as 0.
    /// </summary>
    [Theory]
    [InlineData(" FF00F", "0FF00F")]
    [InlineData("#FF00F", null)]
    [InlineData("FF00FF00", null)]
    [InlineData("GG0000", null)]
    [InlineData(null, null)]
    public void Only_six_characters_that_make_a_number_are_a_code(string? text, string? expected) =>
        Assert.Equal(expected, RGBHSV.FromColorHexCode(text)?.GetColorHexCode());
}
