/*
 * Draws texture plugins on tiny pictures and compares the result with colours worked out by hand.
 * Overlay and ImageOverlay set up a plugin, and Draw passes it to Run, which joins it to its input
 * textures in the shared graph, updates the graph and checks that the host logged no error.
 * AssertRow and AssertColor then compare what is read back. Some tests use ToneAt, Run or the
 * graph directly to look at the gradient, the life of an output or a faulty input. xUnit makes a
 * new instance per test case, so host and graph are not shared between cases.
 */
using System.Globalization;
using Kelvo.Engine;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using KelvoCore.Common;
using KelvoCore.Common.Engine;
using KelvoCore.ModelGraph;
using KelvoCore.Plugin;
using KelvoCore.Protobuf.Specifics;
using KelvoCore.Restorable;
using static KelvoCore.Protobuf.Specifics.CompositionMode;
using static KelvoCore.Tests.Graphs.SmallCharacter;
using Color = Kelvo.Engine.Color;

namespace KelvoCore.Tests.Graphs;

public sealed class TextureLayerTests : IDisposable
{
    private static readonly Color Red = new(1, 0, 0), Blue = new(0, 0, 1), Grey = new(0.4f, 0.4f, 0.4f);

    /// <summary>
    /// The third pair takes the dividing modes to their limits: divide yields 1 for 1 / 0, and
    /// colour dodge yields 0 for 0 / (1 - 1).
    /// </summary>
    private static readonly (Color Base, Color Layer)[] Pairs =
    [
        (new(0.2f, 0.4f, 0.8f), new(0.6f, 0.2f, 0.4f)),
        (new(0.8f, 0.6f, 0.2f), new(0.4f, 0.8f, 0.8f)),
        (new(1, 0, 0.6f), new(0, 1, 0.6f)),
    ];

    private readonly TestHost host = new();
    private readonly Graph graph = new();
    private readonly RestorationInfo info = new(new MemoryAssetStorage(), new(timeoutMilliseconds: null));

    public void Dispose()
    {
        // The graph goes before the host, so the textures it holds are let go while the host still
        // stands.
        graph.Dispose();
        host.Dispose();
    }

