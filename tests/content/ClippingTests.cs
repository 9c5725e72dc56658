/*
 * Photographs small patches of a dressed and posed character and judges by the colours of the
 * pixels whether one thing comes through another. Show makes a new character, puts the garments on
 * and poses it in the booth; tests that need sliders do these steps themselves and call Slide
 * before Booth.Show. Take then photographs the patch and keeps the picture in the gallery.
 * TakeOver does the same after proving that the garment which should be hidden is really there.
 * The limits on colour belong to the garments that each test names, so they depend on the art.
 */
using Kelvo.Content.Thumbnails;
using Kelvo.Engine;
using Kelvo.Engine.Drawing;
using KelvoCore.Common.SpecificTypes;
using static Kelvo.Engine.Animation.HumanBone;
using Color = Kelvo.Engine.Color;

namespace Kelvo.Content.Tests;

/// <summary>Looks where one thing that is worn is most likely to come through another.</summary>
public class ClippingTests : BoothTest
{
    [Theory, InlineData("Default"), InlineData("3"), InlineData("4"), InlineData("5")]
    public void Long_trousers_cover_the_tongues_of_high_tops(string trousers)
    {
        // The shoes are the red thing here: any red pixel at the shin is a tongue that shows
        // through the trousers.
        Show("M00", "wait", 0, "Shoes/3", $"Bottoms/{trousers}");

        var shin = Take(new(LeftFoot, new(0, 0.05f, 0.04f), 0.03f), $"high-tops-{trousers}");

        Assert.DoesNotContain(shin.Pixels, IsRed);
    }

    [Theory, InlineData("F00", "1"), InlineData("M00", "3")]
    public void The_canvas_of_sneakers_ends_above_their_soles(string type, string sneakers)
    {
        Show(type, "wait", 0, $"Shoes/{sneakers}");

        // The booth is called directly because Take always makes squares of 200. This strip is 25
        // times as wide as it is high, which keeps the view to a thin band at the sole.
        var sole = Gallery.Keep(Booth.Take(new(LeftToes, Vector3.Zero, 0.008f, 90), 1000, 40), $"content/clipping-sole-{type}");

        Assert.DoesNotContain(sole.Pixels, IsRed);
    }

    [Theory, InlineData("F00", "3"), InlineData("M00", "2")]
    public void White_socks_stay_in_dark_shoes_when_the_toes_bend(string type, string socks)
    {
        // The pose is taken one second into the clip. Socks are told from shoes by brightness
        // alone, so the variant of shoes must stay dark, with red at 150 or less throughout the
        // patch.
        Show(type, "crouch", 1, "Shoes/2", $"Socks/{socks}");

        var sole = Take(new(RightToes, Vector3.Zero, 0.04f, 180, -40), $"bent-toes-{type}");

        Assert.DoesNotContain(sole.Pixels, pixel => pixel.R > 150);
    }

    [Fact]
    public void The_stripes_of_thigh_socks_stay_under_the_midi_skirt_of_somebody_who_sits()
    {
        Show("F00", "sit", 1, "Bottoms/4", "Socks/3");

        var lap = Take(new(LeftLowerLeg, new(0, 0.03f, -0.14f), 0.1f, 80, 25), "sitting-socks");

        Assert.DoesNotContain(lap.Pixels, IsRed);
    }

    [Theory, InlineData("F00", "3", "2", "3"), InlineData("F00", "5", "2", "3"), InlineData("M00", "Default", "3", "2")]
    public void Long_socks_stay_under_the_trousers_of_somebody_who_sits(
        string type, string trousers, string anklets, string socks)
    {
        // Makes the same picture with different socks. The anklets are the reference: if the long
        // socks stay covered, the two pictures agree in each pixel, whatever the colours of
        // trousers and socks. This needs a fresh character and the same moment of the clip for
        // both.
        Color32[] Knees(string worn)
        {
            Show(type, "sit", 1, $"Bottoms/{trousers}", $"Socks/{worn}");
            return Take(new(LeftLowerLeg, new(0, -0.05f, 0), 0.3f, 120), $"sitting-{type}-{trousers}-{worn}").Pixels;
        }

        Assert.Equal(Knees(anklets), Knees(socks));
    }

