/*
 * Decodes tiny PNG images written as hex and checks pixels, refusals and the background path to a
 * texture. Each row in the hex text is a filter byte followed by its samples. The background tests
 * need a TestHost, whose StepUntil lets the callbacks arrive on the main thread.
 */
using Kelvo.Engine;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using KelvoCore.Common;
using SkiaSharp;
using static KelvoCore.Tests.Foundation.TinyPng;

namespace KelvoCore.Tests.Foundation;

public sealed class PngTests
{
    /// <summary>
    /// Of 16-bit samples the high byte is kept, so 12FF becomes 12. Short grey samples are spread
    /// over the full range: A0 at one bit gives 1, 0, 1, and the nibble 7 becomes 77. In an indexed
    /// row, 44 at two bits reads as entries 1, 0, 1, with the padding left over.
    /// </summary>
    [Theory]
    [InlineData(2, 2, Rgb, 8, "00 FF0000 00FF00  00 0000FF FFFFFF", "0000FFFF FFFFFFFF FF0000FF 00FF00FF")]
    [InlineData(1, 1, Rgba, 8, "00 FF804000", "FF804000")]
    [InlineData(1, 1, Rgba, 16, "00 12FF 34FF 56FF 78FF", "12345678")]
    [InlineData(1, 1, Rgb, 16, "00 12FF 34FF 56FF", "123456FF")]
    [InlineData(3, 1, Grey, 1, "00 A0", "FFFFFFFF 000000FF FFFFFFFF")]
    [InlineData(3, 1, Grey, 4, "00 7F 10", "777777FF FFFFFFFF 111111FF")]
    [InlineData(2, 1, Grey, 16, "00 12FF 3400", "121212FF 343434FF")]
    [InlineData(3, 1, Indexed, 2, "00 44", "040506FF 010203FF 040506FF")]
    public void Samples_become_pixels_as_stored_with_the_bottom_row_first(
        int width, int height, byte colorType, byte depth, string rows, string expected)
    {
        var png = Of(width, height, colorType, depth, rows, palette: "010203 040506");

        Assert.Equal(Hex(expected), PNGUtil.LoadPNGToRGBABytes(png, invertY: true, out var readWidth, out var readHeight));
        Assert.Equal((width, height), (readWidth, readHeight));
    }

    [Theory]
    [InlineData(Rgba, 4)]
    [InlineData(Rgb, 3)]
    [InlineData(Grey, 1)]
    public void Filters_and_interlacing_agree_with_another_decoder(byte colorType, int channels)
    {
        // The sizes cover rows that don't fill a whole interlacing block, and images so small that
        // some passes are empty.
        foreach (var (width, height, interlaced) in new[] { (13, 40, false), (13, 21, true), (1, 1, true), (3, 2, true) })
        {
            // Bytes below 5 are valid filters wherever a row begins, and give the predictors many ties to break.
            var rows = new Random(width).GetItems<byte>([0, 1, 2, 3, 4], 2 * height * (width * channels + 1));
            // The rows hold twice the bytes of a plain image, since interlacing adds filter bytes
            // of its own. The seed is the width, so a failure can be repeated.
            var png = Of(Header(width, height, colorType, 8, interlaced), rows, []);

            using var expected = SKBitmap.Decode(png, new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul));
            // The other decoder gives the top row first, hence no inversion here.
            Assert.Equal(expected.Bytes, PNGUtil.LoadPNGToRGBABytes(png, invertY: false, out _, out _));
        }
    }

    /// <summary>
    /// Filters run from 0 to 4, so 5 is unknown. A 65536 square has 2^32 pixels, which would wrap
    /// to 0 in 32 bits. A 16384 square needs 2^30 bytes and is too large, while an 8192 square
    /// needs 2^28 and is refused only for its lack of data.
    /// </summary>
    [Theory]
    [InlineData(1, 1, GreyAlpha, "00 0000", "", "Format not supported: (")]
    [InlineData(1, 1, Indexed, "00 00", "", "Format not supported: (")]
    [InlineData(1, 1, Indexed, "00 01", "010203", "outside its palette")]
    [InlineData(1, 1, Grey, "05 00", "", "unknown filter")]
    [InlineData(1, 2, Grey, "00 00", "", "cut short")]
    [InlineData(65536, 65536, Rgba, "00", "", "too large")]
    [InlineData(16384, 16384, Rgba, "00", "", "too large")]
    [InlineData(8192, 8192, Rgba, "00", "", "too little data")]
    public void What_cannot_be_decoded_is_refused_with_the_reason(
        int width, int height, byte colorType, string rows, string palette, string reason)
    {
        var png = Of(width, height, colorType, 8, rows, palette);

        Assert.Contains(reason, Assert.ThrowsAny<Exception>(() => PNGUtil.LoadPNGToRGBABytes(png, true, out _, out _)).Message);
    }

    [Fact]
    public void Decoding_in_the_background_answers_once_with_a_texture_on_the_main_thread_or_with_an_error()
    {
        using var host = new TestHost();
        var textures = new List<(Texture2D Texture, bool IsOnMainThread)>();
        // SetResult throws when called again, so a second error would not pass unnoticed.
        var error = new TaskCompletionSource<Exception>();

        // One valid image and three bytes that are no PNG, so that both outcomes are awaited
        // together.
        foreach (var png in new[] { Of(1, 1, Rgb, 8, "00 010203"), [1, 2, 3] })
        {
            PNGUtil.LoadPNGToRGBATexture2DAsync(
                png, mipChain: true, linear: false, makeNoLongerReadable: false,
                texture => textures.Add((texture, MainThread.IsCurrent)), error.SetResult);
        }

        host.StepUntil(() => textures.Count > 0 && error.Task.IsCompleted);

        var (texture, isOnMainThread) = Assert.Single(textures);
        Assert.Equal([new Color32(1, 2, 3)], texture.GetPixels());
        Assert.True(isOnMainThread && texture is { HasMipmaps: true, IsLinear: false });
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void A_texture_that_cannot_be_made_reaches_the_error_handler_but_a_throwing_receiver_only_the_log()
    {
        using var host = new TestHost();
        var png = Of(1, 1, Rgb, 8, "00 010203");
        var errors = new List<(string Text, bool IsOnMainThread)>();

        // The texture maker fails here, and its exception has to reach Fail. Were the success
        // callback called, its log entry would break the count of one below.
        PNGUtil.DecodeInBackground(png, (_, _, _) => throw new OutOfMemoryException("no room"), _ => Log.Error("made"), Fail);
        PNGUtil.LoadPNGToRGBATexture2DAsync(png, false, false, false, _ => throw new InvalidOperationException("receiver"), Fail);
        // The two lists are counted together, so the wait also ends when an error lands in the
        // wrong one.
        host.StepUntil(() => errors.Count + host.Errors.Count >= 2);

        Assert.Equal([("no room", true)], errors);
        Assert.Equal("receiver", Assert.Single(host.Errors).Text);

        void Fail(Exception error) => errors.Add((error.Message, MainThread.IsCurrent));
    }
}
