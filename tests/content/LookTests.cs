/*
 * Dresses, poses and recolours characters and checks the result, partly on posed vertices and
 * partly on pixels. A test usually makes a model, puts items on it with Wear, shows it in the
 * booth under a clip and takes pictures around a bone. A change to the model is followed by
 * another Show before the next picture, whereas changes to the sitter's own renderers are
 * photographed directly. Pixel tests tell materials apart by simple colour rules, so their limits
 * depend on the colours of the art and on the views chosen.
 */
using Kelvo.Content.Thumbnails;
using Kelvo.Engine;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using static Kelvo.Engine.Animation.HumanBone;

namespace Kelvo.Content.Tests;

/// <summary>
/// Builds and draws the characters. Each test leaves a sheet in <c>artifacts/pictures/content</c> for a person to judge.
/// </summary>
public class LookTests : BoothTest
{
    [Theory, InlineData("F00"), InlineData("M00")]
    public void Every_preset_can_be_worn_and_stands_on_the_floor(string type)
    {
        // One model tries on the items in turn, so each is tested on top of what the earlier ones
        // left behind.
        var model = NewCharacter(type);
        foreach (var item in Items.Where(item => item.ItemClass.Contains(type)))
        {
            var id = Wear(model, item.ItemId);
            Assert.Contains(id, model.TransferableGroups.Keys);
            Booth.Show(model, Clip(type, "wait"));

            // The vertices are measured as posed by the clip, over all skinned renderers together.
            // The lowest must lie within 0.02 of the floor at zero and the highest between 1.5 and
            // 1.9, so a shoe reaching down to -0.03 fails.
            var renderers = Booth.Sitter.GetComponentsInTree<SkinnedRenderer>();
            var vertices = renderers.SelectMany(renderer => renderer.PosedVertices()).ToArray();
            Assert.True(renderers.All(renderer => renderer.Bones.All(bone => bone is not null)), $"{item.ItemId} lacks a bone");
            Assert.True(Bounds.Around(vertices) is { Min.Y: > -0.02f and < 0.02f, Max.Y: > 1.5f and < 1.9f },
                $"{item.ItemId}: {Bounds.Around(vertices)}");
        }
    }

    [Theory, InlineData("F00", "M00"), InlineData("M00", "F00")]
    public void The_booth_shows_a_character_the_same_after_one_of_the_other_type(string type, string other)
    {
        // This booth has never held a character, while the shared one has just shown the other
        // type. Exactly equal face vertices mean that nothing of the previous sitter lingers.
        using var fresh = new PhotoBooth(Host, Storage);
        Booth.Show(NewCharacter(other), Clip(other, "wait"));

        Assert.Equal(FaceIn(fresh), FaceIn(Booth));

        Vector3[] FaceIn(PhotoBooth booth)
        {
            booth.Show(NewCharacter(type), Clip(type, "wait"));
            return booth.Sitter.FindChild("Face")!.GetComponent<SkinnedRenderer>()!.PosedVertices();
        }
    }

    [Theory, InlineData("F00"), InlineData("M00")]
    public void Every_expression_changes_the_face(string type)
    {
        Booth.Show(NewCharacter(type), Clip(type, "wait"));
        var neutral = Booth.Take(Face, 320, 320);
        var pictures = new List<Picture> { neutral };
        foreach (var expression in Booth.Sitter.GetComponent<ExpressionSet>()!.Expressions)
        {
            // The weights act on the sitter directly, so they must go back to 0 after the picture.
            // Otherwise the next expression would be drawn on top of this one and could pass
            // without any effect of its own.
            Array.ForEach(expression.Shapes, shape => shape.Renderer!.SetBlendShapeWeight(shape.Index, 100));
            pictures.Add(Booth.Take(Face, 320, 320));
            Array.ForEach(expression.Shapes, shape => shape.Renderer!.SetBlendShapeWeight(shape.Index, 0));
            Assert.True(Gallery.Difference(neutral, pictures[^1]) > 0.001f, expression.Name);
        }

        Keep($"{type}-expressions", 5, pictures);
    }

