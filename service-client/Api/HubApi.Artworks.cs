/*
 * Reads and posts artworks, and lists tags and contests. The methods that name a path build a
 * request with Get or Post from Endpoint and start it with Send, which takes both callbacks. The
 * other overloads fill in a null maxId, or adapt a callback that wants no page links through
 * OmitApiLinksFormat, and then call a fuller overload. To post a photo, upload it with
 * PostArtworkMediaImage first, then list its medium id in the form for PostArtwork.
 */
using static KelvoSDK.Endpoint;

namespace KelvoSDK;

// These calls are about posted photos, their tags and photo events.
public static partial class HubApi
{
    /// <summary>
    /// The query key is maxId here and for contests, while the lists of models and characters use
    /// max_id. The key is part of the request, so the spellings are not interchangeable.
    /// </summary>
    public static void GetUsersArtworks(
        User user, int count, string? maxId, Action<List<Artwork>, ApiLinksFormat>? onSuccess,
        Action<ApiErrorFormat>? onError) =>
        Get($"/api/users/{user.id}/artworks", Page("maxId", maxId, count)).Send(onSuccess, onError);

    public static void GetUsersArtworks(
        User user, int count, Action<List<Artwork>, ApiLinksFormat>? onSuccess, Action<ApiErrorFormat>? onError) =>
        GetUsersArtworks(user, count, null, onSuccess, onError);

    public static void GetArtwork(string? artworkId, Action<ArtworkDetail>? onSuccess, Action<ApiErrorFormat>? onError) =>
        Get($"/api/artworks/{artworkId}").Send(onSuccess, onError);

    /// <summary>
    /// The with expression adds the progress callback to the request before Send starts it.
    /// </summary>
    public static void PostArtworkMediaImage(
        PostArtworkMediaImagesParams requestParams, Action<ArtworkMedium>? onSuccess, Action<float>? onProgress,
        Action<ApiErrorFormat>? onError) =>
        (Post($"/api/artwork_media/images", requestParams) with { OnUploadProgress = onProgress }).Send(onSuccess, onError);

    public static void PostArtwork(
        PostArtworksParams requestParams, Action<ArtworkDetail>? onSuccess, Action<ApiErrorFormat>? onError) =>
        Post($"/api/artworks", requestParams).Send(onSuccess, onError);

    /// <summary>
    /// Page takes the key as its first argument, so here the prefix fills the place that maxId has
    /// in other lists. A caller can narrow the tags by text but can't name where a page begins.
    /// </summary>
    public static void GetTags(
        int count, string? prefix, Action<List<SimpleTag>, ApiLinksFormat>? onSuccess, Action<ApiErrorFormat>? onError) =>
        Get($"/api/tags/complete", Page("prefix", prefix, count)).Send(onSuccess, onError);

    public static void GetTags(int count, string? prefix, Action<List<SimpleTag>>? onSuccess, Action<ApiErrorFormat>? onError) =>
        GetTags(count, prefix, OmitApiLinksFormat(onSuccess), onError);

    public static void GetContests(
        int count, string? maxId, Action<List<Contest>, ApiLinksFormat>? onSuccess, Action<ApiErrorFormat>? onError) =>
        Get($"/api/contests", Page("maxId", maxId, count)).Send(onSuccess, onError);

    public static void GetContests(int count, string? maxId, Action<List<Contest>>? onSuccess, Action<ApiErrorFormat>? onError) =>
        GetContests(count, maxId, OmitApiLinksFormat(onSuccess), onError);

    public static void GetContests(
        int count, Action<List<Contest>, ApiLinksFormat>? onSuccess, Action<ApiErrorFormat>? onError) =>
        GetContests(count, null, onSuccess, onError);

    public static void GetContests(int count, Action<List<Contest>>? onSuccess, Action<ApiErrorFormat>? onError) =>
        GetContests(count, null, OmitApiLinksFormat(onSuccess), onError);
}
