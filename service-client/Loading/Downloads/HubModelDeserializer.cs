/*
 * Turns a model id or a model record into a scene object, with every overload ending in the last
 * one. The id overloads first fetch the model through HubApi. ModelLoaderFactory then picks a
 * loader for the cache or for a download, and StartWith hands it the callbacks and starts it.
 */
using Kelvo.Engine;
using Kelvo.Engine.Scenes;

namespace KelvoSDK;

/// <summary>Brings a model of the service into the scene, as the user, through the download cache.</summary>
public sealed class HubModelDeserializer : ModelDeserializer
{
    public static HubModelDeserializer Instance =>
        field = field.OrNull() ?? LastingObject.With(Guid.NewGuid().ToString(), new HubModelDeserializer());

    public void LoadCharacterAsync(
        string? characterModelId, Action<SceneObject>? onLoadComplete, Action<float>? onDownloadProgress,
        Action<Exception>? onError) =>
        LoadCharacterAsync(
            characterModelId, new HubModelDeserializerOption().MaxCacheCount, onLoadComplete, onDownloadProgress, onError);

    public void LoadCharacterAsync(
        string? characterModelId, uint maxCacheCount, Action<SceneObject>? onLoadComplete, Action<float>? onDownloadProgress,
        Action<Exception>? onError)
    {
        // Only the cache limit comes from the caller; the timeout and the model limits keep the
        // option's defaults.
        var option = new HubModelDeserializerOption { MaxCacheCount = maxCacheCount };
        // A failure here reaches the caller as a plain Exception with the message alone, while one
        // from the factory arrives as an ApiRequestFailException.
        HubApi.GetCharacterModel(
            characterModelId,
            detail => LoadCharacterAsync(detail.character_model, option, onLoadComplete, onDownloadProgress, onError),
            error => onError?.Invoke(new Exception(error.message)));
    }

    public void LoadCharacterAsync(
        CharacterModel characterModel, Action<SceneObject>? onLoadComplete, Action<float>? onDownloadProgress,
        Action<Exception>? onError) =>
        LoadCharacterAsync(characterModel, new HubModelDeserializerOption(), onLoadComplete, onDownloadProgress, onError);

    /// <summary>
    /// Before a download the factory makes room for the new model: with a limit of 10 and 10
    /// entries cached, it keeps 9 and evicts 1.
    /// </summary>
    public void LoadCharacterAsync(
        CharacterModel characterModel, HubModelDeserializerOption option, Action<SceneObject>? onLoadComplete,
        Action<float>? onDownloadProgress, Action<Exception>? onError) =>
        ModelLoaderFactory.Create(
            characterModel, this, option, StartWith(option, onLoadComplete, onDownloadProgress, onError), AsException(onError));
}
