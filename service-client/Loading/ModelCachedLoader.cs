/*
 * Runs as a frame task that has the worker read the cached bytes, waits for them, and then passes
 * them to the base class for import.
 */
using System.Collections;
using Kelvo.Engine;

namespace KelvoSDK;

/// <summary>Reads a model from a cache on the worker, and imports it.</summary>
public sealed class ModelCachedLoader(
    DownloadLicense license, ICoroutineHandlable coroutineHandler, ITaskQueue taskQueue, IModelLoadable cache) : ModelLoaderBase
{
    public override void Load() => coroutineHandler.RunFrameTask(ReadAndImport());

    private IEnumerator ReadAndImport()
    {
        byte[] bytes = [];
        Exception? failure = null;
        taskQueue.Enqueue(() => Callback.Report(() => cache.Load(license), read => bytes = read, error => failure = error));
        // At least one frame passes, and the results are looked at only once the queue reports no
        // event left.
        do
            yield return null;
        while (taskQueue.ExistQueueEvent);

        Callback.Run(() => OnProgress?.Invoke(1));
        if (failure is null)
            LoadVRMFromBinary(bytes, Deliver, DropAndFail);
        else
            Fail(failure);
    }

    private void DropAndFail(Exception error)
    {
        // Other errors leave the entry in place, since they do not show that its file is damaged.
        if (error is InvalidDataException)
            Callback.Run(license, cache.Drop);

        Fail(error);
    }
}
