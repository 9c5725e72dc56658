/*
 * Dresses a character in one garment, plays a clip in the photo booth and measures the garment by
 * its pixels in small pictures. Many views are sized so that a pixel stands for a round length,
 * such as a centimetre, and row 0 is the lowest. ShowAlone hides the body where only the garment's
 * own outline or colours should count; Show leaves it in.
 */
using Kelvo.Engine;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using static Kelvo.Engine.Animation.HumanBone;

namespace Kelvo.Content.Tests;

/// <summary>Watches skirts and dresses while their wearer sits, walks and runs.</summary>
public class SkirtTests : BoothTest
{
    [Theory, InlineData("Bottoms", "Default"), InlineData("Bottoms", "4"), InlineData("Onepiece", "1")]
    public void A_seated_skirt_lies_close_to_the_thighs(string kind, string variant)
    {
        const int Centimetres = 80;
        Show(kind, variant, "f-sit");
        Keep($"seated-{kind}-{variant}", 1, [Booth.Take(new(Hips, new(0, 0, 0.15f), 0.8f, 35, 15), 300, 300)]);

        var front = Booth.Take(new(Hips, Vector3.Zero, Centimetres / 100f), Centimetres, Centimetres);

        // The corner must show bare backdrop, since the other pixels are judged against it.
        var backdrop = front.Pixels[0];
        // The view is centred on the hips, so rows 0 to 39 lie below them. The widest may hold 30
        // to 44 pixels that are not backdrop, which is as many centimetres.
        var widest = Enumerable.Range(0, Centimetres / 2)
            .Max(y => front.Row(y).ToArray().Count(pixel => !Gallery.AreAlike(pixel, backdrop)));
        Assert.InRange(widest, 30, 44);
    }

    [Theory, InlineData("Bottoms", "Default", 20), InlineData("Bottoms", "4", 30), InlineData("Onepiece", "1", 26)]
    public void The_back_of_a_seated_skirt_lies_under_the_thighs(string kind, string variant, int lowest)
    {
        const int Centimetres = 80;
        ShowAlone(kind, variant, "f-sit");

        var side = Booth.Take(new(Hips, Vector3.Zero, Centimetres / 100f, 90), Centimetres, Centimetres);

        var backdrop = side.Pixels[0];
        // The first row from below that holds any of the skirt is its lowest point. With hem at 22
        // it hangs 40 - 22 = 18 centimetres below the hips, within a limit of 20.
        var hem = Enumerable.Range(0, Centimetres)
            .First(y => side.Row(y).ToArray().Any(pixel => !Gallery.AreAlike(pixel, backdrop)));
        Assert.InRange(Centimetres / 2 - hem, 0, lowest);
    }

    [Fact]
    public void The_hem_of_pleats_beside_seated_thighs_is_even_from_ahead()
    {
        const int Millimetres = 100;
        ShowAlone("Bottoms", "Default", "f-sit");
        Booth.Backdrop = Color.Black;

        var side = Booth.Take(new(Hips, new(0.13f, -0.07f, 0), Millimetres / 1000f), Millimetres, Millimetres);

        // Only the line above the hem is light.
        var line = Enumerable.Range(0, Millimetres)
            .Where(x => Enumerable.Range(0, Millimetres).Any(y => side.Row(y)[x].R > 140)).ToList();
        // These are columns, not heights: light from column 40 to column 52 is a spread of 12
        // millimetres. Max throws on an empty list, so a line that is not seen fails too.
        Assert.InRange(line.Max() - line.Min(), 0, 14);
    }

    [Fact]
    public void The_tiers_of_a_dress_do_not_roll_up_on_a_lap()
    {
        ShowAlone("Onepiece", "3", "f-sit");

        // Six centimetres fill 100 pixels, so the 500 dark pixels allowed are a twentieth of the
        // picture.
        var lap = Booth.Take(new(Hips, new(0.13f, 0.02f, 0.1f), 0.06f), 100, 100);

        // A border that has turned over shows the dark side of its outline.
        Assert.InRange(lap.Pixels.Count(pixel => pixel.G < 100), 0, 500);
    }

