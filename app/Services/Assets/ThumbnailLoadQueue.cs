using Kelvo.Engine.Drawing;
using KelvoCore.AssetStorage;

namespace Kelvo.Main;

/// <summary>Loads thumbnails in the order asked for, a few at a time, so that a long list opens few bundles at once.</summary>
public sealed class ThumbnailLoadQueue
{
    private const int maxConcurrency = 5;
    private const int TimeoutMilliseconds = 3000;

    private readonly IBundleAssetStorage assetStorage;
    private readonly Queue<Request> requests = new();
    private int freeSlots = maxConcurrency;

    public ThumbnailLoadQueue(IBundleAssetStorage assetStorage)
    {
        ArgumentNullException.ThrowIfNull(assetStorage);
        this.assetStorage = assetStorage;
    }

    /// <summary>Exactly one of the callbacks runs; what it throws is logged.</summary>
    public void Load(
        BundleContentAddress bundleContentAddress, Action<Texture2D> onSuccess, Action<Exception> onError, Action onCancel)
    {
        ArgumentNullException.ThrowIfNull(bundleContentAddress);
        ArgumentNullException.ThrowIfNull(onSuccess);
        ArgumentNullException.ThrowIfNull(onError);
        ArgumentNullException.ThrowIfNull(onCancel);
        requests.Enqueue(new Request(bundleContentAddress, onSuccess, onError, onCancel));
        if (freeSlots == 0)
            return;

        freeSlots--;
        ProcessQueue();
    }

    /// <summary>Cancels the loads of that address that have not started. They learn of it when their turn comes.</summary>
    public void Cancel(BundleContentAddress address)
    {
        foreach (var request in requests)
            request.IsCancelled |= request.Address.bundle == address.bundle && request.Address.path == address.path;
    }

    /// <summary>Uses a slot that has been taken for the next load, or gives it back.</summary>
    private void ProcessQueue()
    {
        while (requests.TryDequeue(out var request))
        {
            if (request.IsCancelled)
                Callback.Run(request.OnCancel);
            else if (TryStart(request))
                return;
        }

        freeSlots++;
    }

    private bool TryStart(Request request)
    {
        try
        {
            assetStorage.GetObjectAsync<Texture2D>(
                request.Address, new AsyncResourceRequestOption(TimeoutMilliseconds),
                texture => Finish(texture, request.OnSuccess), error => Finish(error, request.OnError));
            return true;
        }
        catch (Exception error)
        {
            Callback.Run(error, request.OnError);
            return false;
        }
    }

    private void Finish<T>(T result, Action<T> report)
    {
        Callback.Run(result, report);
        ProcessQueue();
    }

    private sealed record Request(
        BundleContentAddress Address, Action<Texture2D> OnSuccess, Action<Exception> OnError, Action OnCancel)
    {
        public bool IsCancelled { get; set; }
    }
}
