using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Files;

/// <summary>
/// Loads assets and scenes by their addresses in an <see cref="AddressTable"/>. No load throws or calls back inside the
/// call that starts it. What has been released stays whole until <see cref="UnusedAssets.Unload"/> finds it unused; its
/// bundles go back to the provider after that.
/// </summary>
public static class AddressLoader
{
    private static Source? source;

    static AddressLoader() => FrameLoop.Ended.AddListener(static () => source = null);

    /// <param name="folder">The web address of the table's folder, ending in a slash; it is asked for at every request.</param>
    public static void Use(Func<Uri> folder, ResourceProvider provider)
    {
        var bundles = new AddressedBundles(folder, provider);
        source = new Source(bundles, new(address => Load(bundles, address)));
    }

    /// <summary>All valid handles of one address have the same asset.</summary>
    public static LoadHandle<T> LoadAsset<T>(string address) where T : class => Start<T>((from, handle) =>
    {
        var shared = from.Assets.Acquire(address);
        shared.OnCompleted(loaded =>
        {
            if (loaded.Result is T asset)
            {
                handle.Succeed(asset, shared.Release);
                return;
            }

            shared.Release();
            handle.Fail(loaded.Exception ?? NotA<T>(address));
        });
    });

    /// <summary>Fetches all bundles that an address needs, and keeps them at hand. The result is the address.</summary>
    public static LoadHandle<string> DownloadDependencies(string address) => Start<string>((from, handle) =>
        from.Bundles.Fetch(address, fetched => handle.Succeed(address, fetched.Release), handle.Fail));

    /// <summary>
    /// Opens a scene beside the others; its objects are awake when the handle completes. Releasing the handle unloads it.
    /// </summary>
    public static LoadHandle<Scene> LoadScene(string address) => Start<Scene>((from, handle) =>
    {
        var own = Load(from.Bundles, address);
        own.OnCompleted(loaded => Callback.Report(
            () => (loaded.Result as SceneAsset ?? throw loaded.Exception ?? NotA<Scene>(address)).Open(),
            scene => handle.Succeed(scene, () =>
            {
                scene.Unload();
                own.Release();
            }),
            error =>
            {
                own.Release();
                handle.Fail(error);
            }));
    });

    /// <summary>Unloads the scene in a later frame, once its load has ended, and releases the handle.</summary>
    public static void UnloadScene(LoadHandle<Scene> handle, Action? onComplete = null) => handle.OnCompleted(_ =>
    {
        handle.Release();
        onComplete?.Invoke();
    });

    private static LoadHandle<T> Start<T>(Action<Source, LoadHandle<T>> begin) where T : class
    {
        var handle = new LoadHandle<T>();
        if (source is null)
            MainThread.Post(() => handle.Fail(new InvalidOperationException("Nobody has said where the address table is.")));
        else
            begin(source, handle);

        return handle;
    }

    private static LoadHandle<object> Load(AddressedBundles bundles, string address)
    {
        var handle = new LoadHandle<object>();
        bundles.Fetch(address, fetched => fetched.Bundle.LoadWholeAsync(
            fetched.Name,
            loaded => handle.Succeed(loaded.Asset, () => UnusedAssets.Release(loaded.Members(), fetched.Release)),
            error =>
            {
                fetched.Release();
                handle.Fail(new InvalidDataException($"\"{address}\" cannot be loaded: {error.Message}", error));
            }), handle.Fail);
        return handle;
    }

    private static InvalidCastException NotA<T>(string address) => new($"The asset at \"{address}\" is no {typeof(T).Name}.");

    private sealed record Source(AddressedBundles Bundles, SharedLoads<string, object> Assets);
}