    // What each mode makes of the three pairs above, worked out by hand.
    [Theory]
    [InlineData(CompositionNormal, ".6 .2 .4", ".4 .8 .8", "0 1 .6")]
    [InlineData(CompositionDither, ".6 .2 .4", ".4 .8 .8", "0 1 .6")]
    [InlineData(CompositionDarken, ".2 .2 .4", ".4 .6 .2", "0 0 .6")]
    [InlineData(CompositionMultiply, ".12 .08 .32", ".32 .48 .16", "0 0 .36")]
    [InlineData(CompositionColorBurn, "0 0 .5", ".5 .5 0", "1 0 .333")]
    [InlineData(CompositionLinearBurn, "0 0 .2", ".2 .4 0", "0 0 .2")]
    [InlineData(CompositionDarkerColor, ".6 .2 .4", ".8 .6 .2", "1 0 .6")]
    [InlineData(CompositionLighten, ".6 .4 .8", ".8 .8 .8", "1 1 .6")]
    [InlineData(CompositionScreen, ".68 .52 .88", ".88 .92 .84", "1 1 .84")]
    [InlineData(CompositionColorDodge, ".5 .5 1", "1 1 1", "1 0 1")]
    [InlineData(CompositionLinearDodge, ".8 .6 1", "1 1 1", "1 1 1")]
    [InlineData(CompositionLighterColor, ".2 .4 .8", ".4 .8 .8", "0 1 .6")]
    [InlineData(CompositionOverlay, ".24 .16 .76", ".76 .84 .32", "1 0 .68")]
    [InlineData(CompositionSoftLight, ".25 .256 .768", ".768 .705 .349", "1 0 .635")]
    [InlineData(CompositionHardLight, ".36 .16 .64", ".64 .84 .68", "0 1 .68")]
    [InlineData(CompositionVividLight, ".25 0 .75", ".75 1 .5", "1 0 .75")]
    [InlineData(CompositionLinearLight, ".4 0 .6", ".6 1 .8", "0 1 .8")]
    [InlineData(CompositionPinLight, ".2 .4 .8", ".8 .6 .6", "0 1 .6")]
    [InlineData(CompositionHardMix, "0 0 1", "1 1 1", "1 1 1")]
    [InlineData(CompositionDifference, ".4 .2 .4", ".4 .2 .6", "1 1 0")]
    [InlineData(CompositionExclusion, ".56 .44 .56", ".56 .44 .68", "1 1 .48")]
    [InlineData(CompositionSubtract, "0 .2 .4", ".4 0 0", "1 0 0")]
    [InlineData(CompositionDivide, ".333 1 1", "1 .75 .25", "1 0 1")]
    [InlineData(CompositionHue, ".771 .171 .471", ".196 .796 .796", "0 .558 .335")]
    [InlineData(CompositionSaturation, ".261 .395 .661", ".739 .605 .339", "1 0 .6")]
    [InlineData(CompositionColor, ".642 .242 .442", ".336 .736 .736", "0 .558 .335")]
    [InlineData(CompositionLuminocity, ".158 .358 .758", ".864 .664 .264", "1 .457 .783")]
    public void A_blend_mode_gives_its_colours_for_a_flat_layer_and_for_an_image(CompositionMode mode, params string[] results)
    {
        // A row needs one result string per pair, since Zip stops at the shorter side and would
        // leave a pair untested. For multiply the first is .2 * .6, .4 * .2, .8 * .4 = .12 .08
        // .32.
        foreach (var ((below, layer), result) in Pairs.Zip(results))
        {
            var channels = Array.ConvertAll(result.Split(' '), text => float.Parse(text, CultureInfo.InvariantCulture));
            var expected = new Color(channels[0], channels[1], channels[2]);
            AssertColor(expected, Draw(Overlay(layer, new(mode)), Row(below))[0, 0]);
            // A white tint leaves the layer picture as it is, so both plugins must give the same
            // colour.
            AssertColor(expected, Draw(ImageOverlay(Color.White, new(mode)), Row(below), Row(layer))[0, 0]);
        }
    }

    [Fact]
    public void A_clipped_layer_keeps_the_alpha_below_it_and_any_other_adds_its_own()
    {
        var below = Row(Grey, Grey with { A = 0.4f }, Grey with { A = 0 });
        var halfRed = Red with { A = 0.5f };

        // Multiply gives (0.4, 0, 0), and half of that with half of the grey below is (0.4, 0.2,
        // 0.2). Unclipped, the alpha over 0.4 becomes 0.5 + 0.4 * 0.5 = 0.7, and red is (0.3 +
        // 0.08 + 0.08) / 0.7 = 0.657: the layer alone, the blend, and the grey that shows through,
        // each by its share. Over alpha 0 only the layer remains.
        AssertRow(Draw(Overlay(halfRed, new(CompositionMultiply, Clipping: true)), below),
            new(0.4f, 0.2f, 0.2f), new(0.4f, 0.2f, 0.2f, 0.4f), new(0.4f, 0.2f, 0.2f, 0));
        AssertRow(Draw(Overlay(halfRed, new(CompositionMultiply)), below),
            new(0.4f, 0.2f, 0.2f), new(0.657f, 0.114f, 0.114f, 0.7f), halfRed);
    }

    [Fact]
    public void A_layer_changes_nothing_outside_its_area()
    {
        var topMiddle = new Rect(0.25f, 0.5f, 0.5f, 0.5f);
        var picture = Draw(new ColorOverlayPluginImplementation { Params = new(Red, default, topMiddle) }, new Picture(4, 2));

        // Rows run from the bottom up and pixel centres decide: in the upper row those at 0.375
        // and 0.625 lie between 0.25 and 0.75.
        Assert.Equal([0, 0, 0, 0, 0, 255, 255, 0], picture.Pixels.Select(pixel => (int)pixel.A));
    }

