using Kelvo.Engine.Drawing;
using Kelvo.Studio.PostProcessing;
using Pass = Kelvo.Studio.PostProcessing.DepthOfFieldRenderer.Pass;

namespace Kelvo.Tests;

/// <summary>Bars at one metre on the left half of the view, and at ten metres on the right.</summary>
public sealed class DepthOfFieldTests : EffectTest
{
    public DepthOfFieldTests()
    {
        Rig.Show(Bars(), distance: 1, right: 0.5f);
        Rig.Show(Bars(), distance: 10, left: 0.5f);
        Rig.Focus.FocusPoint = new Vector3(0, 0, 1);
    }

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

        Assert.Equal(0, Gallery.Difference(plain.Crop(0, 0, 160, 180), picture.Crop(0, 0, 160, 180), tolerance: 1));
        Assert.False(IsSharp(picture, 0.75f));
    }

    [Fact]
    public void A_tap_is_measured_once_and_holds_for_the_photo_until_the_focus_is_reverted()
    {
        Rig.Manager.GetParameter<DepthOfFieldParameter>().Parameter = 1;
        Rig.Focus.FocusScreenSpace(new Vector2(0.7f, 0.3f));
        var view = Gallery.Keep(Rig.Draw(), "photo/depth-of-field/tapped");
        Assert.Equal((1, false, true), (Fetches, IsSharp(view, 0.25f), IsSharp(view, 0.75f)));

        var photo = Rig.Capture(360, 360);
        Assert.Equal((0, false, true), (Fetches, IsSharp(photo, 0.2f), IsSharp(photo, 0.8f)));

        Rig.Focus.RevertFocusCoord();
        view = Rig.Draw();
        Assert.Equal((0, true, false), (Fetches, IsSharp(view, 0.25f), IsSharp(view, 0.75f)));
    }

    [Fact]
    public void A_tap_while_the_effect_is_off_leaves_the_focus_at_ten_metres()
    {
        Rig.Focus.FocusScreenSpace(new Vector2(0.2f, 0.5f));
        Rig.Draw();
        Rig.Manager.GetParameter<DepthOfFieldParameter>().Parameter = 1;

        Assert.True(IsSharp(Rig.Draw(), 0.75f));
        Assert.Equal(0, Fetches);
    }

    [Theory]
    [InlineData(1080, KernelSize.Medium, 50, 0.009301f, 0.009259f)]
    [InlineData(300, KernelSize.VeryLarge, 100, 0.133929f, 0.05f)]
    public void The_lens_follows_the_height_of_the_target(int height, KernelSize kernel, float focal, float factor, float most)
    {
        Rig.Apply(new DepthOfField { kernelSize = new(kernel) });
        Rig.Focus.SetFocalLength(focal);
        Rig.Capture(8, height);

        Assert.Equal(factor, Sheet.GetFloat("_LensCoeffFactor"), 1e-6f);
        Assert.Equal(most, Sheet.GetFloat("_MaxCoC"), 1e-6f);
    }

    [Theory]
    [InlineData("Adreno (TM) 330", false)]
    [InlineData("Adreno (TM) 530", true)]
    public void One_family_of_devices_is_left_out(string device, bool isSupported) =>
        Assert.Equal(isSupported, DepthOfField.IsSupportedOn(device));

    /// <summary>Whether the bars are still black and white at that share of the width.</summary>
    private static bool IsSharp(Picture picture, float across)
    {
        var row = picture.Crop((int)(across * picture.Width) - 10, picture.Height / 2, 20, 1).Pixels;
        return row.Max(pixel => pixel.G) - row.Min(pixel => pixel.G) > 240;
    }
}
