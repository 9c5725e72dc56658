/*
 * Gives one receiver read access to a bundle that others may be using too. The constructor takes
 * over a share of the reference count, reads go to the shared bundle, and Dispose returns the
 * share. Asynchronous reads check the state only when they start, so the receiver must wait for
 * their answer before it disposes. A finalizer returns the share of an instance that was
 * forgotten.
 */
using Kelvo.Engine;
using Kelvo.Engine.Files;
using KelvoCore.Common;

namespace KelvoCore.AssetStorage;

/// <summary>
/// Reads from a shared bundle. It takes over one share that its creator holds, and gives it back when disposed.
/// </summary>
public sealed class AssetBundleFileSystem : IReadOnlyFileSystem
{
    /// <summary>What follows the catalogue's path in the name of a text asset.</summary>
    internal const string Suffix = ".bytes";

    /// <summary>
    /// The context of the creating thread, kept for the finalizer, which the runtime calls on a
    /// thread of its own.
    /// </summary>
    private readonly SynchronizationContext? synchronizationContext;
    private readonly ReferenceCounted<AssetBundle> assetBundle;
    private bool disposed;

    public AssetBundleFileSystem(ReferenceCounted<AssetBundle> assetBundleHandle)
    {
        assetBundle = Argument.NotNull(assetBundleHandle);
        synchronizationContext = SynchronizationContext.Current;
    }

    /// <summary>
    /// Posts the release to the creator's context, so that the count is not lowered on the
    /// finalizer thread. Dispose suppresses this, so the share is not returned twice.
    /// </summary>
    ~AssetBundleFileSystem() => synchronizationContext?.Post(_ =>
    {
        Log.Exception(new InvalidOperationException("AssetBundleFileSystem is not disposed"));
        Callback.Run(assetBundle.DecrementReferenceCount);
    }, null);

    public byte[] GetBytes(string path)
    {
        if (disposed)
            throw new InvalidOperationException("disposed");

        // A path "ui/icon" is looked up as "ui/icon.bytes"; the error names the path without the
        // suffix.
        return assetBundle.Body.LoadText(path + Suffix)?.Bytes
            ?? throw new FileNotFoundException("failed to load asset at path: " + path);
    }

    public void GetBytesAsync(string path, Action<byte[]> onComplete, Action<Exception> onError) =>
        LoadAsync<TextAsset>(path, Suffix, text => onComplete(text.Bytes), onError);

    public void GetObjectAsync<T>(string path, Action<T> onComplete, Action<Exception> onError) where T : EngineObject =>
        LoadAsync(path, "", onComplete, onError);

    public void Dispose()
    {
        if (disposed)
        {
            Log.Exception(new InvalidOperationException("AssetBundleFileSystem.Dispose() is called twice"));
            return;
        }

        Callback.Run(assetBundle.DecrementReferenceCount);
        disposed = true;
        GC.SuppressFinalize(this);
    }

    /// <summary>
    /// A disposed file system or an empty path is reported to onError within the call, not thrown.
    /// The type is checked by Expect once the object has arrived.
    /// </summary>
    private void LoadAsync<T>(string path, string suffix, Action<T> onComplete, Action<Exception> onError) where T : EngineObject
    {
        if (disposed)
            onError(new InvalidOperationException("disposed"));
        else if (string.IsNullOrEmpty(path))
            onError(new ArgumentException(nameof(path)));
        else
            assetBundle.Body.LoadAsync(
                path + suffix, loaded => Callback.Report(() => Expect<T>(loaded, path), onComplete, onError));
    }

    private static T Expect<T>(EngineObject? loaded, string path) where T : EngineObject
    {
        if (loaded is T wanted)
            return wanted;

        if (loaded is null)
            throw new FileNotFoundException("Failed to load " + path);

        // The receiver will not get this object, so nobody else would destroy it.
        loaded.Destroy();
        throw new InvalidCastException(
            $"Asset type mismatch. expected: {typeof(T).FullName}, actual: {loaded.GetType().FullName}");
    }
}