    [Fact]
    public void A_dithered_layer_covers_its_alpha_s_share_of_the_pixels_wholly()
    {
        var pixels = Draw(Overlay(Red with { A = 0.25f }, new(CompositionDither)), new Picture(64, 64)).Pixels;

        Assert.Equal(2, pixels.Distinct().Count());
        // A quarter of 4096 pixels is 1024; the range allows for the scatter of the pattern.
        Assert.InRange(pixels.Count(pixel => pixel == new Color32(255, 0, 0)), 920, 1130);
    }

    [Fact]
    public void An_overlay_image_is_tinted_by_itself_and_then_laid_on_at_the_size_of_the_base()
    {
        // Two overlay pixels fall on each base pixel. Grey tinted red covers the first as (0.4, 0,
        // 0), the clear pair leaves the second blue, and the third has its centre at 0.83, outside
        // the area that ends at 0.7.
        var overlay = Row(Grey, Grey, Color.Clear, Color.Clear, Grey, Grey);
        var picture = Draw(ImageOverlay(Red, default, area: new Rect(0, 0, 0.7f, 1)), Row(Blue, Blue, Blue), overlay);

        AssertRow(picture, new(0.4f, 0, 0), Blue, Blue);
    }

    /// <summary>
    /// The factor is the mask's colour times its alpha: 0.5 * 0.4 = 0.2, and white with alpha 0
    /// gives 0. The last centre, 0.875, is outside the area, so black has no effect there.
    /// </summary>
    [Fact]
    public void A_mask_scales_the_alpha_inside_its_area() => AssertRow(
        Draw(new AlphaMaskPluginImplementation { Params = new(new Rect(0, 0, 0.75f, 1)) },
            Row(Red, Red with { A = 0.5f }, Red, Red), Row(Color.White, Grey, Color.White with { A = 0 }, Color.Black)),
        Red, Red with { A = 0.2f }, Red with { A = 0 }, Red);

    [Fact]
    public void The_skin_gradient_lingers_near_its_tones()
    {
        var tones = new SkinGradientMapPluginParameterSet(Color.Black, new(0.5f, 0.5f, 0.5f), Color.White);
        int[] pixels = [0, 64, 127, 128, 255, 256, 384, 511];

        // A straight ramp would give 32 at index 64; 26 is nearer to the dark tone. At the quarter
        // point, 63 and 64, the curve meets the ramp again.
        Assert.Equal([0, 26, 63, 64, 127, 127, 191, 254], pixels.Select(i => (int)tones.ToneAt((i + 0.5f) / 512).R));
    }

    [Fact]
    public void Grey_becomes_skin_and_keeps_its_alpha() => AssertRow(
        Draw(new SkinGradientMapPluginImplementation { Params = new(Red, Grey, Blue) },
            Row(Color.Black, new(0.5f, 0.5f, 0.5f, 0.6f), Color.White)),
        Red, Grey with { A = 0.6f }, Blue);

    [Theory]
    [InlineData(0, false, 0, 448, 256)]
    [InlineData(0, true, 0, 64, 256)]
    [InlineData(MathF.PI / 2, false, 0, 256, 64)]
    [InlineData(MathF.PI / 2, true, 0, 256, 448)]
    [InlineData(0, false, 1, 494, 256)]
    public void A_matcap_s_light_is_turned_mirrored_and_pushed_outwards(
        float rotation, bool flip, float compression, int x, int y)
    {
        // The light's centre is at (28 / 32, 16 / 32), which is (448, 256) in an output of 512.
        // Mirroring gives 512 - 448 = 64, a quarter turn moves it onto the vertical axis, and
        // compression 1 takes it from 0.75 to about 0.93 of the radius.
        var sphere = new Picture(32, 32);
        foreach (var (column, row) in new[] { (27, 15), (28, 15), (27, 16), (28, 16) })
            sphere[column, row] = new Color32(255, 255, 255);

        var picture = Draw(new MatcapWarpPluginImplementation { Params = new(Red, 0.6f, compression, rotation, flip) }, sphere);

        Assert.Equal((512, 512), (picture.Width, picture.Height));
        AssertColor(new(0.6f, 0, 0), picture[x, y]);
        AssertColor(Color.Clear, picture[512 - x, 512 - y]);
    }

