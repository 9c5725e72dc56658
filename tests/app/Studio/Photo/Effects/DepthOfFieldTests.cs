/*
 * Checks the depth of field effect by what it draws and by the passes it asks for. The constructor
 * hangs fine bars near and far and focuses on the near ones; tests then add cards, move the focus
 * or tap, and draw the view or capture a photo. Sharpness is judged by whether the bars still
 * reach black and white, and untouched parts by comparison with a drawing made before the effect
 * was applied. The recorded passes tell whether a tap was measured in the last drawing.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.PostProcessing;
using Kelvo.Studio.PostProcessing;
using Pass = Kelvo.Studio.PostProcessing.DepthOfFieldRenderer.Pass;

namespace Kelvo.Tests;

/// <summary>Bars at one metre on the left half of the view, and at ten metres on the right.</summary>
public sealed class DepthOfFieldTests : EffectTest
{
    private const int Width = 1280, Height = 720;

    public DepthOfFieldTests()
    {
        Rig.Camera.Target = new RenderTexture(Width, Height);
        // The bounds are shares of the width: these bars end at the middle, and the far ones begin
        // there.
        Rig.Show(Bars(), distance: 1, right: 0.5f);
        Rig.Show(Bars(), distance: 10, left: 0.5f);
        Rig.Focus.FocusPoint = new Vector3(0, 0, 1);
    }

    /// <summary>
    /// Counts within the last drawing only, since the recorded passes are cleared before each one.
    /// </summary>
    private int Fetches => Passes.Count(pass => pass.Number == (int)Pass.FetchFocus);

    [Theory]
    [InlineData(KernelSize.Small)]
    [InlineData(KernelSize.Medium)]
    [InlineData(KernelSize.Large)]
    [InlineData(KernelSize.VeryLarge)]
    public void What_is_in_focus_stays_untouched_up_to_its_edge_and_the_rest_is_blurred(KernelSize kernel)
    {
        var plain = Rig.Draw();
        Rig.Apply(new DepthOfField { aperture = new(1.4f), kernelSize = new(kernel) });
        var picture = Gallery.Keep(Rig.Draw(), $"photo/depth-of-field/{kernel}");

        // The left half is compared right up to the middle, so blur leaking over from the far bars
        // would show here.
        Assert.Equal(0, Gallery.Difference(LeftHalf(plain), LeftHalf(picture), tolerance: 1));
        Assert.False(IsSharp(picture, 0.75f));
    }

    [Fact]
    public void What_is_in_focus_stays_untouched_in_a_small_tile()
    {
        // This card has no side bounds and hangs just before the bars, so it covers the whole view
        // a centimetre from the focus.
        Rig.Show(Tiles(), distance: 0.99f);
        var plain = Rig.Capture(128, 128);
        Rig.Apply(new DepthOfField { aperture = new(1.4f) });

        Assert.Equal(0, Gallery.Difference(plain, Rig.Capture(128, 128), tolerance: 1));
    }

    [Fact]
    public void A_face_is_sharp_before_the_point_between_its_eyes_also_at_the_edge_of_the_view()
    {
        Rig.Show(Bars(), distance: 0.5f, right: 0.5f);
        var plain = Rig.Draw();
        // The point is 0.08 behind the bars in depth but about 0.83 from the origin in a straight
        // line. Focusing by the straight distance would put these bars, at 0.5, much further out
        // of focus.
        Rig.Focus.FocusPoint = new Vector3(-0.6f, 0, 0.58f);
        Rig.Apply(new DepthOfField { aperture = new(1.4f) });

        Assert.Equal(0, Gallery.Difference(LeftHalf(plain), LeftHalf(Rig.Draw()), tolerance: 1));
    }

    [Fact]
    public void What_stands_before_the_focus_spreads_over_it()
    {
        // White stands near on the left, and black lies in focus on the right. The near card's
        // blur must cross the middle, although what it covers is sharp.
        Rig.Show(Plain(1), distance: 0.9f, right: 0.5f);
        Rig.Show(Plain(0), distance: 9, left: 0.5f);
        Rig.Focus.FocusPoint = new Vector3(0, 0, 9);
        Rig.Apply(new DepthOfField { aperture = new(1.4f) });
        var picture = Rig.Draw();

        // Two pixels past the edge the white has mixed into the black; twelve pixels past it the
        // black is untouched, which bounds the spread.
        Assert.InRange(picture[Width / 2 + 2, 300].G, 40, 220);
        AssertGrey(0, picture[Width / 2 + 12, 300]);
    }

    [Fact]
    public void A_tap_is_measured_once_and_holds_for_the_photo_until_the_focus_is_reverted()
    {
        Rig.Manager.GetParameter<DepthOfFieldParameter>().Parameter = 1;
        // The tap falls on the far bars, so the right half turns sharp and the left blurs, the
        // reverse of the focus point set in the constructor.
        Rig.Focus.FocusScreenSpace(new Vector2(0.7f, 0.3f));
        var view = Gallery.Keep(Rig.Draw(), "photo/depth-of-field/tapped");
        Assert.Equal((1, false, true), (Fetches, IsSharp(view, 0.25f), IsSharp(view, 0.75f)));

        var photo = Rig.Capture(1080, 1080);
        // No fetch is expected here: the photo uses the distance measured for the view instead of
        // measuring again at its own size.
        Assert.Equal((0, false, true), (Fetches, IsSharp(photo, 0.2f), IsSharp(photo, 0.8f)));

        Rig.Focus.RevertFocusCoord();
        view = Rig.Draw();
        // Reverting brings back the focus point at one metre, again without a measurement.
        Assert.Equal((0, true, false), (Fetches, IsSharp(view, 0.25f), IsSharp(view, 0.75f)));
    }

    [Fact]
    public void A_tap_while_the_effect_is_off_blurs_nothing_and_is_in_focus_once_the_slider_is_raised()
    {
        var plain = Rig.Draw();
        // The point is put on the far bars and the tap on the near ones, so the sharp half later
        // tells which of the two was used.
        Rig.Focus.FocusPoint = new Vector3(0, 0, 10);
        Rig.Focus.FocusScreenSpace(new Vector2(0.2f, 0.5f));
        Assert.Equal(0, Gallery.Difference(plain, Rig.Draw(), tolerance: 0));

        // The drawing before this one may measure the tap; a second one must ask for no passes, as
        // the effect is off and nothing is left to measure.
        Rig.Draw();
        Assert.Empty(Passes);

        Rig.Manager.GetParameter<DepthOfFieldParameter>().Parameter = 1;
        var view = Rig.Draw();
        // Zero fetches show that the distance measured while the effect was off is still held.
        Assert.Equal((0, true, false), (Fetches, IsSharp(view, 0.25f), IsSharp(view, 0.75f)));
    }

    [Fact]
    public void A_tile_that_is_drawn_between_a_tap_and_the_view_does_not_take_the_tap()
    {
        Rig.Show(Bars(), distance: 0.5f, left: 0.9f);
        Rig.Manager.GetParameter<DepthOfFieldParameter>().Parameter = 1;
        Rig.Focus.FocusScreenSpace(new Vector2(0.95f, 0.5f));
        // The tile is drawn while the tap still waits. Had it used the tap up, the strip at 0.5
        // would be blurred by the focus at one metre.
        Rig.Capture(128, 128);

        Assert.True(IsSharp(Rig.Draw(), 0.95f));
    }

    [Theory]
    [InlineData(1.4f)]
    [InlineData(8)]
    public void The_photo_is_as_blurred_as_its_part_of_a_smaller_view_was(float aperture)
    {
        // White ends and black begins at 0.65 of the width, both at the same depth out of focus,
        // which gives one blurred edge to measure.
        Rig.Show(Plain(1), distance: 4, left: 0.5f, right: 0.65f);
        Rig.Show(Plain(0), distance: 4, left: 0.65f);
        Rig.Manager.Aspect = 1;
        Rig.Apply(new DepthOfField { aperture = new(aperture) });

        Assert.InRange(EdgeWidth(Rig.Capture(1440, 1440)) / EdgeWidth(Rig.Draw()), 0.8f, 1.25f);

        // Green times its distance from 255 is zero for pure black and white, so only the blurred
        // edge adds to the sum. Dividing by the height makes sizes comparable: the crop spans 900
        // to 1260 in the photo and 730 to 910 in the view, with the edge at the same share of
        // each.
        static float EdgeWidth(Picture picture) =>
            picture.Crop((picture.Width + picture.Height / 4) / 2, picture.Height / 2, picture.Height / 4, 1).Pixels
                .Sum(pixel => pixel.G * (255f - pixel.G)) / picture.Height;
    }

    [Fact]
    public void Grain_is_as_strong_out_of_focus_as_in_focus()
    {
        Rig.Show(Plain(0.5f), distance: 0.99f, right: 0.5f);
        Rig.Show(Plain(0.5f), distance: 9, left: 0.5f);
        Rig.Apply(new DepthOfField { aperture = new(1.4f) }, new Grain { intensity = new(1) });
        var picture = Rig.Draw();

        // The left sample lies on the card in focus and the one at 900 on the card at nine metres.
        // The first range makes sure there is grain at all before the two are compared.
        Assert.InRange(GrainAt(100), 5, 15);
        Assert.InRange(GrainAt(900) / GrainAt(100), 0.9, 1.1);

        // The mean distance from mid grey, 127.5, which is the cards' own brightness without
        // grain.
        double GrainAt(int x) => picture.Crop(x, 100, 100, 100).Pixels.Average(pixel => Math.Abs(pixel.G - 127.5));
    }

    [Fact]
    public void A_comic_inks_no_edges_that_were_blurred_away()
    {
        var lens = new DepthOfField { aperture = new(1.4f), kernelSize = new(KernelSize.VeryLarge) };
        Rig.Apply(lens, new ComicLike { levels = new(0), lineAlpha = new(1) });

        // The sample lies among the far, blurred bars; inked lines at full strength would pull its
        // average below 160.
        Assert.InRange(Rig.Draw().Crop(900, 300, 40, 1).Pixels.Average(pixel => pixel.G), 160, 255);
    }

    /// <summary>
    /// The second case has twice the focal length and 300 lines instead of 1080, so the factor
    /// grows by 4 and by 3.6: 0.009301 becomes about 0.1339. The first limit, 0.009259, is 10
    /// pixels out of 1080.
    /// </summary>
    [Theory]
    [InlineData(1080, KernelSize.Medium, 50, 0.009301f, 0.009259f)]
    [InlineData(300, KernelSize.VeryLarge, 100, 0.133929f, 0.05f)]
    public void The_lens_follows_the_height_of_the_target(int height, KernelSize kernel, float focal, float factor, float most)
    {
        Rig.Apply(new DepthOfField { kernelSize = new(kernel) });
        Rig.Focus.SetFocalLength(focal);
        // The values are set while drawing, so a capture has to run before they can be read; its
        // width of 8 hardly matters.
        Rig.Capture(8, height);

        Assert.Equal(factor, Sheet.GetFloat("_LensCoeffFactor"), 1e-6f);
        Assert.Equal(most, Sheet.GetFloat("_MaxCoC"), 1e-6f);
    }

    [Theory]
    [InlineData("Adreno (TM) 330", false)]
    [InlineData("Adreno (TM) 530", true)]
    public void One_family_of_devices_is_left_out(string device, bool isSupported) =>
        Assert.Equal(isSupported, DepthOfField.IsSupportedOn(device));

    /// <summary>Black and white bars, each four pixels of the view wide.</summary>
    private static Picture Bars() =>
        new(Width, 1, [.. Enumerable.Range(0, Width).Select(x => (Color32)(x / 4 % 2 == 0 ? Color.Black : Color.White))]);

    private static Picture LeftHalf(Picture picture) => picture.Crop(0, 0, Width / 2, Height);

    /// <summary>Whether the bars are still black and white at that share of the width.</summary>
    private static bool IsSharp(Picture picture, float across)
    {
        // Twenty pixels around the spot span five bars of the full view, so both colours are
        // present if they are sharp. Blur narrows the gap between brightest and darkest below 240.
        var row = picture.Crop((int)(across * picture.Width) - 10, picture.Height / 2, 20, 1).Pixels;
        return row.Max(pixel => pixel.G) - row.Min(pixel => pixel.G) > 240;
    }
}