    [Fact]
    public void Denim_shorts_stay_under_a_hoodie_at_the_slimmest_waist()
    {
        var model = NewCharacter("F00");
        Wear(model, ItemOf("F00", "Tops", "2"));
        Wear(model, ItemOf("F00", "Bottoms", "2"));
        // The sliders are moved after dressing and before the model is shown, so the pose already
        // has the slim waist.
        Slide(model, "Level2WholeBody_FigureSlender", "Level2Waist_WaistScaleShrink");
        Booth.Show(model, Clip("F00", "wait"));

        // Four views a quarter turn apart go round the waist. Denim is recognised by green that
        // exceeds red by more than 15.
        foreach (var azimuth in new[] { -45, 45, 135, 225 })
        {
            var side = Take(new(Hips, new(0, 0.13f, 0), 0.16f, azimuth), $"slim-waist-{azimuth}");
            Assert.DoesNotContain(side.Pixels, pixel => pixel.G - pixel.R > 15);
        }
    }

    [Theory, InlineData("run", 0.2f, 0), InlineData("sit", 0, 0.08f)]
    public void The_hem_of_a_jacket_stays_in_front_of_a_raised_thigh(string clip, float seconds, float height)
    {
        Show("M00", clip, seconds, "Tops/5", "Bottoms/3");

        var hem = Take(new(RightUpperLeg, new(0, height, 0.1f), 0.12f), $"hem-{clip}");

        // Each column of the picture needs at least one bright pixel of the jacket. A thigh that
        // pushes through covers some columns from top to bottom, and an average over the picture
        // could miss that.
        for (var x = 0; x < hem.Width; x++)
            Assert.Contains(Enumerable.Range(0, hem.Height), y => hem.Row(y)[x].R > 190);
    }

    [Fact]
    public void The_hem_of_a_jacket_keeps_its_height_beside_a_raised_thigh()
    {
        Show("M00", "dance-2", 3.767f, "Tops/5", "Bottoms/3");

        var hem = Take(new(Hips, new(-0.03f, -0.02f, 0.1f), 0.09f), "hem-beside-thigh");

        // The number of bright pixels in a column stands for the height of the hem there. If the
        // tallest column has 100, the shortest may not fall below 70, so a dent beside the thigh
        // fails.
        var heights = Enumerable.Range(0, hem.Width)
            .Select(x => Enumerable.Range(0, hem.Height).Count(y => hem.Row(y)[x].R > 170));
        Assert.InRange(heights.Min(), 0.7f * heights.Max(), hem.Height);
    }

    [Fact]
    public void The_hem_of_a_sweater_covers_the_belt_of_somebody_who_sits()
    {
        Show("M00", "sit", 1, "Tops/4", "Bottoms/5");

        var belt = Take(new(Hips, new(0, 0.034f, 0.1f), 0.08f, 0, 12), "seated-belt");

        // Its buckle is golden.
        Assert.DoesNotContain(belt.Pixels, pixel => pixel.R - pixel.B > 60);
    }

    [Fact]
    public void The_hem_of_a_sweater_lies_on_a_seated_skirt()
    {
        Show("F00", "sit", 1, "Tops/4", "Bottoms/Default");

        var hem = Take(new(Hips, new(0, 0.003f, 0.1f), 0.03f, 0, 30), "hem-on-skirt");

        // The sweater has to be seen in each column. A single column without a bright pixel means
        // that the skirt covers the hem there.
        for (var x = 0; x < hem.Width; x++)
            Assert.Contains(Enumerable.Range(0, hem.Height), y => hem.Row(y)[x].R > 190);
    }