    [Fact]
    public void An_output_is_replaced_when_its_base_changes_size_but_lives_on_for_who_holds_it()
    {
        var instance = Run(Overlay(Red, default), Row(Blue));
        var held = instance.TextureOutputs[TexturePlugin.TextureOutputKey].OutputTexture!;
        // Without this extra reference the output would be destroyed once the plugin replaces it
        // with a wider one.
        held.IncrementReferenceCount();

        instance.Connect(TexturePlugin.BaseTextureInputKey, Add(Row(Blue, Blue)));
        graph.UpdateAllPluginsSync();
        var replacement = instance.TextureOutputs[TexturePlugin.TextureOutputKey].OutputTexture!;
        Assert.Equal((2, TextureWrap.Repeat), (replacement.Body.Width, replacement.Body.Wrap));
        instance.Dispose();

        AssertRow(held.Body.ReadBack(), Red);
        held.DecrementReferenceCount();
        Assert.False(held.IsValid || replacement.IsValid);
    }

    [Fact]
    public void An_input_that_is_no_texture_is_named_in_a_warning_and_ends_the_pass()
    {
        PluginInstance.AddTo(graph, "TextureOverlay", ImageOverlay(Red, default))
            .Connect(TexturePlugin.BaseTextureInputKey, "text");

        Assert.Throws<ArgumentNullException>(graph.UpdateAllPluginsSync);
        Assert.Equal("Invalid type input for TextureOverlayPlugin", host.Entries[^1].Text);
    }

    private static ColorOverlayPluginImplementation Overlay(Color color, Composition how) =>
        new() { Params = new(color, how, Whole) };

    /// <summary>
    /// Tints the image by a clipped multiply, so its own alpha stays; the second composition then
    /// lays the result on the base.
    /// </summary>
    private static TextureOverlayPluginImplementation ImageOverlay(Color tint, Composition how, Rect? area = null) =>
        new() { Params = new(new(tint, new(CompositionMultiply, Clipping: true), area ?? Whole), how) };

    private static Picture Row(params Color[] colors) => new(colors.Length, 1, Array.ConvertAll(colors, color => (Color32)color));

    private Picture Draw(TexturePlugin plugin, params Picture[] inputs) =>
        Run(plugin, inputs).TextureOutputs[TexturePlugin.TextureOutputKey].OutputTexture!.Body.ReadBack();

    private PluginInstance Run(TexturePlugin plugin, params Picture[] inputs)
    {
        var instance = PluginInstance.AddTo(graph, "Layer", plugin);
        // Pictures go to the input keys by position, the base before an overlay or mask; a key
        // without a picture stays unconnected.
        foreach (var (key, picture) in plugin.InputKeys.Zip(inputs))
            instance.Connect(key, Add(picture));

        graph.UpdateAllPluginsSync();
        Assert.Empty(host.Errors);
        return instance;
    }

    private ConcreteTextureId Add(Picture picture) => graph.ConcreteTextureCollection.Add(info, new ConcreteTexture(
        new(UniqueId.Next()), new ReferenceCounted<Texture2D>(new Texture2D(picture), DeleterUtil.EngineObjectDestroyDeleter)));

    private static void AssertRow(Picture picture, params Color[] expected)
    {
        // Zip stops at the shorter side, so a wrong size has to be caught first.
        Assert.Equal(expected.Length, picture.Pixels.Length);
        foreach (var (color, pixel) in expected.Zip(picture.Pixels))
            AssertColor(color, pixel);
    }

    /// <summary>
    /// The limit of 1.6 steps of an 8-bit channel allows for rounding on both sides: storage as
    /// bytes and expected results written with three digits.
    /// </summary>
    private static void AssertColor(Color expected, Color actual) => Assert.True(
        Vector4.LessThanAll(Vector4.Abs(expected.ToVector() - actual.ToVector()), new Vector4(1.6f / 255)),
        $"Expected {expected}, but got {actual}.");
}
