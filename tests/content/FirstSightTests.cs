/*
 * Photographs newly made characters in the booth and checks the pictures for contrast with the
 * backdrop, the effect of the hair swatches and the line of a leg. Each test shows a character in
 * a clip, takes pictures around a chosen bone and compares their pixels through Gallery. The
 * pictures are kept before the assertions run, so a failing test still leaves something to look
 * at.
 */
using Kelvo.Engine;
using Kelvo.Engine.Drawing;
using Kelvo.Main.ModelEditor;
using Kelvo.Main.ModelEditor.ColorCollection;
using static Kelvo.Engine.Animation.HumanBone;

namespace Kelvo.Content.Tests;

/// <summary>Looks at the two characters that everybody sees first.</summary>
public class FirstSightTests : BoothTest
{
    [Theory, InlineData("F00"), InlineData("M00")]
    public void A_new_character_stands_out_from_a_pale_backdrop(string type)
    {
        Booth.Show(NewCharacter(type), Clip(type, "home"));
        var figure = Booth.Take(Figure, 390, 600);
        var portrait = Booth.Take(new(Head, new(0, 0.03f, 0), 0.5f, 8), 390, 600);
        Keep($"{type}-first-sight", 2, [figure, portrait]);

        // A close view of the back, in which no pixel may come within 40 of the figure picture's
        // first pixel, which serves as the sample of the backdrop.
        var back = Booth.Take(new(Chest, Vector3.Zero, 0.15f, 180), 40, 40);
        Assert.DoesNotContain(back.Pixels, pixel => Gallery.AreAlike(pixel, figure.Pixels[0], tolerance: 40));
    }

    [Theory, InlineData("F00"), InlineData("M00")]
    public void One_swatch_of_the_editor_gives_the_hair_of_a_new_character_and_every_swatch_shows(string type)
    {
        var model = NewCharacter(type);
        Picture Look()
        {
            Booth.Show(model, Clip(type, "wait"));
            return Booth.Take(Face with { Height = 0.4f, Azimuth = 20 }, 240, 280);
        }

        var plain = Look();
        var pictures = new List<Picture>();
        foreach (var color in PresetColors.PresetColorItems.Select(swatch => swatch.color))
        {
            var shade = HairColorSettingTarget.GetShadeColor(color);
            var highlight = HairColorSettingTarget.GetHighlightColor(color);
            model.SetFrontHairColor(color, shade, highlight);
            model.SetBackHairColor(color, shade, highlight);
            model.SetBaseHairColor(color, shade, highlight);
            pictures.Add(Look());
        }

        Keep($"{type}-hair-swatches", 6, pictures);
        var differences = pictures.Select(picture => Gallery.Difference(plain, picture, tolerance: 2)).Order().ToList();
        // The differences are sorted, so these two lines together say that one swatch reproduces
        // the untouched hair exactly and that the next closest already differs by 0.1 or more. Two
        // swatches equal to the default would fail the second check.
        Assert.Equal(0, differences[0]);
        Assert.InRange(differences[1], 0.1f, 1);
    }

    [Fact]
    public void From_afar_the_outline_of_a_leg_is_unbroken_and_not_red()
    {
        Booth.Show(NewCharacter("F00"), "f-wait");
        var thighs = Booth.Take(new(LeftLowerLeg, new(0, 0.08f, 0), 2), 200, 600).Crop(40, 285, 120, 30);
        Gallery.Keep(thighs, "content/F00-far-outline");

        for (var y = 0; y < thighs.Height; y++)
        {
            var row = thighs.Row(y).ToArray();
            // The first pixel unlike the row's left end marks the outline. With an edge at 12, one
            // of the pixels 12, 13 and 14 must be dark enough and not red. A row without an edge
            // gives -1, and the range below then throws, which fails the test too.
            var edge = Array.FindIndex(row, pixel => !Gallery.AreAlike(pixel, row[0]));
            Assert.Contains(row[edge..(edge + 3)], (Color32 pixel) => pixel.R < 200 && pixel.R - pixel.G < 50);
        }
    }
}
