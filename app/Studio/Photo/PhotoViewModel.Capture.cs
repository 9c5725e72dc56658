using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.UI.Photo;
using Kelvo.Util;

namespace Kelvo.Main.Studio.Stage;

// The photo that was taken, and its ways into the pictures folder and onto the clipboard.
public sealed partial class PhotoViewModel
{
    private readonly List<RenderTexture?> photosBeingSaved = [];
    private RenderTexture? postedPhoto;

    /// <summary>The photo as the camera drew it. It never bears a logo.</summary>
    public RenderTexture? CapturedRT
    {
        get => field.OrNull();
        private set
        {
            field?.DestroyNow();
            Set(ref field, value);
            OnPropertyChanged(nameof(CapturedRTAspectRatio));
        }
    }

    public float CapturedRTAspectRatio => CapturedRT is { } photo ? (float)photo.Width / photo.Height : 0;

    public bool IsSaving => photosBeingSaved.Count > 0;

    /// <summary>Takes the photo. False when there is nothing to be seen: without a stage, or in a minimised window.</summary>
    public bool Capture()
    {
        if (studioModel.stage is not { } stageModel || WindowPixels is not { X: > 0, Y: > 0 })
            return false;

        // A blink that begins as the user presses the shutter would be seen only in the photo.
        var faces = Scene.All.SelectMany(scene => scene.Roots)
            .SelectMany(root => root.GetComponentsInTree<ExpressionSet>()).ToList();
        faces.ForEach(face => face.Apply(blinks: false));
        var photo = stageModel.Capture(CaptureSize, allowMSAA: true);
        faces.ForEach(face => face.Apply());
        FullScreenPass.MakeOpaque(photo);
        CapturedRT = photo;
        CustomAnalytics.CustomEvent("photo_taken");
        UpdateLogos();
        Stage.KelvoHubUpload.InitEventsAndAgeLimits();
        return true;
    }

    /// <summary>The photo with the selected logo, in a new readable texture that is the caller's.</summary>
    public Texture2D CreateCaptureTexture()
    {
        var photo = CapturedRT ?? throw new InvalidOperationException("No photo has been taken.");
        if (SelectedLogoSprite?.Texture is not { } logo)
            return TextureUtil.RenderTextureToTexture2D(photo);

        var stamped = new RenderTexture(photo.Width, photo.Height);
        try
        {
            FullScreenPass.Draw(photo, stamped);
            TextureUtil.InsertLogo(stamped, logo, FramePostProcessParameter?.Parameter ?? 0);
            return TextureUtil.RenderTextureToTexture2D(stamped);
        }
        finally
        {
            stamped.DestroyNow();
        }
    }

    /// <summary>Saves the photo, and tells the user how that went. After a failure it is still there for another try.</summary>
    /// <param name="onSaved">Runs once the file is written, unless the photo has been released or replaced by then.</param>
    public void DownloadTexture(Action? onSaved = null)
    {
        var photo = CapturedRT;
        var logoName = SelectedLogoSprite?.Name;
        var texts = Messages.Main.Studio.Stage.PhotoViewModel;
        photosBeingSaved.Add(photo);
        OnPropertyChanged(nameof(IsSaving));
        try
        {
            UseCaptureTexture(image => DownloadImage.Android(image, Succeed, Fail));
        }
        catch (Exception error)
        {
            Log.Exception(error);
            Fail();
        }

        void Succeed()
        {
            EndSave();
            Stage.Main.Toast.ShowAndForget(texts.TextureDownloadSucceeded);
            CustomAnalytics.CustomEvent("photo_saved");
            AnalyticsUtil.LogSavePhotoEvent(logoName);
            if (CapturedRT == photo)
                onSaved?.Invoke();
        }

        void Fail()
        {
            EndSave();
            Stage.Main.Toast.ShowWarningAndForget(texts.TextureDownloadFailed);
        }

        void EndSave()
        {
            photosBeingSaved.Remove(photo);
            OnPropertyChanged(nameof(IsSaving));
        }
    }

    /// <summary>
    /// For a logout and a closed window, which leave the user no time to decide about the photo. One that was posted is not lost.
    /// </summary>
    public void SaveIfOpen()
    {
        if (CapturedRT is { } photo && photo != postedPhoto && !photosBeingSaved.Contains(photo))
            DownloadTexture();
    }

    public void MarkAsPosted() => postedPhoto = CapturedRT;

    public void ShareTexture()
    {
        UseCaptureTexture(image => Util.Share.ShareImage(image, Stage.ShareText));
        CustomAnalytics.CustomEvent("social_share", ("share_type", "image"));
        AnalyticsUtil.LogSharePhotoEvent(SelectedLogoSprite?.Name);
    }

    public void ReleaseTexture() => CapturedRT = null;

    /// <summary>Lends the result of <see cref="CreateCaptureTexture"/> for the length of the call.</summary>
    internal void UseCaptureTexture(Action<Texture2D> use)
    {
        var image = CreateCaptureTexture();
        try
        {
            use(image);
        }
        finally
        {
            image.DestroyNow();
        }
    }
}