    [Theory, InlineData("F00", true), InlineData("M00", true), InlineData("F00", false), InlineData("M00", false)]
    public void Every_slider_shows(string type, bool ofFace)
    {
        string[] faceKinds = ["FaceShape", "EyeSurrounding", "Nose", "Mouth", "Ear", "Eyebrow", "Iris"];
        var model = NewCharacter(type);
        var pictures = new List<Picture>();
        // These fronts are among those that the scalp test below lists as leaving the forehead
        // free, so that hair hides less of the face whose sliders are tested.
        Wear(model, ItemOf(type, "HairFront", type == "F00" ? "007" : "003"));
        Wear(model, ItemOf(type, "HairBack", "105"));
        Picture Look()
        {
            Booth.Show(model, Clip(type, "wait"));
            return ofFace ? Booth.Take(Face with { Azimuth = 12, Height = 0.34f }, 200, 220) : Booth.Take(Figure, 170, 380);
        }

        // The editor offers no sliders for a man's chest.
        bool IsSlider(string key) => !key.EndsWith("Color") && !(type == "M00" && key.Contains("Breast"));

        var plain = Look();
        // Weak sliders are collected rather than asserted one by one, so the sheet is kept first
        // and a failure names all of them.
        var faint = new List<string>();
        // Comparing with ofFace splits the groups in two: the face run takes those whose type ends
        // in one of the kinds, the body run takes the rest. No group escapes both runs, and a new
        // face kind missing from the list would be photographed with the body.
        foreach (var (id, group) in model.TransferableGroups.Where(group => faceKinds.Any(group.Value.TypeId.EndsWith) == ofFace))
            foreach (var key in group.EditableElements.Keys.Where(IsSlider))
            {
                // Only one slider is away from 0 in each picture, so its difference from the plain
                // one is due to that slider alone.
                model.SetBoneTransformParameter(id, key, 1);
                pictures.Add(Look());
                model.SetBoneTransformParameter(id, key, 0);
                if (Gallery.Difference(plain, pictures[^1]) < 0.0002f)
                    faint.Add(key);
            }

        Keep($"{type}-sliders-{(ofFace ? "face" : "body")}", 10, pictures);
        // An exact match after all the resets shows that 0 is where the sliders began and that
        // they left nothing behind. Without this the comparisons with the plain picture would mean
        // little.
        Assert.Equal(0, Gallery.Difference(plain, Look()));
        Assert.True(faint.Count == 0, string.Join(", ", faint));
    }

    [Theory, InlineData("F00"), InlineData("M00")]
    public void Every_colour_of_skin_and_face_shows(string type)
    {
        var model = NewCharacter(type);
        Picture Look()
        {
            Booth.Show(model, Clip(type, "wait"));
            return Booth.Take(Face with { Height = 0.2f }, 300, 300);
        }

        var last = Look();
        foreach (var (id, group) in model.TransferableGroups)
            foreach (var key in group.EditableElements.Keys.Where(key => key.EndsWith("Color")))
            {
                // Colours are not set back, so they pile up on the model. Each picture is
                // therefore compared with the one before it; compared with the first, a colour
                // without effect would pass on the strength of earlier changes.
                model.SetColorParameter(id, key, new Color(0, 0.2f, 1));
                var picture = Look();

                // Little of the skin lies in the shade here.
                Assert.True(Gallery.Difference(last, picture) > (key.EndsWith("ShadowColor") ? 0.0002f : 0.0025f), key);
                last = picture;
            }
    }

    [Theory, InlineData("F00"), InlineData("M00")]
    public void Hair_sets_cover_the_skull(string type)
    {
        var model = NewCharacter(type);
        var pictures = new List<Picture>();
        foreach (var set in ItemsOf(type, "HairSet"))
        {
            Wear(model, set);
            Booth.Show(model, Clip(type, "wait"));
            pictures.AddRange(
                [.. new[] { 0, 60, 170 }.Select(azimuth =>
                    Booth.Take(Face with { Height = 0.46f, Azimuth = azimuth }, 240, 280))]);
            // This view must be added last, because the assertion reads the final picture of the
            // list. It looks only at the middle, leaving out the borders where backdrop or skin
            // beside the hair could appear.
            pictures.Add(Booth.Take(new(Head, new(0, 0.2f, -0.02f), 0.14f, 180, 60), 240, 280));

            // Skin is far lighter than either model's default hair.
            Assert.DoesNotContain(pictures[^1].Crop(60, 60, 120, 140).Pixels, pixel => pixel is { R: > 235, G: > 210 });
        }

        Keep($"{type}-hair", 8, pictures);
    }

    [Theory]
    [InlineData("F00", "003"), InlineData("F00", "004"), InlineData("F00", "007")]
    [InlineData("M00", "003"), InlineData("M00", "004")]
    public void Hair_that_leaves_the_forehead_free_covers_the_scalp_in_its_own_colour(string type, string front)
    {
        var model = NewCharacter(type);
        Wear(model, ItemOf(type, "HairFront", front));
        // The front hair is white and the base hair pure green, so base colour showing at the
        // parting is easy to find. White has a green minus red of 0 and full green one of 255;
        // more than 60 counts as base hair.
        model.SetFrontHairColor(Color.White, Color.White, Color.Black);
        model.SetBaseHairColor(new(0, 1, 0), new(0, 1, 0), Color.Black);
        Booth.Show(model, Clip(type, "wait"));

        var parting = Gallery.Keep(
            Booth.Take(new(Head, new(0, 0.17f, 0.06f), 0.1f, 0, 30), 200, 200), $"content/{type}-scalp-{front}");

        Assert.DoesNotContain(parting.Pixels, pixel => pixel.G - pixel.R > 60);
    }