    [Fact]
    public void Light_falls_evenly_between_the_legs_of_somebody_who_sits()
    {
        Show("M00", "sit", 1, "Tops/3", "Bottoms/3");

        var seam = Take(new(Hips, new(0, -0.03f, 0.1f), 0.04f, 0, 15), "seated-seam");

        // A dark or bright seam widens the span between the lowest and the highest green. Up to 20
        // levels are left for ordinary shading.
        Assert.InRange(seam.Pixels.Max(pixel => pixel.G) - seam.Pixels.Min(pixel => pixel.G), 0, 20);
    }

    [Fact]
    public void The_shorts_of_somebody_who_sits_are_closed_between_the_legs()
    {
        Show("M00", "sit", 1, "Tops/3", "Bottoms/2");

        var seam = Take(new(Hips, new(0, -0.05f, 0.1f), 0.04f, 0, -25), "seated-shorts");

        Assert.DoesNotContain(seam.Pixels, pixel => pixel.R > 140);
    }

    [Fact]
    public void What_is_under_a_skirt_stays_under_the_seat()
    {
        Show("F00", "sit", 1, "Bottoms/4");

        var seat = Take(new(Hips, new(-0.05f, -0.075f, 0), 0.03f, 180), "seat");

        // The patch should be one nearly even colour, so the limit is tighter than for the seam
        // between the legs: anything that comes through adds a second shade and exceeds 8 levels.
        Assert.InRange(seat.Pixels.Max(pixel => pixel.G) - seat.Pixels.Min(pixel => pixel.G), 0, 8);
    }

    [Fact]
    public void A_pleated_skirt_does_not_fold_over_behind_the_knees()
    {
        Show("F00", "sit", 1, "Bottoms/Default");

        var back = Take(new(Hips, new(0.013f, -0.121f, -0.009f), 0.02f, 0, -70), "seated-pleats");

        // The skirt is blue, the outline of a fold brown.
        Assert.DoesNotContain(back.Pixels, pixel => pixel.R > pixel.G);
    }

    [Fact]
    public void A_frill_falls_over_the_edge_of_a_boot()
    {
        Show("F00", "wait", 0, "Socks/2", "Shoes/3");

        // The boot is what must be hidden. TakeOver first proves that it reaches this patch; after
        // that, a pixel with blue below 130 counts as the boot showing.
        var edge = TakeOver("Shoes", new(LeftFoot, new(0, 0.071f, 0), 0.006f, 0, 5), "frill");

        Assert.DoesNotContain(edge.Pixels, pixel => pixel.B < 130);
    }

    [Fact]
    public void A_scarf_hides_what_is_worn_under_it()
    {
        Show("F00", "wait", 0, "Tops/5", "NeckAccessory/1");

        // What is worn below is recognised by green above 150, which the scarf itself must not
        // reach in this patch.
        var turns = Take(new(Neck, new(0, 0.01f, 0.06f), 0.05f, 0, 30), "scarf");

        Assert.DoesNotContain(turns.Pixels, pixel => pixel.G > 150);
    }

    [Fact]
    public void A_scarf_comes_out_of_a_hood_over_its_edge()
    {
        Show("F00", "wait", 0, "Tops/2", "NeckAccessory/1");

        // The order is turned round here: the scarf is the part that must stay out of sight,
        // behind the edge of the hood. It would show as a pixel with more red than blue.
        var hood = TakeOver("NeckAccessory", new(Neck, new(-0.021f, 0.004f, 0.019f), 0.01f, 45, 6), "scarf-hood");

        Assert.DoesNotContain(hood.Pixels, pixel => pixel.R > pixel.B);
    }

