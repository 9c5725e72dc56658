using Kelvo.Engine.Drawing;
using Kelvo.Studio.PostProcessing;
using Kelvo.Studio.UI.Drawer.View;

namespace Kelvo.Main.Studio.Stage;

/// <summary>The photo mode of whichever stage is entered. It outlives them all, and keeps nothing of one that was left.</summary>
public sealed partial class PhotoViewModel(StudioModel studioModel, StageViewModel stage) : ViewModel(stage.Resources)
{
    private Camera? pausedCamera;

    public StageViewModel Stage { get; } = stage;

    /// <summary>What scrolls in the drawer.</summary>
    public UIRect? DrawerContent { get => field.OrNull(); set => Set(ref field, value); }

    public LayoutMode DrawerMode => IsTall ? LayoutMode.Bottom : LayoutMode.Right;

    public Quaternion DrawerCaptionLocalRotation =>
        IsTall ? Quaternion.Identity : Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI / 2);

    public bool DrawerSliderIsVertical => !IsTall;

    public float FilterOpenButtonAnchorX => IsTall ? 0 : 1;

    private bool IsTall => Stage.Main.SafeAreaIsTall;

    private PostProcessProfileManager? ProfileManager => studioModel.stage?.postProcessProfileManager;

    public void UpdateMode()
    {
        if (Stage.Mode is >= Mode.PhotoNormal and <= Mode.PhotoUploadKelvoHub)
            ProfileManager?.Enable();
        else
            ProfileManager?.Disable();

        if (Stage.Mode is Mode.PhotoPreview or Mode.PhotoUploadKelvoHub)
        {
            PauseView();
        }
        else
        {
            ResumeView();
            Stage.UpdateCameraTargetTexture();
        }

        if (Stage.Mode != Mode.PhotoFilterCustomization)
            SelectedPostProcessParameter = null;
    }

    public void UpdateSafeArea()
    {
        Announce(
            nameof(DrawerCaptionLocalRotation), nameof(DrawerMode),
            nameof(DrawerSliderIsVertical), nameof(FilterOpenButtonAnchorX));
    }

    /// <summary>Lets go of all that belongs to the stage which is being left.</summary>
    public void Release()
    {
        pausedCamera = null;
        SaveIfOpen();
        ReleaseTexture();
        ReleaseFilters();
        SetSelectingLogo(false);
    }

    /// <summary>The last picture is enough behind the preview, and drawing the scene would slow it and the form down.</summary>
    private void PauseView()
    {
        if (studioModel.stage?.camera is not { Enabled: true } camera)
            return;

        pausedCamera = camera;
        camera.Enabled = false;
    }

    private void ResumeView()
    {
        pausedCamera.OrNull()?.Enabled = true;
        pausedCamera = null;
    }
}