    [Theory, InlineData("F00"), InlineData("M00")]
    public void Outfits_are_drawn_in_motion(string type)
    {
        var pictures = new List<Picture>();
        // Each entry holds a clip, the seconds passed to Show and the azimuth of the camera. Four
        // moments an outfit put two outfits into every eight pictures.
        var moments = new[] { ("home", 0, 10), ("stroll", 0.3f, 55), ("raise-hand", 1, 0), ("portrait", 0, 160) };
        foreach (var outfit in ItemsOf(type, "ClothingSet"))
        {
            var model = NewCharacter(type);
            Wear(model, outfit);
            foreach (var (clip, seconds, azimuth) in moments)
            {
                Booth.Show(model, Clip(type, clip), seconds);
                pictures.Add(Booth.Take(Figure with { Azimuth = azimuth }, 250, 600));
            }
        }

        Keep($"{type}-outfits", 8, pictures);
    }

    [Theory, InlineData("6"), InlineData("3")]
    public void No_skin_comes_through_short_sleeves_when_the_arms_go_behind_the_back(string top)
    {
        var model = NewCharacter("F00");
        Wear(model, ItemOf("F00", "Tops", top));
        Booth.Show(model, "f-home");

        var armpit = Gallery.Keep(
            Booth.Take(new(LeftUpperArm, new(0.01f, -0.055f, 0), 0.07f, 10), 200, 200), $"content/F00-armpit-{top}");

        // One top is white with a violet shade, the other pink; skin is yellower, and the unitard greener.
        Assert.DoesNotContain(armpit.Pixels, pixel => pixel.G - pixel.B > 14 || pixel.G - pixel.R > 20);
    }

    [Theory, InlineData("F00"), InlineData("M00")]
    public void Seen_from_the_side_the_white_of_the_eye_runs_on_to_its_corner(string type)
    {
        var model = NewCharacter(type);
        Wear(model, ItemOf(type, "HairFront", type == "F00" ? "007" : "003"));
        Booth.Show(model, Clip(type, "wait"));

        // The picture has 40,000 pixels, of which up to 200, or half a percent, may have the
        // colour of the gap.
        var corner = Gallery.Keep(
            Booth.Take(new(LeftEye, new(-0.008f, 0, 0.07f), 0.02f, 35), 200, 200), $"content/{type}-eye-corner");

        // Through a gap there one sees the skin's outline from within, which is a greyish brown.
        Assert.InRange(corner.Pixels.Count(pixel => pixel is { R: > 95 and < 125, G: > 65 and < 95, B: > 65 and < 92 }), 0, 200);
    }

    [Theory, InlineData("Bottoms", "4"), InlineData("Onepiece", "1"), InlineData("Onepiece", "2"), InlineData("Onepiece", "3")]
    public void A_running_thigh_stays_under_a_long_skirt(string kind, string variant)
    {
        var model = NewCharacter("F00");
        Wear(model, ItemOf("F00", kind, variant));
        Booth.Show(model, "f-run");
        // The final assertion rejects skin anywhere in the picture, so an arm swinging past the
        // skirt would fail it. The skin of the arms is hidden on the sitter after Show, and the
        // skin of the legs stays visible.
        foreach (var renderer in Booth.Sitter.GetComponentsInTree<SkinnedRenderer>())
            renderer.Enabled = renderer.Owner.Name is not ("Skin_Hand" or "Skin_LowerArm" or "Skin_UpperArm");

        var animator = Booth.Sitter.GetComponent<Animator>()!;
        var pictures = new List<Picture>();
        // Sixteen steps of 0.05 seconds cover 0.8 seconds of the run.
        for (var moment = 0; moment < 16; moment++)
        {
            Booth.Play(0.05f);
            // Points from the hip to the knee and is read anew after each step, because the leg
            // has moved. The camera aims at 0.52 of it, a little past the middle of the thigh, and
            // so follows the leg.
            var thigh = animator.GetBone(RightLowerLeg)!.Transform.Position - animator.GetBone(RightUpperLeg)!.Transform.Position;
            pictures.Add(Booth.Take(new(RightUpperLeg, thigh * 0.52f, 0.07f, 25, 40), 60, 60));
        }

        Keep($"F00-running-thigh-{kind}-{variant}", 8, pictures);

        // Skin is the only thing here with much more green than blue.
        Assert.DoesNotContain(pictures.SelectMany(picture => picture.Pixels), pixel => pixel.G - pixel.B > 8);
    }
}
