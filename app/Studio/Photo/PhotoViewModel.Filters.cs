/*
 * Fills the photo drawer for the current stage and empties it again. UpdatePostProcessParameters
 * releases the old lists and wraps the stage's parameters and filters in view models;
 * UpdateFilterThumbnails draws the tiles through a frame task that walks Filters. The values
 * themselves stay with the stage's profile manager, so ClearFilter calls UpdateAppliedFilter to
 * bring the lists back in step with it. ReleaseFilters stops the task before it destroys the
 * thumbnails that the task draws.
 */
using System.Collections;
using System.Collections.Immutable;
using Kelvo.Engine.Scenes;
using Kelvo.Main.Studio.Stage.Filter;
using Kelvo.Main.Studio.Stage.PostProcessParameter;
using Kelvo.Studio.PostProcessing;

namespace Kelvo.Main.Studio.Stage;

// The drawer's two lists: the filters with their tiles, and the parameters with the one that is being edited.
public sealed partial class PhotoViewModel
{
    /// <summary>
    /// The value that RevertSelectedPostProcessParameterChange writes back. It is taken when a
    /// slider is opened: opened at 0.5 and dragged to 0.8, the parameter goes back to 0.5.
    /// </summary>
    private float parameterWhenSelected;
    private RunningTask? thumbnailTask;

    public ImmutableArray<FilterViewModel> Filters { get; private set => Set(ref field, value); } = [];

    public ImmutableArray<PostProcessParameterViewModel> PostProcessParameters { get; private set => Set(ref field, value); } =
        [];

    /// <summary>The width of the frame, which the logo keeps clear of.</summary>
    public PostProcessParameterViewModel? FramePostProcessParameter { get; private set => Set(ref field, value); }

    public PostProcessParameterViewModel? SelectedPostProcessParameter
    {
        get;
        set
        {
            // Choosing the open parameter again must not get past here, or the edited value would
            // be taken as the one to go back to.
            if (value == field)
                return;

            if (value is not null)
                parameterWhenSelected = value.Parameter;

            Set(ref field, value);
            Announce(
                nameof(IsConfiguringPostProcessParameter), nameof(IsNotConfiguringPostProcessParameter),
                nameof(DrawerCaptionContent));
        }
    }

    public bool IsConfiguringPostProcessParameter => SelectedPostProcessParameter is not null;

    public bool IsNotConfiguringPostProcessParameter => !IsConfiguringPostProcessParameter;

    public string DrawerCaptionContent => SelectedPostProcessParameter?.Label ?? "Custom Filter";

    /// <summary>Makes both lists for the stage that has just been entered.</summary>
    public void UpdatePostProcessParameters()
    {
        // Runs before the check for a stage, so that without one the drawer ends up empty rather
        // than with the last stage's items.
        ReleaseFilters();
        if (studioModel.stage is not { postProcessProfileManager: { } manager } stageModel)
            return;

        var labels = Messages.Main.Studio.Stage.PostProcessParameter.PostProcessParameterViewModel.Label;
        FramePostProcessParameter = Item<FrameParameter>(labels.Frame, Glyphs.Frame);
        // Depth of field is left out where it is not supported, which moves the later items: bloom
        // is at index 7 with it and 6 without. The frame's item is the same object as
        // FramePostProcessParameter, so both show one value.
        PostProcessParameters =
        [
            Item<LightParameter>(labels.Light, Glyphs.Sun, isBidirectional: true),
            Item<ContrastParameter>(labels.Contrast, Glyphs.Contrast, isBidirectional: true),
            Item<ColorTemperatureParameter>(labels.ColorTemperature, Glyphs.Temperature, isBidirectional: true),
            Item<HueParameter>(labels.Hue, Glyphs.Hue, isBidirectional: true),
            Item<SaturationParameter>(labels.Saturation, Glyphs.Saturation, isBidirectional: true),
            Item<VignetteParameter>(labels.Vignette, Glyphs.Vignette),
            .. DepthOfField.IsSupported() ? new[] { Item<DepthOfFieldParameter>(labels.DepthOfField, Glyphs.Shutter) } : [],
            Item<BloomParameter>(labels.Bloom, Glyphs.Glow),
            Item<GrainParameter>(labels.Grain, Glyphs.Grain),
            Item<ChromaticAberrationParameter>(labels.ChromaticAberration, Glyphs.ChromaticAberration),
            FramePostProcessParameter,
        ];
        Filters = [.. studioModel.filters.Select(profile => new FilterViewModel(this, stageModel, profile))];

        PostProcessParameterViewModel Item<T>(string label, string glyph, bool isBidirectional = false)
            where T : ICustomParameter => new(this, manager.GetParameter<T>(), label, glyph, isBidirectional);
    }

    public void ClearFilter()
    {
        ProfileManager?.UnapplyProfile();
        UpdateAppliedFilter();
    }

    public void UpdateAppliedFilter()
    {
        foreach (var filter in Filters)
            filter.UpdateIsApplied();

        // A profile can change the values without going through the Parameter setter, so each
        // slider has to be told.
        foreach (var parameter in PostProcessParameters)
            parameter.UpdateParameter();
    }

    /// <summary>Draws the tiles anew, one a frame: each costs as much as the whole scene, and all at once would freeze.</summary>
    public void UpdateFilterThumbnails()
    {
        // Without this, an earlier run would go on beside the new one and draw a second tile in
        // the same frame.
        thumbnailTask?.Stop();
        studioModel.stage?.RevertFocusCoord();
        thumbnailTask = FrameTasks.Start(DrawThumbnails());
    }

    /// <summary>
    /// Goes through the Parameter setter, which also announces the value; with nothing selected it
    /// does nothing.
    /// </summary>
    public void RevertSelectedPostProcessParameterChange() => SelectedPostProcessParameter?.Parameter = parameterWhenSelected;

    private IEnumerator DrawThumbnails()
    {
        foreach (var filter in Filters)
        {
            // The other modes hide the drawer, and a minimised window has no picture.
            while (Stage.Mode is not (Mode.PhotoNormal or Mode.PhotoFilterCustomization) || WindowAspect == 0)
                yield return null;

            DrawThumbnail(filter);
            yield return null;
        }
    }

    private void DrawThumbnail(FilterViewModel filter)
    {
        if (ProfileManager is not { } manager)
            return;

        // The tile is drawn with an aspect of 1, and the manager is the stage's own, so its aspect
        // is put back afterwards.
        var aspect = manager.Aspect;
        manager.Aspect = 1;
        Callback.Run(filter, static filter => filter.UpdateThumbnail());
        manager.Aspect = aspect;
    }

    private void ReleaseFilters()
    {
        thumbnailTask?.Stop();
        foreach (var filter in Filters)
            filter.Thumbnail?.DestroyNow();

        SelectedPostProcessParameter = null;
        FramePostProcessParameter = null;
        PostProcessParameters = [];
        Filters = [];
    }
}
