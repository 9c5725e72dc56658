/*
 * Switches the character's preview on and off, fits the camera to the space a screen leaves, and
 * sends animation triggers. The mode setter drives it: EnterMode calls ShowPreview, then
 * UpdateCameraWithMode and TriggerAnimationWithMode run for the mode already stored. Views report
 * their heights at any time, and these are kept by screen until needed.
 */
using Kelvo.Engine.Scenes;
using Kelvo.Main.View;

namespace Kelvo.Main;

// The character behind the pages: whether it shows, how much room the camera has for it, and what it plays.
public sealed partial class MainViewModel
{
    private const string WaitTrigger = "TriggerWait";
    private const string HomeIntroTrigger = "TriggerHomeIntro";

    /// <summary>
    /// A screen without an entry gets the full screenHeight.
    /// </summary>
    private readonly Dictionary<Mode, float> actionAreaHeights = [];
    private float screenHeight;

    public bool IsCurrentModelActive { get; set => Set(ref field, value); } = true;

    /// <summary>The element that shows the character, which puts itself here; null until the root view is bound.</summary>
    public CurrentModelTransform? CurrentModelTransform { get; set; }

    /// <summary>The object below which the character stands.</summary>
    public SceneObject? ModelOrigin { get => field.OrNull(); set => Set(ref field, value); }

    public void SetScreenHeight(float height)
    {
        screenHeight = height;
        Camera.SetScreenHeight(height);
        // Home takes the new height at once; other screens read it, if they have no height of
        // their own, at the next UpdateCameraWithMode.
        if (ModeIsHome)
            Camera.SetModelAreaHeight(height);

        Welcome.SetScreenHeight(height);
    }

    public void SetClothingEditorActionAreaSize(float height) => SetActionAreaSize(Mode.ClothingEdition, height);

    public void SetModelPresetsSelectorActionAreaSize(float height) => SetActionAreaSize(Mode.ModelPresetsSelection, height);

    public void SetModelConfiguratorActionAreaSize(float height) => SetActionAreaSize(Mode.ModelConfiguration, height);

    public void SetColorPickerActionAreaSize(float height) => SetActionAreaSize(Mode.ColorPicker, height);

    public void SetEyeColorSetCollectionActionAreaSize(float height) =>
        SetActionAreaSize(Mode.EyeColorSetCollectionConfiguration, height);

    /// <summary>
    /// Reads the current mode, so it must run after the mode has changed. Only Home also moves the
    /// camera back to the whole body, and only if there is a ModelEditor.
    /// </summary>
    public void UpdateCameraWithMode()
    {
        Camera.SetModelAreaHeight(actionAreaHeights.GetValueOrDefault(mode, screenHeight));
        if (ModeIsHome)
            MoveCameraToHomeModeInitialPosition(immediately: false);
    }

    public void MoveCameraToHomeModeInitialPosition(bool immediately) => ModelEditor?.MoveCameraToShowWholeBody(immediately);

    /// <summary>
    /// Screens other than these three send no trigger from here.
    /// </summary>
    public void TriggerAnimationWithMode()
    {
        if (ModeIsClothingEdition || ModeIsModelPresetsSelection)
            CurrentModelTransform?.AnimatorTrigger(WaitTrigger);
        else if (ModeIsHome)
            CurrentModelTransform?.AnimatorTrigger("TriggerHome");
    }

    public void TriggerHomeIntroAnimation() => CurrentModelTransform?.AnimatorTrigger(HomeIntroTrigger);

    public void TriggerHomeTapAnimation() => CurrentModelTransform?.AnimatorTrigger("TriggerHomeTap");

    public void SetRaiseHandAnimation(bool isRaised) => CurrentModelTransform?.AnimatorSetBool("RaiseHand", isRaised);

    /// <summary>
    /// A height reported for a hidden screen is only stored. If ClothingEdition reports 300 while
    /// Home is shown, the camera stays as it is and gets 300 when that screen is entered.
    /// </summary>
    private void SetActionAreaSize(Mode screen, float height)
    {
        actionAreaHeights[screen] = height;
        if (mode == screen)
            Camera.SetModelAreaHeight(height);
    }

    private void ShowPreview(bool isShown)
    {
        // Without a camera this assignment is skipped, but the light and the flag still change.
        model.previewCameraController.Camera?.Enabled = isShown;
        model.previewLight.Enabled = isShown;
        IsCurrentModelActive = isShown;
    }
}
