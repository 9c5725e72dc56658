/*
 * Checks the toolkit's resources by using them: materials are drawn and sampled, and animator
 * controllers run on small trees of elements. Animate shows an animator beside the nodes it moves
 * and returns its body, and Message builds on it to supply the box and text for the toast and
 * banner controllers. Time is counted in frames, sixty to the second, and places on the screen are
 * in pixels, two to the unit.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;

namespace Kelvo.Tests;

public sealed class ResourcesTests : PageTest
{
    private readonly Resources resources = new();

    [Fact]
    public void Every_resource_is_there_and_is_the_same_object_each_time() =>
        Assert.All(typeof(Resources).GetProperties(), property =>
        {
            Assert.NotNull(property.GetValue(resources));
            // Reads the property twice, so a getter that makes a new object at each call fails.
            Assert.Same(property.GetValue(resources), property.GetValue(resources));
        });

    [Fact]
    public void The_colour_picker_and_the_backdrop_are_drawn_by_their_materials()
    {
        var square = new RenderMaterial(resources.ColorPickerSaturationValueMaterial);
        // Two thirds of the way round the colour circle is blue.
        square.SetFloat("_Hue", 2f / 3);
        var hues = resources.ColorPickerHueMaterial;
        // Shown first, so that the two pickers lie on top of the backdrop.
        Show(new Element { X = Fill(), Y = Fill(), Children = { new Image { Material = resources.SplashScreenMaterial } } });
        Show(new Element { X = Fixed(120, 0, 10, 0), Y = Fixed(120, 0, 100, 0), Children = { new Image { Material = square } } });
        Show(new Element { X = Fixed(20, 0, 150, 0), Y = Fixed(120, 0, 100, 0), Children = { new Image { Material = hues } } });

        // The square covers pixels 20 to 260 by 200 to 440, saturation growing to the right and
        // value upwards, so its middle has half of both: (64, 64, 128). On the strip hue grows
        // upwards from red: 80 / 240 is a third, green, and 200 / 240 is five sixths, magenta.
        var picture = Gallery.Keep(Host.Draw(), "resources/materials");

        (int X, int Y, Color32 Color)[] expected =
        [
            (20, 439, new(255, 255, 255)), (259, 439, new(0, 0, 255)), (140, 320, new(64, 64, 128)), (259, 200, new(0, 0, 0)),
            (320, 200, new(255, 0, 0)), (320, 280, new(0, 255, 0)), (320, 400, new(255, 0, 255)),
        ];
        Assert.All(expected, pixel =>
            Assert.True(Gallery.AreAlike(pixel.Color, picture[pixel.X, pixel.Y], 5), $"{picture[pixel.X, pixel.Y]}"));
        Assert.True(picture[190, 600] is { R: < 90, G: < 50, B: > 70 and < 120 });
    }

    [Fact]
    public void The_overlay_animator_brings_in_the_drawer_or_the_share_sheet()
    {
        var drawer = new Element { Name = "Drawer", X = Fixed(114, anchor: 0), Y = Fill() };
        var share = new Element { Name = "Share", X = Fill(), Y = Fill() };
        var animator = Animate(resources.OverlayAnimatorController, drawer, share);
        // At rest the drawer is its own width of 114 units off to the left, and the sheet its
        // height of 340 units below the screen.
        Assert.Equal((-228, -680), Places());

        (string, (float, float))[] cases = [("Drawer", (0, -680)), ("Share", (-228, 0)), ("None", (-228, -680))];
        foreach (var (state, places) in cases)
        {
            animator.CrossFade(state, 0.2f);
            // The fade takes 0.2 × 60 = 12 frames, so it is still under way after 6 and over after
            // 14.
            Host.Step(6);
            Assert.NotEqual(places, Places());
            Host.Step(8);
            Assert.Equal(places, Places());
        }

        (float, float) Places() => (drawer.Body!.WorldArea.X, share.Body!.WorldArea.Y);
    }

    [Theory]
    [InlineData(false, 2.5f)]
    [InlineData(true, 4)]
    public void A_toast_leaves_by_itself_and_another_starts_the_time_anew(bool isLong, float seconds)
    {
        var (animator, box) = Message(resources.ToastAnimatorController);
        animator.SetBool("IsLong", isLong);
        // The first round ends after 130 frames with the toast still up, and the second starts it
        // again. If the time ran on instead, a short toast would be gone long before the 160
        // frames of the second round are over.
        foreach (var shownFor in (float[])[2, seconds])
        {
            animator.Play("Idle");
            animator.SetTrigger("Activate");
            Host.Step((int)(shownFor * 60) + 10);
            Assert.Equal((true, 1), (box.IsActiveAndEnabled, box.Color.A));
        }

        // A short toast is thus still there after 160 frames and gone after 180, a long one after
        // 250 and 270.
        Host.Step(20);
        Assert.Equal((false, true), (box.IsActiveAndEnabled, animator.IsAsleep));
    }

    [Fact]
    public void A_toast_fades_in_as_it_rises_into_its_place()
    {
        var (animator, box) = Message(resources.ToastAnimatorController);
        animator.SetTrigger("Activate");
        Host.Step(2);
        var (lowest, alpha) = (box.Rect.WorldArea.Y, box.Color.A);
        Host.Step(15);

        Assert.InRange(alpha, 0.1f, 0.7f);
        Assert.InRange((box.Rect.WorldArea.Y - lowest) / Canvas.ScaleFactor, 2, 6);
        // The middle of a screen of 380 by 680 pixels.
        Assert.Equal(new Vector2(190, 340), box.Rect.WorldArea.Center);
    }

    [Fact]
    public void The_upload_banner_stays_until_it_is_told_to_go()
    {
        var (animator, box) = Message(resources.VRMUploadingMessageAnimatorController);
        foreach (var isActive in (bool[])[true, false])
        {
            animator.SetBool("IsActive", isActive);
            // Ten seconds, well beyond the time after which a toast leaves by itself.
            Host.Step(600);
            Assert.Equal(isActive, box.IsActiveAndEnabled);
        }
    }

    [Fact]
    public void The_tutorial_ring_spreads_and_fades_over_and_over()
    {
        var ring = new Image { Sprite = resources.Circle };
        Animate(resources.StudioActionButtonTutorialAnimatorController, ring);
        Host.Step(84);
        Assert.Equal((0, 1.3f), (ring.Body!.Color.A, ring.Body.Transform.LocalScale.X));
        // The round ended invisible at scale 1.3; 14 frames later the next has begun, small and
        // nearly opaque.
        Host.Step(14);
        Assert.True(ring.Body.Color.A > 0.9f && ring.Body.Transform.LocalScale.X < 1);
    }

    private (Animator, Graphic) Message(AnimatorController controller)
    {
        var box = new Image();
        var text = new Element { Name = "Text", Children = { new Text() } };
        var animator = Animate(controller, new Element { Name = "Foreground", Children = { box, text } });
        // The message must start hidden, so that a test which sees it knows its own trigger or
        // flag brought it in.
        Assert.False(box.Body!.IsActiveAndEnabled);
        return (animator, box.Body);
    }

    private Animator Animate(AnimatorController controller, params MarkupNode[] nodes)
    {
        var animator = new AnimatorNode { Controller = controller };
        // Show also runs a frame, after which the animator's body is there to be returned and the
        // controller has had its first update.
        Show(new Element { X = Fixed(190, 0, 0, 0), Y = Fixed(340, 0, 0, 0), Children = { animator, nodes } });
        return animator.Body!;
    }
}
