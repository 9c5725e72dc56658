/*
 * Sends the forms that create and change characters, models and artworks. A new model takes two
 * steps: PostCharacterModel or PostCharactersModel creates it, then PostCharacterModelVersion
 * uploads the file under the model's id. An artwork does too: PostArtworkMedia uploads the photo,
 * then PostArtwork lists its medium id. Each method pairs a path with a parameter object and
 * leaves the outcome to the callbacks given to Send.
 */
using static KelvoSDK.Endpoint;

namespace KelvoSDK.Extension.Upload;

/// <summary>Creates and changes the user's characters, models and artworks.</summary>
public static class HubUploadApi
{
    /// <summary>Creates a character with its first model, whose file follows as a version.</summary>
    public static void PostCharacterModel(
        PostCharacterModelParams requestParams, Action<CharacterModelDetail>? onSuccess, Action<ApiErrorFormat>? onError) =>
        Post($"/api/character_models", requestParams).Send(onSuccess, onError);

    /// <summary>Adds a model to a character.</summary>
    public static void PostCharactersModel(
        string? characterId, PostCharactersModelParams requestParams, Action<CharacterModelDetail>? onSuccess,
        Action<ApiErrorFormat>? onError) =>
        Post($"/api/characters/{characterId}/models", requestParams).Send(onSuccess, onError);

    /// <summary>Uploads a VRM file as the model's latest version.</summary>
    public static void PostCharacterModelVersion(
        string? characterModelId, PostCharacterModelVersionParams requestParams, int timeout,
        Action<CharacterModelDetail>? onSuccess, Action<float>? onProgress, Action<ApiErrorFormat>? onError)
    {
        // The request is built first and then copied with its timeout and progress callback, both
        // of which must be in place before Send starts it.
        var upload = Post($"/api/character_models/{characterModelId}/versions", requestParams);
        (upload with { Timeout = timeout, OnUploadProgress = onProgress }).Send(onSuccess, onError);
    }

    /// <summary>
    /// Keeps the caller's terms and fills in only the timeout.
    /// </summary>
    public static void PostCharacterModelVersion(
        string? characterModelId, PostCharacterModelVersionParams requestParams, Action<CharacterModelDetail>? onSuccess,
        Action<float>? onProgress, Action<ApiErrorFormat>? onError) =>
        PostCharacterModelVersion(
            characterModelId, requestParams, ServiceConnection.TransferTimeout, onSuccess, onProgress, onError);

    /// <summary>
    /// Wraps the bare bytes in a new parameter object, so the terms go out as "default" and both
    /// flags stay unset. A caller who wants other terms needs an overload that takes
    /// PostCharacterModelVersionParams.
    /// </summary>
    public static void PostCharacterModelVersion(
        string? characterModelId, byte[] modelFileBytes, int timeout, Action<CharacterModelDetail>? onSuccess,
        Action<float>? onProgress, Action<ApiErrorFormat>? onError) =>
        PostCharacterModelVersion(
            characterModelId, new PostCharacterModelVersionParams(modelFileBytes), timeout, onSuccess, onProgress, onError);

    /// <summary>
    /// Passes through two overloads: it adds the timeout, the next one adds the default terms, and
    /// the fullest makes the request.
    /// </summary>
    public static void PostCharacterModelVersion(
        string? characterModelId, byte[] modelFileBytes, Action<CharacterModelDetail>? onSuccess, Action<float>? onProgress,
        Action<ApiErrorFormat>? onError) =>
        PostCharacterModelVersion(
            characterModelId, modelFileBytes, ServiceConnection.TransferTimeout, onSuccess, onProgress, onError);

    /// <summary>
    /// One call can change the model and its character together: name and description belong to the
    /// model, character_name and character_description to the character. PutCharacter changes the
    /// character alone and takes the character's id.
    /// </summary>
    public static void PutCharacterModel(
        string? characterModelId, PutCharacterModelParams requestParams, Action<CharacterModelDetail>? onSuccess,
        Action<ApiErrorFormat>? onError) =>
        Put($"/api/character_models/{characterModelId}", requestParams).Send(onSuccess, onError);

    public static void PutCharacter(
        string? characterId, PutCharacterParams requestParams, Action<CharacterDetail>? onSuccess,
        Action<ApiErrorFormat>? onError) =>
        Put($"/api/characters/{characterId}", requestParams).Send(onSuccess, onError);

    /// <summary>
    /// Posts to the same path as HubApi.PostArtworkMediaImage, but takes the values directly and
    /// reports no progress.
    /// </summary>
    public static void PostArtworkMedia(
        byte[]? file, List<string>? character_model_ids, Action<ArtworkMedium>? onSuccess, Action<ApiErrorFormat>? onError) =>
        Post($"/api/artwork_media/images", new PostArtworkMediaParams(file, character_model_ids)).Send(onSuccess, onError);

    public static void PostArtwork(
        PostArtworkParams requestParams, Action<ArtworkDetail>? onSuccess, Action<ApiErrorFormat>? onError) =>
        Post($"/api/artworks", requestParams).Send(onSuccess, onError);
}
