/*
 * Supplies subclasses with the delegates that a loader factory takes: one sets up and starts the
 * chosen loader, the other wraps an API error in an exception for the caller.
 */
using System.Collections;
using Kelvo.Engine.Scenes;

namespace KelvoSDK;

/// <summary>Starts the loaders that a factory chooses, and runs their tasks.</summary>
public abstract class ModelDeserializer : Component, ICoroutineHandlable
{
    public void RunFrameTask(IEnumerator steps) => StartTask(steps);

    private protected static Action<IModelLoader> StartWith(
        HubModelDeserializerOption option, Action<SceneObject>? onLoadComplete, Action<float>? onDownloadProgress,
        Action<Exception>? onError) => loader =>
    {
        // Load comes last because ModelDownloadLoader passes on the OnProgress that is set at that
        // moment.
        loader.Limits = option.ModelLimits;
        loader.OnVrmModelLoaded = onLoadComplete;
        loader.OnProgress = onDownloadProgress;
        loader.OnError = onError;
        loader.Load();
    };

    private protected static Action<ApiErrorFormat> AsException(Action<Exception>? onError) =>
        error => onError?.Invoke(new ApiRequestFailException(error));
}