    [Fact]
    public void A_swinging_scarf_stays_before_the_largest_chest()
    {
        var model = NewCharacter("F00");
        Wear(model, ItemOf("F00", "Tops", "4"));
        Wear(model, ItemOf("F00", "NeckAccessory", "1"));
        // These sliders enlarge, raise and part the chest, which leaves the scarf the least room.
        Slide(model, "Level2Breast_BustScaleMag", "Level2Breast_BustUp", "Level2Breast_BustOpen");
        Booth.Show(model, Clip("F00", "home-intro"));
        // Twelve steps of 1/30 second play 0.4 seconds of the clip. The scarf gets its swing over
        // these steps; a single pose taken at that time would not show the movement that led
        // there.
        for (var frame = 0; frame < 12; frame++)
            Booth.Play(1 / 30f);

        var end = Take(new(UpperChest, new(0.075f, -0.03f, 0.05f), 0.03f), "swinging-scarf");

        Assert.DoesNotContain(end.Pixels, pixel => pixel.G > 150);
    }

    [Fact]
    public void A_collar_stays_under_the_band_of_headphones()
    {
        Show("M00", "wait", 0, "Tops/Default", "NeckAccessory/2");

        var band = Take(new(Neck, new(0.075f, 0.01f, -0.01f), 0.05f, 90, 10), "headphones-collar");

        for (var x = 0; x < band.Width; x++)
        {
            // The bright rows of a column must form one unbroken run. Rows 40 to 59 count 20 and
            // span 59 - 40 + 1 = 20. If a collar covers row 50, the count drops to 19 and the span
            // stays 20. A column with no bright pixel fails too, because the array is then empty
            // and can't be indexed.
            var white = Enumerable.Range(0, band.Height).Where(y => band.Row(y)[x].G > 225).ToArray();
            Assert.Equal(white.Length, white[^1] - white[0] + 1);
        }
    }

    [Fact]
    public void Headphones_hang_over_the_front_of_a_hood()
    {
        Show("M00", "wait", 0, "Tops/2", "NeckAccessory/2");

        var arm = Take(new(Neck, new(0.055f, 0.035f, 0.06f), 0.02f, 0, 10), "headphones-hood");

        // The arm runs from top to bottom through the picture, so the check goes by rows: each
        // needs a pixel with blue above 220, or the hood covers the arm there.
        for (var y = 0; y < arm.Height; y++)
            Assert.Contains(arm.Row(y).ToArray(), pixel => pixel.B > 220);
    }

    [Fact]
    public void The_knot_of_a_tie_closes_the_collar_of_a_shirt()
    {
        Show("M00", "wait", 0, "Tops/3", "NeckAccessory/1");

        // The shirt is the hidden garment, so the test fails if no part of it lies behind the
        // knot. Otherwise its brightness, red above 150, gives it away.
        var knot = TakeOver("Tops", new(Neck, new(0, 0.011f, 0.07f), 0.01f), "knot");

        Assert.DoesNotContain(knot.Pixels, pixel => pixel.R > 150);
    }

    [Fact]
    public void A_pendant_hangs_over_a_sweater_from_its_collar()
    {
        Show("F00", "wait", 0, "Tops/4", "NeckAccessory/2");

        var chain = Take(new(Neck, new(0.043f, 0.003f, 0.03f), 0.02f, 40, 25), "pendant");

        // Gold has much more red than blue. Each row must hold such a pixel, so a chain that sinks
        // into the sweater for even one row fails.
        for (var y = 0; y < chain.Height; y++)
            Assert.Contains(chain.Row(y).ToArray(), pixel => pixel.R - pixel.B > 70);
    }

    [Fact]
    public void The_chain_of_a_pendant_stays_under_a_wide_collar()
    {
        Show("F00", "wait", 0, "Tops/5", "NeckAccessory/2");

        // The chain is seen through the collar if a pixel has over 40 levels more red than blue.
        // This is stricter than the 70 used to find the chain over a sweater, so a shaded piece
        // counts too.
        var collar = TakeOver("NeckAccessory", new(Neck, new(-0.0035f, -0.02f, 0.0265f), 0.01f, 45, 6), "pendant-collar");

        Assert.DoesNotContain(collar.Pixels, pixel => pixel.R - pixel.B > 40);
    }

