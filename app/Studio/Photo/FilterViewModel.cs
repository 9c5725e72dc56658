/*
 * Ties one profile to its tile. Applying goes through the stage's profile manager, the applied
 * state is computed from the manager's base profile, and the thumbnail is a capture made while the
 * profile is pushed for a moment.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.PostProcessing;

namespace Kelvo.Main.Studio.Stage.Filter;

/// <summary>One filter of the photo drawer, with a small picture of the scene as it would look.</summary>
public sealed class FilterViewModel(PhotoViewModel photo, IStageModel stageModel, PostProcessProfile profile)
    : ViewModel(photo.Resources)
{
    private const int ThumbnailSide = 128;

    public string Name => profile.Name;

    public RenderTexture? Thumbnail { get => field.OrNull(); private set => Set(ref field, value); }

    public bool IsApplied => stageModel.postProcessProfileManager?.baseProfile == profile;

    public void Apply()
    {
        stageModel.postProcessProfileManager?.ApplyProfile(profile);
        stageModel.RevertFocusCoord();
        photo.UpdateAppliedFilter();
    }

    /// <summary>
    /// IsApplied stores nothing, so bindings learn of a change only through this call.
    /// </summary>
    public void UpdateIsApplied() => OnPropertyChanged(nameof(IsApplied));

    public void UpdateThumbnail()
    {
        Thumbnail?.DestroyNow();
        var restore = stageModel.postProcessProfileManager?.PushProfile(profile);
        try
        {
            Thumbnail = stageModel.Capture(new Vector2Int(ThumbnailSide, ThumbnailSide), allowMSAA: false);
        }
        finally
        {
            // Runs even if the capture throws, so that the pushed profile does not stay on the
            // stage.
            restore?.Invoke();
        }
    }
}