    [Theory, InlineData("Bottoms", "Default"), InlineData("Onepiece", "1")]
    public void A_step_leaves_the_hem_at_the_back_level(string kind, string variant)
    {
        const int Centimetres = 100;
        ShowAlone(kind, variant, "f-walk");

        for (var moment = 0; moment < 16; moment++)
        {
            Booth.Play(0.06f);
            var back = Booth.Take(new(Hips, Vector3.Zero, Centimetres / 100f, 180), Centimetres, Centimetres);

            var backdrop = back.Pixels[0];
            // Takes the 29 columns from 36 to 64, around the middle, and finds the lowest garment
            // pixel in each. A column of bare backdrop makes First throw.
            var hem = Enumerable.Range(Centimetres / 2 - 14, 29)
                .Select(x => Enumerable.Range(0, Centimetres).First(y => !Gallery.AreAlike(back.Row(y)[x], backdrop)));
            Assert.InRange(hem.Max() - hem.Min(), 0, 10);
        }
    }

    [Theory]
    [InlineData("Bottoms", "4", "f-walk"), InlineData("Bottoms", "4", "f-run")]
    [InlineData("Onepiece", "1", "f-run"), InlineData("Onepiece", "2", "f-run"), InlineData("Onepiece", "3", "f-run")]
    public void A_striding_thigh_stays_under_a_long_skirt(string kind, string variant, string clip)
    {
        Show(kind, variant, clip);
        // Leaves only the thighs and the garment, so skin in a picture means a thigh that has come
        // through the cloth.
        foreach (var renderer in Booth.Sitter.GetComponentsInTree<SkinnedRenderer>())
            renderer.Enabled = renderer.Owner.Name == "Skin_UpperLeg" || renderer.Owner.Name.StartsWith(kind);

        var pictures = new List<Picture>();
        for (var moment = 0; moment < 12; moment++)
        {
            Booth.Play(0.06f);
            var thigh = PlaceOf(LeftLowerLeg) - PlaceOf(LeftUpperLeg);
            // Zero for a thigh that hangs straight down and 90 for one held level to the front, so
            // that the first camera is tipped with the leg.
            var raised = MathF.Atan2(thigh.Z, -thigh.Y) * MathUtil.RadiansToDegrees;
            pictures.Add(Booth.Take(new(LeftUpperLeg, thigh * 0.55f, 0.08f, 0, raised), 40, 40));
            pictures.Add(Booth.Take(new(LeftUpperLeg, thigh * 0.55f, 0.08f, 90), 40, 40));
        }

        Keep($"striding-{kind}-{variant}-{clip}", 12, pictures);
        Assert.All(pictures, picture => Assert.DoesNotContain(picture.Pixels, IsSkin));
    }

    /// <summary>
    /// Skin is told by its warmth: green 200 over blue 180 counts, a grey never does. A garment
    /// with such a tint would count as well.
    /// </summary>
    private static bool IsSkin(Color32 pixel) => pixel.G - pixel.B > 8;

    private Vector3 PlaceOf(HumanBone bone) => Booth.Sitter.GetComponent<Animator>()!.GetBone(bone)!.Transform.Position;

    private void Show(string kind, string variant, string clip)
    {
        var model = NewCharacter("F00");
        Wear(model, ItemOf("F00", kind, variant));
        Booth.Show(model, clip);
    }

    /// <summary>Leaves out the body and all else that is worn.</summary>
    private void ShowAlone(string kind, string variant, string clip)
    {
        Show(kind, variant, clip);
        foreach (var renderer in Booth.Sitter.GetComponentsInTree<SkinnedRenderer>())
            renderer.Enabled = renderer.Owner.Name.StartsWith(kind);
    }
}
