/*
 * Checks the photo effects by drawing through a camera rig and reading back pixels, the passes
 * that ran and the values handed to shaders. A test typically places a picture before the camera
 * with Rig.Show, sets effects with Rig.Apply and then calls Rig.Draw or Rig.Capture. Passes and
 * Sheet are read after that, because they tell of drawing that has already happened. Rig.Draw
 * gives 320 by 180 pixels, and the coordinates in the tests rest on that size.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.PostProcessing;
using Kelvo.Studio.PostProcessing;
using Kelvo.Studio.World.Common;
using Frame = Kelvo.Studio.PostProcessing.Frame;
using Overlay = Kelvo.Studio.PostProcessing.Overlay;

namespace Kelvo.Tests;

public sealed class EffectTests : EffectTest
{
    /// <summary>
    /// Two kinds of idle effect are covered: ColorAdjustment, Bloom and Frame have no strength at
    /// their defaults, while the others are silenced by a blend of 0. Both must skip their passes,
    /// since one that merely copied the picture would still cost a full-screen draw.
    /// </summary>
    [Fact]
    public void An_effect_of_no_strength_is_not_drawn()
    {
        Rig.Apply(
            new ColorAdjustment(), new Bloom(), new HDRLike { blend = new(0) }, new LUT { blend = new(0) },
            new Overlay { blend = new(0) }, new Frame());
        Rig.Draw();

        Assert.Empty(Passes);
    }

    [Theory]
    [InlineData(320, 180, false)]
    [InlineData(1, 1, true)]
    [InlineData(3, 700, false)]
    public void All_effects_at_once_run_in_their_order_at_any_size(int width, int height, bool allowHdr)
    {
        // Strengths are given where the defaults would leave an effect undrawn, as with Bloom and
        // Frame in the test above; without them its name would be missing from the passes.
        EffectSettings[] inOrder =
        [
            new PostProcessOutline(), new ChromaticAberration { intensity = new(1) }, new Vignette { intensity = new(1) },
            new Grain { intensity = new(1) }, new DepthOfField(), new HDRLike(), new Bloom { bloomIntensity = new(1) },
            new ColorAdjustment { hueShift = new(9) }, new LUT(), new Fxaa(), new ComicLike(), new Sketch(), new Posterize(),
            new Halftone(), new Gameboy(), new OSSeven(), new Overlay { gamma = new(1) }, new VHS(),
            new Frame { width = new(0.1f) },
        ];
        Rig.Camera.AllowHdr = allowHdr;
        // Applying them backwards proves that the order of drawing does not come from the order in
        // which effects are handed over.
        Rig.Apply([.. inOrder.Reverse()]);
        Rig.Capture(width, height);

        // The part of a sheet's name after the last slash equals the type name of its effect.
        // Distinct folds the several passes of one effect, such as Bloom, into a single entry.
        Assert.Equal(
            inOrder.Select(effect => effect.GetType().Name), Passes.Select(pass => pass.Sheet.Name.Split('/')[^1]).Distinct());
    }

    /// <summary>
    /// A third of a turn takes red to green, and the same backwards to blue. With saturation at -1
    /// what remains is the luminance of pure red, 0.2126 in the Rec. 709 weights, in all three
    /// channels.
    /// </summary>
    [Theory]
    [InlineData(120, 0, 0, 1, 0)]
    [InlineData(-120, 0, 0, 0, 1)]
    [InlineData(0, -1, 0.2126f, 0.2126f, 0.2126f)]
    public void Red_turns_round_the_circle_of_hues_or_to_its_grey(float degrees, float saturation, float r, float g, float b)
    {
        Rig.Camera.BackgroundColor = new Color(1, 0, 0);
        Rig.Apply(new ColorAdjustment { hueShift = new(degrees), saturation = new(saturation) });

        Assert.True(Gallery.AreAlike((Color32)new Color(r, g, b), Rig.Draw()[9, 9]));
    }

    [Fact]
    public void An_identity_table_changes_nothing()
    {
        // The table is four tiles of 4 by 4 side by side: red grows within a tile, blue from tile
        // to tile, and green falls from 1 in row 0 to 0 in row 3. Entry 22, for example, has red
        // 2/3 (22 % 4 = 2), green 2/3 (22 / 16 = 1) and blue 1/3 (22 % 16 / 4 = 1). The integer
        // divisions must come before the division by 3f.
        var table = new Picture(16, 4, [.. Enumerable.Range(0, 64).Select(i =>
            (Color32)new Color(i % 4 / 3f, 1 - i / 16 / 3f, i % 16 / 4 / 3f))]);
        Rig.Show(Paint((x, y) => new Color(x / 319f, y / 179f, (x + y) % 64 / 63f)));
        var plain = Rig.Draw();
        Rig.Apply(new LUT { lutTexture = new(new Texture2D(table)) });

        Assert.Equal(0, Gallery.Difference(plain, Rig.Draw(), tolerance: 2));
    }

    /// <summary>
    /// The picture is 0.4 and the overlay 0.6, so Multiply gives 0.4 × 0.6 = 0.24, Overlay 2 × 0.4
    /// × 0.6 = 0.48 and Screen 1 - 0.6 × 0.4 = 0.76. A gamma of 0.6931, about ln 2, squares the
    /// overlay: 0.4 × 0.36 = 0.144. In the last two rows 0.6 lies at the lower threshold or above
    /// the upper one, and the picture stays at 0.4.
    /// </summary>
    [Theory]
    [InlineData(LayerMode.Multiply, 0, 0, 1, 0.24f)]
    [InlineData(LayerMode.Overlay, 0, 0, 1, 0.48f)]
    [InlineData(LayerMode.Screen, 0, 0, 1, 0.76f)]
    [InlineData(LayerMode.Multiply, 0.6931f, 0, 1, 0.144f)]
    [InlineData(LayerMode.Screen, 0, 0.6f, 1, 0.4f)]
    [InlineData(LayerMode.Screen, 0, 0, 0.2f, 0.4f)]
    public void An_overlay_blends_between_its_thresholds(LayerMode mode, float gamma, float min, float max, float expected)
    {
        Rig.Show(Plain(0.4f));
        Rig.Apply(new Overlay
        {
            overlayTexture = new(new Texture2D(Plain(0.6f))), layerMode = new(mode), gamma = new(gamma),
            thresholdMin = new(min), thresholdMax = new(max),
        });

        AssertGrey(expected, Rig.Draw()[9, 9]);
    }

    [Fact]
    public void Bloom_leaves_an_even_picture_even()
    {
        Rig.Show(Plain(0.8f));
        Rig.Apply(new Bloom { bloomIntensity = new(2), diffusionIntensity = new(1), bloomBroadness = new(3) });
        // Plain 0.8 is 204 of 255, so a green of at least 210 shows that the glow was really
        // added, while likeness to the first pixel rules out darker borders and spots. Drawing
        // twice checks that a second frame is as even as the first.
        foreach (var picture in new[] { Rig.Draw(), Rig.Draw() })
            Assert.DoesNotContain(picture.Pixels, pixel => pixel.G < 210 || !Gallery.AreAlike(picture.Pixels[0], pixel, 1));

        // Seven levels, two blurs, two means and the step.
        Assert.Equal([0, 1, 1, 1, 1, 1, 1, 2, 2, 3, 5, 6], Passes.Select(pass => pass.Number));
    }

    [Fact]
    public void A_lamp_glows_evenly_round_itself_in_its_colour_and_further_with_broadness()
    {
        // The lamp is a square of 20 pixels, from 150 to 169 across and 80 to 99 upwards. The
        // points compared below, 172, 147, 102 and 77, each lie three pixels beyond one of its
        // sides.
        Rig.Show(Paint((x, y) => Math.Abs(x - 159.5f) < 10 && Math.Abs(y - 89.5f) < 10 ? new Color(1, 0.9f, 0.5f) : Color.Black));
        Rig.Apply(new Bloom { bloomIntensity = new(2), bloomThreshold = new(0.5f), bloomBroadness = new(-3) });
        var narrow = Gallery.Keep(Rig.Draw(), "photo/bloom");
        Rig.Apply(new Bloom { bloomIntensity = new(2), bloomThreshold = new(0.5f), bloomBroadness = new(2) });
        var broad = Rig.Draw();

        // The lamp has half as much blue as red, so a glow that keeps its colour must have less
        // blue too.
        Assert.True(narrow[172, 90] is { R: > 30 } glow && glow.B < glow.R);

        // From one pixel to the next it fades by nearly 20.
        Assert.All([narrow[147, 90], narrow[160, 102], narrow[160, 77]],
            at => Assert.True(Gallery.AreAlike(narrow[172, 90], at, 16)));
        // This point is 31 pixels from the lamp, where a broader glow must still add light, while
        // the far corner checked next stays black.
        Assert.InRange(broad[200, 90].R - narrow[200, 90].R, 3, 255);
        AssertGrey(0, narrow[315, 5]);
    }

    [Fact]
    public void Tone_mapping_treats_one_grey_by_its_surroundings()
    {
        // The grey strip is six rows high and would read about 128 everywhere if it were left
        // alone. Local adaptation has to lift it over the black half and lower it over the white
        // half.
        Rig.Show(Paint((x, y) => y is > 86 and < 93 ? new Color(0.5f, 0.5f, 0.5f) : x < 160 ? Color.Black : Color.White));
        Rig.Apply(new HDRLike());
        var picture = Rig.Draw();

        Assert.InRange(picture[60, 90].G, 145, 255);
        Assert.InRange(picture[260, 90].G, 0, 110);
    }

    /// <summary>
    /// The share kept of the former adaptation is e^(-seconds / delay): with 1/60 s and a delay of
    /// 0.1 s that is e^(-1/6) = 0.8465. The second row would be 0 / 0 in that formula and must come
    /// out as 0, not as NaN.
    /// </summary>
    [Theory]
    [InlineData(0.1f, 1 / 60f, 0.8465f)]
    [InlineData(0, 0, 0)]
    public void Tone_mapping_adapts_by_its_delay_and_begins_anew_at_another_size_or_after_a_pause(
        float delay, float seconds, float expected)
    {
        Rig.Apply(new HDRLike { adaptDelay = new(delay) });
        Host.Step(seconds: seconds);
        // A share of 0 means that nothing is carried over. That holds for the first capture, for
        // the first at a new height, and for the first after the manager was disabled for one
        // draw; only the repeated capture at 180 may blend.
        Assert.Equal(0, MergeBlend(180));
        Assert.Equal(expected, MergeBlend(180), 1e-3f);
        Assert.Equal(0, MergeBlend(320));

        Rig.Manager.Disable();
        Rig.Draw();
        Rig.Manager.Enable();
        Assert.Equal(0, MergeBlend(320));

        float MergeBlend(int height)
        {
            Rig.Capture(320, height);
            return Sheet.GetFloat("_MergeBlend");
        }
    }

    [Theory]
    [InlineData(FrameMode.SimpleWhite, true)]
    [InlineData(FrameMode.RoundedWhite, true)]
    [InlineData(FrameMode.SimpleBlack, false)]
    [InlineData(FrameMode.RoundedBlack, false)]
    [InlineData(FrameMode.CinemaBlack, false)]
    [InlineData(FrameMode.Fuji, true)]
    [InlineData(FrameMode.Comic, true)]
    public void A_frame_covers_its_band_and_all_outside_the_photo_but_not_the_place_of_the_logo(FrameMode mode, bool isWhite)
    {
        Rig.Show(Plain(0.5f));
        Rig.Manager.Aspect = 1;
        Rig.Apply(new Frame { width = new(0.2f), frameMode = new(mode) });
        // Of the white or black points, 0 and 319 lie outside the photo, and 72, 164 and 15 inside
        // its band on three sides. The two grey points are 24 pixels from the edge, just past the
        // 23.6 that the logo keeps.
        var picture = Rig.Draw();

        // The photo is the 180 pixels from 70 on, and its band 18 wide; a logo keeps 23.6 from the edge.
        Assert.All([picture[0, 90], picture[72, 90], picture[319, 0], picture[160, 164], picture[100, 15]],
            pixel => AssertGrey(isWhite ? 1 : 0, pixel, tolerance: 14));
        Assert.All([picture[160, 24], picture[225, 90]], pixel => AssertGrey(0.5f, pixel));
    }

    /// <summary>
    /// Compares the square cut from the middle of the view with a capture of 360 by 360 shrunk to
    /// half. Vignette, bloom, frame and overlay must therefore scale with the photo instead of
    /// being measured in pixels or against the whole window.
    /// </summary>
    [Fact]
    public void The_photo_looks_as_its_part_of_a_wider_and_smaller_view_did()
    {
        Rig.Show(Paint((x, y) => Vector2.Distance(new(x, y), new(190, 70)) < 30 ? Color.White : new Color(0.5f, 0.4f, 0.3f)));
        Rig.Manager.Aspect = 1;
        Rig.Apply(
            new Vignette { intensity = new(1) }, new Bloom { bloomIntensity = new(1) }, new Frame { width = new(0.1f) },
            new Overlay { overlayTexture = new(new Texture2D(Paint((x, y) => new Color(x / 320f, y / 180f, 0)))) });
        var seen = Rig.Draw().Crop(70, 0, 180, 180);
        var shrunk = new RenderTexture(180, 180);
        FullScreenPass.Draw(new Texture2D(Rig.Capture(360, 360)), shrunk);

        Assert.InRange(Gallery.Difference(seen, shrunk.ReadBack()), 0, 0.02f);
    }

    [Fact]
    public void A_tape_keeps_colours_and_their_places()
    {
        Rig.Show(Paint((x, y) => y < 90 ? new Color(0.8f, 0.3f, 0.2f) : x < 160 ? new Color(0.2f, 0.7f, 0.4f) : Color.Black));
        var plain = Rig.Draw();
        Rig.Apply(new VHS());

        Assert.InRange(Gallery.Difference(plain, Rig.Draw(), tolerance: 16), 0, 0.03f);
    }

    /// <summary>
    /// Strokes change each 0.05 s, and what is left of the time counts on. In the first row the
    /// sums are 0.03, 0.06 (change, 0.01 left), 0.04 and 0.07 (change). In the second, 0.19 is used
    /// up one step a frame, leaving 0.14, 0.09 and 0.04, so the fourth frame has no change.
    /// </summary>
    [Theory]
    [InlineData(new[] { 0.03f, 0.03f, 0.03f, 0.03f }, new[] { false, true, false, true })]
    [InlineData(new[] { 0.19f, 0, 0, 0 }, new[] { true, true, true, false })]
    public void Pencil_strokes_change_twenty_times_a_second_and_carry_the_rest_over(float[] frames, bool[] expected)
    {
        Rig.Apply(new Sketch());
        // ToList makes the steps run just once; without it the two readings in Zip would each step
        // and draw all the frames again. The zero in front stands for the vector before the first
        // change.
        var vectors = frames.Select(seconds =>
        {
            Host.Step(seconds: seconds);
            Rig.Draw();
            return Sheet.GetVector("_RandomVector");
        }).Prepend(Vector4.Zero).ToList();

        Assert.Equal(expected, vectors.Zip(vectors.Skip(1), (before, after) => before != after));
    }

    [Fact]
    public void Pencil_lines_leave_the_iris_of_an_eye_that_is_nine_pixels_wide()
    {
        var (skin, line, iris) = (new Color(0.95f, 0.85f, 0.8f), new Color(0.15f, 0.1f, 0.1f), new Color(0.85f, 0.5f, 0.2f));
        Color[] eye = [line, Color.White, iris, iris, line, iris, iris, Color.White, line];
        // The eye fills x from 160 to 168 and y from 86 to 94, closed by a lid line at both ends.
        // The pixel tested, 162, is the first of the iris, whose red is about 217, while a line
        // has about 38.
        Rig.Show(Paint((x, y) => x is < 160 or > 168 || y is < 86 or > 94 ? skin : y is 86 or 94 ? line : eye[x - 160]));
        Rig.Apply(new Sketch());

        Assert.InRange(Rig.Draw()[162, 90].R, 80, 255);
    }

    [Fact]
    public void The_blocks_of_a_compressed_wall_do_not_decide_where_a_tone_ends()
    {
        // Blocks of eight pixels brighten by one level each, with a chequer of one more level on
        // top. Along row 90 this gives 181, 181, 183, 183 and so on, so a tone that ended sharply
        // at some level would jump at a block's border. Neighbours may differ by 6 at most.
        Rig.Show(Paint((x, y) => Grey(180 + x / 8 + (x / 8 + y / 8) % 2)));
        Rig.Apply(new ComicLike { gammaIn = new(0.8f), gammaOut = new(1.1f), levels = new(8) });
        var row = Rig.Draw().Row(90).ToArray();

        Assert.InRange(row.Zip(row.Skip(1)).Max(pair => Math.Abs(pair.First.G - pair.Second.G)), 0, 6);

        static Color Grey(int level) => new(level / 255f, level / 255f, level / 255f);
    }

    [Fact]
    public void An_outline_runs_along_the_nearer_of_two_things_and_nowhere_else()
    {
        // The nearer plane fills the left half, so its last column is 159. Exactly 180 dark pixels
        // means one for each row: a line one pixel wide, on the nearer side alone.
        Rig.Show(Plain(1), distance: 2, right: 0.5f);
        Rig.Show(Plain(1), distance: 3);
        Rig.Apply(new PostProcessOutline());
        var picture = Rig.Draw();

        AssertGrey(0, picture[159, 90]);
        Assert.Equal(180, picture.Pixels.Count(pixel => pixel.G < 250));
    }

    /// <summary>
    /// On a wall seen at a slant the depth changes from pixel to pixel without any edge. The
    /// detector must tell such a steady slope from a real step, with either number of samples.
    /// </summary>
    [Theory, InlineData(2), InlineData(4)]
    public void A_wall_that_runs_away_has_no_outlines_at_any_quality(int antiAliasing)
    {
        Screen.AntiAliasing = antiAliasing;
        Rig.Show(Plain(1), left: -20, right: 20);
        Rig.Camera.Transform.EulerAngles = new Vector3(0, 28, 0);
        Rig.Apply(new PostProcessOutline());

        Assert.All(Rig.Draw().Row(90).ToArray(), pixel => AssertGrey(1, pixel));
    }

    [Fact]
    public void Smoothing_softens_the_steps_of_a_slanted_edge_and_nothing_else()
    {
        // The edge climbs one pixel for every eight across, which makes 40 steps. At least 160
        // softened pixels are four a step, and the upper bound of three for each column catches a
        // blur that spreads.
        Rig.Show(Paint((x, y) => y < 70 + x / 8 ? Color.White : Color.Black));
        Rig.Apply(new Fxaa());

        Assert.InRange(Rig.Draw().Pixels.Count(pixel => pixel.G is > 20 and < 235), 160, 3 * 320);
    }
}
