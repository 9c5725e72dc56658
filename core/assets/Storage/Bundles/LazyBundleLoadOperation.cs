using Kelvo.Engine;

namespace KelvoCore.AssetStorage;

/// <summary>One load of a lazy bundle, which gives each waiting request a file system of its own.</summary>
internal sealed class LazyBundleLoadOperation : IDisposable
{
    private readonly List<(Action<IReadOnlyFileSystem> OnSuccess, Action<Exception> OnError)> eventListeners = [];
    private IUnownedResourceCache<IReadOnlyFileSystem>? unownedResourceCache;
    private OperationStatus status = OperationStatus.Loading;
    private bool disposed;

    public enum OperationStatus
    {
        Loading,
        Success,
        Error,

        /// <summary>The bundle was loaded and has been released since.</summary>
        Invalid,
    }

    public OperationStatus Status => unownedResourceCache is { IsValid: false } ? OperationStatus.Invalid : status;

    /// <summary>A new file system of the loaded bundle.</summary>
    public IReadOnlyFileSystem CachedResult => Status switch
    {
        OperationStatus.Success => unownedResourceCache!.GetOwned(),
        OperationStatus.Invalid => throw new InvalidOperationException("Cache already invalidated"),
        _ => throw new InvalidOperationException($"Cannot get CachedResult from an operation with status: {Status}"),
    };

    public void AddEventListener(Action<IReadOnlyFileSystem> onSuccess, Action<Exception> onError)
    {
        if (status == OperationStatus.Loading)
            eventListeners.Add((onSuccess, onError));
        else
            onError(new InvalidOperationException($"Operation is already finished: {status}"));
    }

    public void Load(
        GenericBundleLoader genericBundleLoader, AsyncResourceRequestOption option, EditableBundleCatalog.LazyEntry lazyEntry) =>
        genericBundleLoader.OpenReadOnlyAsync(lazyEntry, option, PrimaryOnSuccessHandler, PrimaryOnErrorHandler);

    /// <summary>A bundle that arrives after this is released at once.</summary>
    public void Dispose() => disposed = true;

    private void PrimaryOnSuccessHandler(IReadOnlyFileSystem files, IUnownedResourceCache<IReadOnlyFileSystem> cache)
    {
        status = OperationStatus.Success;
        unownedResourceCache = cache;
        if (disposed || eventListeners.Count == 0)
        {
            files.Dispose();
            return;
        }

        // The load's own share goes to the last listener, so the bundle stays whatever those before do with theirs.
        foreach (var (onSuccess, _) in eventListeners[..^1])
            Callback.Run(() => onSuccess(cache.GetOwned()));

        Callback.Run(files, eventListeners[^1].OnSuccess);
        eventListeners.Clear();
    }

    private void PrimaryOnErrorHandler(Exception exception)
    {
        status = OperationStatus.Error;
        foreach (var (_, onError) in eventListeners)
            Callback.Run(exception, onError);

        eventListeners.Clear();
    }
}
