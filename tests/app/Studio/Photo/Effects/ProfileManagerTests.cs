/*
 * Tests how slider parameters and whole filters act on the manager of post-processing profiles.
 * Parameters are fetched from the manager by type and set between 0 and 1; the result is then
 * judged by pixels, by the passes drawn or by the settings in the profile. The filter tests switch
 * between profiles and check which slider changes return and which are dropped.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.PostProcessing;
using Kelvo.Studio.PostProcessing;

namespace Kelvo.Tests;

public sealed class ProfileManagerTests : EffectTest
{
    private PostProcessProfileManager Manager => Rig.Manager;

    [Theory]
    [InlineData(typeof(LightParameter), 0.5f)]
    [InlineData(typeof(ContrastParameter), 0.5f)]
    [InlineData(typeof(ColorTemperatureParameter), 0.5f)]
    [InlineData(typeof(HueParameter), 0.5f)]
    [InlineData(typeof(SaturationParameter), 0.5f)]
    [InlineData(typeof(VignetteParameter), 0)]
    [InlineData(typeof(DepthOfFieldParameter), 0)]
    [InlineData(typeof(BloomParameter), 0)]
    [InlineData(typeof(GrainParameter), 0)]
    [InlineData(typeof(ChromaticAberrationParameter), 0)]
    [InlineData(typeof(FrameParameter), 0)]
    public void A_parameter_shows_at_its_end_and_costs_nothing_at_rest(Type kind, float rest)
    {
        // The picture before any change is the yardstick for both halves of the test: the end of
        // the slider must differ from it visibly, and the return to rest must match it to the last
        // bit.
        Rig.Show(Tiles());
        Manager.Aspect = 1.77f;
        var plain = Rig.Draw();
        // The type arrives as a test argument, so the generic GetParameter has to be closed over
        // it by reflection.
        var parameter = (ICustomParameter)typeof(PostProcessProfileManager).GetMethod(nameof(Manager.GetParameter))!
            .MakeGenericMethod(kind).Invoke(Manager, null)!;
        Assert.Equal((rest, true), (parameter.Parameter, parameter.IsDefaultValue));

        // A value beyond the end must be held at 1, which is read back below.
        parameter.Parameter = 1.5f;
        var changed = Gallery.Keep(Rig.Draw(), $"photo/parameters/{kind.Name}");
        Assert.Equal(1, parameter.Parameter, 1e-6f);
        Assert.False(parameter.IsDefaultValue);
        Assert.InRange(Gallery.Difference(plain, changed, tolerance: 12), 0.05f, 1);

        // Rest has to remove the effect and not just weaken it: the pixels are equal with no
        // tolerance, and no pass is left running.
        parameter.Parameter = rest;
        Assert.Equal(0, Gallery.Difference(plain, Rig.Draw(), tolerance: 0));
        Assert.True(parameter.IsDefaultValue);
        Assert.Empty(Passes);
    }

    /// <summary>
    /// The aperture falls in a straight line, 22 - 20.6 × place, from 22 at the start to 1.4 at the
    /// end. So 0.05 gives 20.97, where the blur is still off, and 0.06 gives 20.764, where it is
    /// on.
    /// </summary>
    [Theory]
    [InlineData(0.05f, 20.97f, false)]
    [InlineData(0.06f, 20.764f, true)]
    public void The_blur_begins_just_above_the_start_of_its_slider(float place, float aperture, bool isOn)
    {
        var parameter = Manager.GetParameter<DepthOfFieldParameter>();
        parameter.Parameter = place;

        Assert.Equal(aperture, parameter.GetSettings().aperture, 1e-3f);
        Assert.Equal(isOn, parameter.GetSettings().enabled.Value);
    }

    [Fact]
    public void A_change_stays_with_a_filter_that_has_the_effect_and_goes_with_one_that_has_not()
    {
        var withColour = new PostProcessProfile(new ColorAdjustment());
        var without = new PostProcessProfile();
        var light = Manager.GetParameter<LightParameter>();
        Manager.ApplyProfile(withColour);
        light.Parameter = 0.75f;
        Manager.ApplyProfile(without);
        Assert.Equal(0.5f, light.Parameter);

        // This change is made while the filter without colour is applied. It must neither
        // overwrite the 0.75 kept with the other filter nor be there when this one is applied
        // again.
        light.Parameter = 1;
        Manager.ApplyProfile(withColour);
        Assert.Equal(0.75f, light.Parameter);
        Manager.ApplyProfile(without);
        Assert.Equal(0.5f, light.Parameter);
        // The slider needed a ColorAdjustment to work on, yet none may be left in the profile that
        // the caller handed over.
        Assert.Empty(without.Effects);
    }

    [Fact]
    public void A_pushed_filter_is_seen_until_the_former_comes_back_with_the_changes_made_to_it()
    {
        Rig.Show(Plain(0.5f));
        var applied = new PostProcessProfile();
        Manager.ApplyProfile(applied);
        Manager.GetParameter<LightParameter>().Parameter = 0.75f;

        // PushProfile returns the action that brings the former filter back. The slider's 0.75
        // must not show through meanwhile: the grey is 0.5 - 0.2 = 0.3.
        var restore = Manager.PushProfile(Darker());
        AssertGrey(0.3f, Rig.Draw()[9, 9]);
        restore();

        // The brightness shows that the slider's change came back, and the check for sameness that
        // the manager holds the caller's own profile again, not a copy.
        AssertGrey(0.75f, Rig.Draw()[9, 9]);
        Assert.Same(applied, Manager.baseProfile);
    }

    /// <summary>
    /// Two switches are told apart: Disable ends photo mode and leaves the default look (0.3),
    /// while Enabled = false takes that away too (0.5). In photo mode the slider's 0.75 stands
    /// alone, without the default look's darkening.
    /// </summary>
    [Fact]
    public void The_stage_has_its_own_look_outside_photo_mode_for_as_long_as_the_manager_is_enabled()
    {
        Rig.Show(Plain(0.5f));
        Manager.Enabled = false;
        Manager.DefaultProfile = Darker();
        Manager.Enabled = true;
        Manager.GetParameter<LightParameter>().Parameter = 0.75f;
        AssertGrey(0.75f, Rig.Draw()[9, 9]);

        Manager.Disable();
        AssertGrey(0.3f, Rig.Draw()[9, 9]);

        Manager.Enabled = false;
        AssertGrey(0.5f, Rig.Draw()[9, 9]);
    }

    [Fact]
    public void A_copy_of_the_rig_steers_its_own_volume()
    {
        // The first rig is put to rest before it is cloned, so that the copy alone is active
        // afterwards.
        Rig.Manager.Owner.IsActive = false;
        Host.Step();
        var copy = Rig.Manager.Owner.Clone();
        copy.IsActive = true;
        var manager = copy.GetComponent<PostProcessProfileManager>()!;

        Assert.Same(copy, manager.Volume.Owner.Parent);
        manager.UnapplyProfile();
        manager.GetParameter<HueParameter>().Parameter = 0.75f;
        // The slider runs half a turn each way from its middle, so 0.75 is (0.75 - 0.5) × 360 = 90
        // degrees. The first rig's profile must have gained no colour effect from it.
        Assert.Equal(90, manager.Volume.Profile.Get<ColorAdjustment>()!.hueShift.Value);
        Assert.Null(Manager.Volume.Profile.Get<ColorAdjustment>());
    }

    /// <summary>
    /// Takes 0.2 from the brightness, so that the plain 0.5 of the tests turns into 0.3, which no
    /// slider setting used beside it would give.
    /// </summary>
    private static PostProcessProfile Darker()
    {
        var darker = new ColorAdjustment { brightness = new(-0.2f) };
        darker.SetAllOverrides(true);
        return new PostProcessProfile(darker);
    }
}