    [Fact]
    public void Long_hair_covers_the_corner_of_a_hood()
    {
        // Hair is put on like a garment, by kind and variant.
        Show("F00", "wait", 0, "HairBack/103", "Tops/2");

        var edge = TakeOver("Tops", new(Head, new(0, -0.108f, -0.054f), 0.015f, 90, 8), "hood");

        Assert.DoesNotContain(edge.Pixels, pixel => pixel.R > 150);
    }

    [Theory, InlineData("1"), InlineData("2"), InlineData("3")]
    public void Bowing_hands_stay_in_front_of_a_dress(string dress)
    {
        // Counts the skin pixels of the hands, with green more than 8 above blue, while only the
        // hands and a dress are drawn. For Bottoms/5 no renderer begins with Onepiece, so that
        // count is the hands with nothing in front. A dress must leave the count within 3 %: for
        // 1000 pixels, 970 to 1030.
        int FingersInSight(string garment)
        {
            Show("F00", "bow", 1.3f, garment);
            foreach (var renderer in Booth.Sitter.GetComponentsInTree<SkinnedRenderer>())
                renderer.Enabled = renderer.Owner.Name == "Skin_Hand" || renderer.Owner.Name.StartsWith("Onepiece");

            // The slash is replaced because it separates folders in gallery names.
            var hands = Take(new(LeftMiddleProximal, Vector3.Zero, 0.2f), $"bow-{garment.Replace('/', '-')}");
            return hands.Pixels.Count(pixel => pixel.G - pixel.B > 8);
        }

        Assert.InRange(FingersInSight($"Onepiece/{dress}") / (float)FingersInSight("Bottoms/5"), 0.97f, 1.03f);
    }

    [Fact]
    public void Wide_irises_stay_behind_the_lids_of_narrow_eyes()
    {
        // Photographs the place between the eyes with a given colour of iris. Red and blue irises
        // must give identical pictures, since an iris that pokes out past the lids would change at
        // least one pixel. The colours are set before the model is shown.
        Color32[] BetweenTheEyes(Color irises)
        {
            var model = NewCharacter("F00");
            Slide(
                model, "Level2Eye_EyeSizeXShrink", "Level2Iris_EyeIrisScaleXMag", "Level2Iris_EyeIrisScaleYShrink",
                "Level2Iris_GazeInside");
            foreach (var key in new[] { "Level2Iris_LeftOverlayColor", "Level2Iris_RightOverlayColor" })
                model.SetColorParameter(GroupWith(model, key), key, irises);

            Booth.Show(model, Clip("F00", "wait"));
            return Take(new(Head, new(0, 0.085f, 0.08f), 0.032f), "irises").Pixels;
        }

        Assert.Equal(BetweenTheEyes(new Color(1, 0, 0)), BetweenTheEyes(new Color(0, 0, 1)));
    }

    [Fact]
    public void A_low_tail_hangs_over_a_hood()
    {
        Show("M00", "wait", 0, "Tops/2", "HairBack/105");

        var tip = Take(new(Head, new(0, -0.06f, 0), 0.01f, 180, 6), "low-tail");

        // One pixel with more red than blue is enough to prove that the tail is in sight; a tail
        // sunk into the hood leaves none.
        Assert.Contains(tip.Pixels, pixel => pixel.R > pixel.B);
    }

    [Theory]
    [InlineData("F00", 0.03f, "FaceContour_FacelineUp", "Eye_EyePosDown", "Eye_EyeSizeY", "EyeSurrounding_EyeCenterDown")]
    [InlineData("F00", 0.015f, "Nose_NoseDown", "Nose_NoseBig", "Nose_NoseWide", "Mouth_MouthUp")]
    [InlineData("M00", 0.015f, "Nose_NoseDown", "Nose_NoseBig", "Nose_NoseWide", "Mouth_MouthUp")]
    public void Skin_that_sliders_push_together_shows_no_lines(string type, float aside, params string[] sliders)
    {
        // The sliders come without their common prefix, which is added here: Nose_NoseDown becomes
        // Level2Nose_NoseDown. The first one also names the picture.
        var model = NewCharacter(type);
        Slide(model, [.. sliders.Select(slider => $"Level2{slider}")]);
        Booth.Show(model, Clip(type, "wait"));

        // The patch holds 200 by 200 = 40,000 pixels, of which 20 may be darker than 180 in red. A
        // fold draws a line and soon exceeds that.
        var skin = Take(new(Head, new(aside, 0.05f, 0.08f), 0.015f), $"folds-{type}-{sliders[0]}");

        // A picture this close finds specks that nobody sees.
        Assert.InRange(skin.Pixels.Count(pixel => pixel.R < 180), 0, 20);
    }

