/*
 * Takes one upload from the request to its outcome. UploadRequest checks the form, sets
 * IsUploading and has the captured picture passed to Upload, which encodes and posts it; the
 * answer ends in UploadSucceeded or UploadFailed, and both clear IsUploading. The handlers are
 * wrapped in a guard of the current visit to the stage, so that Release can reset the form while
 * an upload still runs.
 */
using System.Globalization;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Util;
using KelvoSDK;

namespace Kelvo.Main.Studio.Stage;

/// <summary>The form that posts the previewed photo to the sharing service, one upload at a time.</summary>
public sealed partial class KelvoHubUploadViewModel(StageViewModel stage) : ViewModel(stage.Resources)
{
    /// <summary>The service refuses a longer one, and by then it has the picture.</summary>
    private const int LongestCaption = 20_000;

    private readonly StageViewModel stage = stage;
    private Uri? uploadedImageUrl;

    public bool IsUploading { get; private set => Set(ref field, value); }

    public bool HasFailedUpload { get; private set => Set(ref field, value); }

    public void UploadRequest()
    {
        if (IsUploading)
            return;

        // Checked before IsUploading is set, so a refusal leaves the form ready for another try.
        // Exactly 20,000 characters pass, and 20,001 do not.
        if (Caption.Length > LongestCaption)
        {
            var reason = Messages.Main.View.Studio.Stage.UploadKelvoHubTransform.CaptionTooLong;
            stage.Main.Toast.ShowWarningAndForget(string.Format(CultureInfo.CurrentCulture, reason, $"{LongestCaption:N0}"));
            return;
        }

        IsUploading = true;
        // An exception that escaped here would leave IsUploading true and block the requests after
        // it.
        try
        {
            stage.Photo.UseCaptureTexture(Upload);
        }
        catch (Exception error)
        {
            UploadFailed(error);
        }
    }

    public void UploadSucceeded(ArtworkDetail detail)
    {
        // A null detail, a null artwork and a null or empty id all count as failure, because the
        // address below is made from the artwork.
        if (detail?.artwork is not { id.Length: > 0 } artwork)
        {
            UploadFailed(new InvalidDataException("The service has answered the upload without an artwork."));
            return;
        }

        IsUploading = false;
        stage.Photo.MarkAsPosted();
        // A failed upload keeps its caption for another try, so it is emptied here and not in
        // UploadRequest.
        Caption = "";
        uploadedImageUrl = HubRouteUri.Artwork(artwork);
        Log.Information($"Kelvo Hub Image URL:{uploadedImageUrl}");
        TellOfSuccess();
        stage.Mode = Mode.PhotoPreview;
    }

    public void UploadFailed(Exception error)
    {
        Log.Error($"{error}");
        IsUploading = false;
        if (HubRefusalException.IsFullAccount(error))
            stage.Main.Toast.ShowWarningAndForget(Messages.Main.View.Studio.Stage.UploadKelvoHubTransform.AccountFull);
        else
            HasFailedUpload = true;
    }

    public void CloseFailureDialog() => HasFailedUpload = false;

    public void OpenKelvoHubForCheckUploaded()
    {
        if (uploadedImageUrl is not null)
            WebBrowser.OpenWithLoginSession(uploadedImageUrl.AbsoluteUri);
    }

    /// <summary>Empties the form as the stage is left. An upload that runs goes on, but its answer is no longer heard.</summary>
    public void Release()
    {
        IsUploading = false;
        HasFailedUpload = false;
        Caption = "";
        CloseEvent();
        CloseAgeLimit();
        Event = NoEvent;
    }

    /// <summary>The dialog of a lost or closed room is the only way on from there, so it is not replaced.</summary>
    private void TellOfSuccess()
    {
        if (stage.Overlay is not (Overlay.Reconnect or Overlay.CriticalError))
        {
            stage.Overlay = Overlay.UploadKelvoHubComplete;
            return;
        }

        var newsAndQuestion = Messages.Main.View.Studio.Stage.UploadKelvoHubTransform.UploadDoneMessage;
        // Splits at either line-break character and keeps the first line: of "Done\nOpen it?" the
        // toast shows "Done".
        stage.Main.Toast.ShowAndForget(newsAndQuestion.Split('\r', '\n')[0]);
    }

    private void Upload(Texture2D image)
    {
        // The form is read before the background work starts, so later edits or a Release do not
        // change what is posted.
        var modelIds = stage.PresentingModelIDList;
        var caption = Caption;
        var slug = Event.Slug;
        var ageLimit = AgeLimit.Id;
        var onSucceeded = OnThisStage<ArtworkDetail>(UploadSucceeded);
        var onFailed = OnThisStage<Exception>(UploadFailed);
        Background.Run(
            image.ReadBack().EncodePng,
            png => KelvoHubUploadArtworkUtil.PostImage(modelIds, png, caption, slug, ageLimit, onSucceeded, onFailed), onFailed);
    }

    /// <summary>
    /// With no visit there is nothing to guard by, and the handler is used as it is.
    /// </summary>
    private Action<T> OnThisStage<T>(Action<T> onAnswer) => stage.Visit?.Guard(onAnswer) ?? onAnswer;
}
