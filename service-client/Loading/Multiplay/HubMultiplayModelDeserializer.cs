using Kelvo.Engine;
using Kelvo.Engine.Scenes;

namespace KelvoSDK.Extension.Multiplay;

/// <summary>Brings another player's model into the scene by the licence that they shared. It needs no login.</summary>
public sealed class HubMultiplayModelDeserializer : ModelDeserializer
{
    public static HubMultiplayModelDeserializer Instance =>
        field = field.OrNull() ?? LastingObject.With(Guid.NewGuid().ToString(), new HubMultiplayModelDeserializer());

    public void LoadCharacterAsync(
        string? downloadLicenseId, Action<SceneObject>? onLoadComplete, Action<float>? onDownloadProgress,
        Action<Exception>? onError) =>
        LoadCharacterAsync(downloadLicenseId, new HubModelDeserializerOption(), onLoadComplete, onDownloadProgress, onError);

    public void LoadCharacterAsync(
        string? downloadLicenseId, HubModelDeserializerOption option, Action<SceneObject>? onLoadComplete,
        Action<float>? onDownloadProgress, Action<Exception>? onError) =>
        MultiplayModelLoaderFactory.Create(
            downloadLicenseId, this, option,
            StartWith(option, onLoadComplete, onDownloadProgress, onError), AsException(onError));
}
