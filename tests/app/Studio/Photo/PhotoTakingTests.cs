/*
 * Tests what ends up in a captured photo and how long its textures live: size and bars, colour and
 * opacity, open eyes, focus, the view behind the preview, and the clean-up on leaving.
 * Photo.Capture takes a photo directly, while a click on the shutter also opens the preview, from
 * which Save gives the file. The expected pixels rest on Start's window of 760 by 380 and on the
 * coloured corners of its scene.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;
using static Kelvo.Main.Studio.Stage.PhotoViewModel;

namespace Kelvo.Tests;

public sealed class PhotoTakingTests : PhotoTest
{
    [Fact]
    public void Each_aspect_has_its_bars_and_its_size_in_any_window()
    {
        (int Width, int Height, AspectRatio Aspect, float Sides, float Ends, int PhotoWidth, int PhotoHeight)[] cases =
        [
            (1000, 500, AspectRatio.Full, 0, 0, 1000, 500),
            (1000, 500, AspectRatio.Wide, 0.0575f, 0, 1920, 1080),
            (1000, 500, AspectRatio.Standard, 0.1675f, 0, 1920, 1440),
            (600, 500, AspectRatio.Film, 0, 0.1f, 1920, 1280),
            (500, 1000, AspectRatio.Wide, 0, 0.0575f, 1080, 1920),
            (500, 1000, AspectRatio.Square, 0, 0.25f, 1920, 1920),
        ];
        Start();
        // The bars on one side are half of what the aspect leaves free. A window of 1000 by 500
        // has the ratio 2, so 1.77 gives (1 - 1.77 / 2) / 2 = 0.0575. In a window that is taller
        // than wide the aspect is turned over, which makes Wide 1080 by 1920.
        foreach (var row in cases)
        {
            Photo.ChangeAspectParameter(row.Aspect);
            Resize(row.Width, row.Height);
            Photo.Capture();

            Assert.Equal(row.Sides, Photo.BlackBarWidthScale.X, 1e-4f);
            Assert.Equal(row.Ends, Photo.BlackBarHeightScale.Y, 1e-4f);
            Assert.Equal(Photo.CapturedRTAspectRatio, Rig.Manager.Aspect, 0.01f);
            Assert.Equal((row.PhotoWidth, row.PhotoHeight), (Photo.CapturedRT!.Width, Photo.CapturedRT.Height));
        }

        // The last case left Square applied, and the step after it wraps round to Full.
        Photo.NextAspectParameter();
        Assert.Equal("Full", Photo.AspectParameterLabel);
    }

    [Fact]
    public void A_minimised_window_takes_no_photo_and_its_tiles_wait()
    {
        Start();
        Photo.ChangeAspectParameter(AspectRatio.Wide);
        // A minimised window reports no size at all. The ratio would be 0 / 0, so the bars are
        // checked for plain numbers, and the tiles asked for now are drawn after the next real
        // size.
        Stage.LastWindowSize = Vector3.Zero;
        Photo.UpdateFilterThumbnails();

        Assert.False(Photo.Capture());
        Assert.Equal((null, null), (Photo.CapturedRT, Photo.Filters[0].Thumbnail));
        Assert.Equal((0, 0.5f), (Photo.BlackBarWidthScale.X, Photo.BlackBarHeightScale.Y));

        Resize(600, 400);
        Assert.NotNull(Photo.Filters[0].Thumbnail);
    }

    [Fact]
    public void The_file_is_upright_opaque_and_filtered_as_the_preview_is()
    {
        Start();
        // A grey plane with no alpha in the middle, before a background that is clear, would leave
        // holes in the file if the alpha of the scene were written out.
        Rig.Show(Pattern(1, 1, (_, _) => Grey with { A = 0 }), distance: 1, left: 0.45f, right: 0.55f);
        Rig.Camera.BackgroundColor = Color.Clear;
        App.Click("Shutter");
        var plain = Save();
        Assert.Equal([Red, Green, Blue, Grey], [plain[9, 370], plain[750, 370], plain[9, 9], plain[750, 9]]);

        // A third of the slider above its middle is 120 degrees, which turns the red corner green.
        Photo.PostProcessParameters.Single(parameter => parameter.Label == "Hue").Parameter = 0.5f + 1 / 3f;
        Photo.ChangeAspectParameter(AspectRatio.Film);
        App.Click("Shutter");
        var (window, shown) = (Host.Draw(), App.Find("PhotoPreview/Photo").WorldArea);
        var file = Save();

        Assert.Equal((1920, 1280), (file.Width, file.Height));
        Assert.DoesNotContain(file.Pixels, pixel => pixel.A < 255);
        Assert.True(file[9, 1270].G > file[9, 1270].R + 50, $"Red has become {file[9, 1270]}.");
        // The same corner is read in the file and in the window drawn before saving; its colour
        // must be equal, so the filter is applied once in both and neither is upside down.
        Assert.Equal(file[9, 1270], window[(int)shown.X + 4, (int)shown.YMax - 4]);
    }

    [Fact]
    public void Eyes_that_blink_are_open_in_the_photo_and_those_that_are_shut_stay_so()
    {
        Start();
        var mesh = new GpuMesh { Vertices = [Vector3.Zero] };
        mesh.AddBlendShapeFrame("Shut", 100, null);
        var eyes = new SceneObject("Friend").AddComponent(new SkinnedRenderer { Mesh = mesh });
        var face = eyes.Owner.AddComponent(new ExpressionSet
        {
            Expressions = [new() { Name = "blink", Shapes = [new() { Renderer = eyes }] }],
        });
        var photographed = new List<float>();
        // Reads the weight at the moment of capture, which is the only time the eyes may be open.
        Cards.OnCapture = () => photographed.Add(eyes.GetBlendShapeWeight(0));

        face.SetWeight("blink", 1);
        face.Apply();
        Photo.Capture();
        // The lids are put back straight after the capture, so the scene goes on as it was.
        Assert.Equal(100, eyes.GetBlendShapeWeight(0));

        // Eyes still shut after 30 frames are taken as shut on purpose, and the second photo shows
        // them at 100.
        Host.Step(30);
        Photo.Capture();
        Assert.Equal([0, 100], photographed);
    }

    [Fact]
    public void What_was_clicked_is_sharp_in_the_file()
    {
        Start();
        // Stripes one pixel wide in the pattern turn to an even grey when blurred, so their
        // contrast measures sharpness. The near plane fills the left half and the far one the
        // right.
        var stripes = Pattern(256, 1, (x, _) => x % 2 == 0 ? new(0, 0, 0) : new(255, 255, 255));
        Rig.Show(stripes, distance: 0.5f, right: 0.5f);
        Rig.Show(stripes, distance: 4, left: 0.5f);
        Photo.PostProcessParameters.Single(parameter => parameter.Label == "Depth of field").Parameter = 1;
        Photo.ChangeAspectParameter(AspectRatio.Wide);

        // The clicks are in window pixels, where the halves meet at 380, and the columns in those
        // of the file, where they meet at 960. The first round focuses on the near plane and the
        // second on the far one.
        foreach (var (clicked, sharp, blurred) in new[] { (200, 400, 1400), (500, 1400, 400) })
        {
            Host.Click(new Vector2(clicked, 250));
            Host.StepAndDraw();
            App.Click("Shutter");
            var file = Save();
            Assert.True(Contrast(sharp) > 2 * Contrast(blurred), $"{Contrast(sharp)} against {Contrast(blurred)}");

            // Gives the range of red over 40 pixels of the middle row; the pattern with var names
            // the array so that it is read only once.
            int Contrast(int x) => file.Row(540).Slice(x, 40).ToArray() is var row ? row.Max(p => p.R) - row.Min(p => p.R) : 0;
        }
    }

    [Fact]
    public void The_view_stands_still_behind_the_preview_and_is_never_left_empty()
    {
        Start();
        Assert.Equal(Red, Corner());
        App.Click("Shutter");
        // The scene changes behind the open preview, but the view must go on showing the red from
        // before.
        Rig.Show(Pattern(1, 1, (_, _) => Green), distance: 1);
        Assert.Equal(Red, Corner());

        App.Click("PhotoPreview/Close");
        Assert.Equal(Green, Corner());

        App.Click("Shutter");
        // A new size needs a new target texture, which has to be drawn once even behind the
        // preview. The height stays 380, so that Corner can still read row 370.
        Resize(700, 380);
        Assert.Equal(Green, Corner());

        Color32 Corner()
        {
            Host.StepAndDraw();
            return Stage.CameraTargetTexture!.ReadBack()[9, 370];
        }
    }

    [Fact]
    public void Leaving_the_stage_frees_photo_and_tiles_and_the_next_stage_begins_clean()
    {
        Start();
        Photo.UpdateFilterThumbnails();
        Photo.Capture();
        var first = Photo.CapturedRT!;
        App.Click("Shutter");
        // A second photo replaces the first, which must be freed then and not only when the stage
        // is left.
        Assert.False(first.IsAlive);

        Photo.Filters[1].Apply();
        App.Click("PhotoPreview/Mark");
        Photo.Logos[0].Select();
        // Held here because the view model's own references may be gone after leaving, while the
        // textures still have to be asked whether they live.
        RenderTexture[] held = [Photo.CapturedRT!, Photo.Filters[0].Thumbnail!];
        App.LeaveStage();
        Assert.DoesNotContain(held, texture => texture.IsAlive);

        Enter();
        App.Click("Shutter");
        // A filter, an open picker and a chosen logo were left behind on purpose; none of them may
        // reappear in the new stage.
        Assert.DoesNotContain(Photo.Filters, filter => filter.IsApplied);
        Assert.Equal((null, null), (App.TryFind("LogoPicker"), App.TryFind("Stamp")));
    }
}
