/*
 * Turns an address into loaded bundles. Fetch waits for the table, acquires a shared load for each
 * bundle the entry names, and answers once they have all ended. For a bundle without a usable
 * load, SharedLoads calls Provide, which asks the resource provider. The table is loaded at the
 * first Fetch and kept; only a failed load is tried again, by a later Fetch. A successful caller
 * must call Release, and a bundle goes back to the provider when its last holder has let go.
 */
using Kelvo.Engine.Hosting;

namespace Kelvo.Engine.Files;

/// <summary>The address table of one source, and those of its bundles that are in use.</summary>
internal sealed class AddressedBundles
{
    private static readonly TimeSpan TableTimeout = TimeSpan.FromSeconds(30);

    private readonly Func<Uri> folder;
    private readonly ResourceProvider provider;
    /// <summary>
    /// The key is a record, so equal options share one load.
    /// </summary>
    private readonly SharedLoads<AssetBundleRequestOptions, AssetBundle> bundles;
    private LoadHandle<AddressTable>? table;

    public AddressedBundles(Func<Uri> folder, ResourceProvider provider)
    {
        this.folder = folder;
        this.provider = provider;
        bundles = new(Provide);
    }

    private LoadHandle<AddressTable> LoadTable()
    {
        // A load still in progress counts too, so early callers wait for the same request.
        if (table is { Status: not LoadStatus.Failed })
            return table;

        var load = table = new LoadHandle<AddressTable>();
        Callback.Report(Request, () => { }, load.Fail);
        return load;

        void Request() => new WebGet(new Uri(folder(), AddressTable.FileName)) { Timeout = TableTimeout }.Send(Read);

        void Read(WebResult answer) =>
            Callback.Report(() => AddressTable.Parse(answer.ThrowIfFailed().Body), read => load.Succeed(read), load.Fail);
    }

    /// <summary>Fetches all bundles of an address. A failure keeps none of them.</summary>
    public void Fetch(string address, Action<Fetched> onSuccess, Action<Exception> onError) => LoadTable().OnCompleted(read =>
    {
        // A failed table has a null result and ends here as well, with its own exception.
        if (read.Result?.Entries.FirstOrDefault(entry => entry.Address == address) is not { } found)
        {
            onError(read.Exception ?? new KeyNotFoundException($"There is no asset at the address \"{address}\"."));
            return;
        }

        // The entry's own bundle comes first. First finds a match because Parse rejects tables
        // with undescribed bundles.
        var loads = Array.ConvertAll(
            found.BundleNames(), name => bundles.Acquire(read.Result.Bundles.First(bundle => bundle.BundleName == name)));
        // With two dependencies this starts at 3, and only the third arrival passes the check.
        // Failures count as arrivals.
        var pending = loads.Length;
        foreach (var load in loads)
            load.OnCompleted(_ => Arrive());

        void Arrive()
        {
            if (--pending > 0)
                return;

            if (Array.Find(loads, load => load.Exception is not null) is not { } failed)
            {
                onSuccess(new Fetched(loads[0].Result!, found.Name, Release));
                return;
            }

            // Gives back the bundles that did arrive. Unlike Result, Exception can still be read
            // after the release.
            Release();
            onError(failed.Exception!);
        }

        void Release() => Array.ForEach(loads, load => load.Release());
    });

    private LoadHandle<AssetBundle> Provide(AssetBundleRequestOptions options)
    {
        var load = new LoadHandle<AssetBundle>();
        // Escaping keeps the name one path segment: "a/b" becomes "a%2Fb.bundle".
        Callback.Report(() => new Uri(folder(), Uri.EscapeDataString(AddressTable.FileOf(options.BundleName))), file =>
        {
            var location = new ResourceLocation(file.AbsoluteUri, options);
            // The provider may complete inside Provide; posting makes End run later, on the main
            // thread.
            var request = new ProvideHandle(location, (resource, error) => MainThread.Post(() => End(location, resource, error)));
            Callback.Report(() => provider.Provide(request), () => { }, request.Fail);
        }, load.Fail);
        return load;

        void End(ResourceLocation location, object? resource, Exception? error)
        {
            if ((resource as IAssetBundleResource)?.GetAssetBundle() is { } bundle)
            {
                load.Succeed(bundle, () => provider.Release(location, resource));
                return;
            }

            // The provider gets its release after a failure too, and load.Fail must follow even if
            // that throws.
            Callback.Run(() => provider.Release(location, resource));
            load.Fail(error ?? new InvalidOperationException($"No bundle was provided for {location}."));
        }
    }

    /// <summary>The bundle that holds an address's asset, the asset's name there, and how to let go of all that came.</summary>
    public sealed record Fetched(AssetBundle Bundle, string Name, Action Release);
}