    [Fact]
    public void The_forehead_does_not_cover_raised_brows()
    {
        var model = NewCharacter("M00");
        Slide(model, "Level2Eyebrow_EyebrowUp", "Level2Eyebrow_EyebrowSeparate", "Level2Eye_EyeSizeY", "Level2Eye_EyePosUp");
        Wear(model, ItemOf("M00", "HairFront", "003"));
        Booth.Show(model, Clip("M00", "wait"));

        var brow = Take(new(Head, new(-0.028f, 0.138f, 0.06f), 0.012f), "raised-brow");

        // The brow crosses the picture from side to side, so each column needs a dark pixel. Where
        // the forehead covers the brow, a column holds skin alone.
        for (var x = 0; x < brow.Width; x++)
            Assert.Contains(Enumerable.Range(0, brow.Height), y => brow.Row(y)[x].R < 120);
    }

    /// <summary>
    /// The difference is what counts, so white is not red although its red is 255. A pixel with red
    /// 200 and green 100 passes with 100. The bytes are subtracted as integers and can't wrap
    /// round.
    /// </summary>
    private static bool IsRed(Color32 pixel) => pixel.R - pixel.G > 90;

    /// <summary>
    /// Finds the id of the worn group that offers a slider or colour. Single fails if none or
    /// several do, so a key that the art no longer has is noticed.
    /// </summary>
    private static string GroupWith(Model model, string key) =>
        model.TransferableGroups.Single(group => group.Value.EditableElements.ContainsKey(key)).Key;

    /// <summary>Moves sliders to their end.</summary>
    private static void Slide(Model model, params string[] sliders)
    {
        // The group is looked up for each slider, because the sliders of one call may belong to
        // different groups.
        foreach (var slider in sliders)
            model.SetBoneTransformParameter(GroupWith(model, slider), slider, 1);
    }

    /// <summary>
    /// A garment is written as kind/variant, so Tops/5 becomes variant 5 of Tops for this type.
    /// Each call starts from a new default character: places that no garment names keep their
    /// default clothes, and nothing is left over from an earlier call.
    /// </summary>
    private void Show(string type, string clip, float seconds, params string[] garments)
    {
        var model = NewCharacter(type);
        foreach (var garment in garments.Select(garment => garment.Split('/')))
            Wear(model, ItemOf(type, garment[0], garment[1]));

        Booth.Show(model, Clip(type, clip), seconds);
    }

    /// <summary>
    /// Photographs a patch in which a garment is hidden, and fails if it isn't there at all: clothes that were made anew may have
    /// settled a few millimetres elsewhere, and the picture would prove nothing.
    /// </summary>
    private Picture TakeOver(string hidden, Framing framing, string name)
    {
        // Hides everything but the garment in question and looks for a pixel that isn't backdrop.
        // The others must be visible again before the real picture, or nothing could cover the
        // garment.
        var others = Booth.Sitter.GetComponentsInTree<SkinnedRenderer>()
            .Where(renderer => !renderer.Owner.Name.StartsWith(hidden)).ToList();
        others.ForEach(renderer => renderer.Enabled = false);
        Assert.Contains(Booth.Take(framing, 50, 50).Pixels, pixel => pixel != (Color32)Booth.Backdrop);

        others.ForEach(renderer => renderer.Enabled = true);
        return Take(framing, name);
    }

    private Picture Take(Framing framing, string name) => Gallery.Keep(Booth.Take(framing, 200, 200), $"content/clipping-{name}");
}
