using Kelvo.Desktop;
using KelvoSDK;
using KelvoSDK.Extension.Upload;
using static Kelvo.Util.KelvoHubApiUtil;

namespace Kelvo.Util;

/// <summary>Posts a photo to the sharing service: first the image, then the artwork that shows it.</summary>
public static class KelvoHubUploadArtworkUtil
{
    private const string UploadFailed = "画像のアップロードに失敗しました";

    /// <param name="characterId">The service's ids of the models in the photo.</param>
    public static void PostImage(
        IEnumerable<string>? characterId, byte[] imageData, string? caption, string? contestSlug, EnumAgeLimit ageLimit,
        Action<ArtworkDetail> onPostImageSucceeded, Action<Exception> onPostImageFailed) =>
        Issue(UploadFailed, onPostImageFailed, () => HubUploadApi.PostArtworkMedia(
            imageData, characterId?.ToList(),
            medium => PostArtwork(medium.id!, caption, contestSlug, ageLimit, onPostImageSucceeded, onPostImageFailed),
            Wrapping("PostArtworkMedia", onPostImageFailed)));

    /// <param name="id">That of the uploaded image.</param>
    public static void PostArtwork(
        string id, string? caption, string? contestSlug, EnumAgeLimit ageLimit,
        Action<ArtworkDetail> onPostImageSucceeded, Action<Exception> onPostImageFailed) =>
        Issue(UploadFailed, onPostImageFailed, () => HubUploadApi.PostArtwork(
            new PostArtworkParams(caption, DesktopSettings.Current.CaptureApplicationId, contestSlug, ageLimit, [id]),
            onPostImageSucceeded, Wrapping("PostArtwork", onPostImageFailed)));
}
