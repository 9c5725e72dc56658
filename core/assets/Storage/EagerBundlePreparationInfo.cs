namespace KelvoCore.AssetStorage;

/// <summary>The eager bundles that are not in the cache yet.</summary>
public sealed class EagerBundlePreparationInfo(IEnumerable<EagerBundlePreparationInfo.Entry> downloadBundles)
{
    public readonly Entry[] downloadBundles = [.. downloadBundles];

    public int TotalDownloadCount => downloadBundles.Length;

    /// <summary>The bytes to fetch. The sizes come from a downloaded catalogue, so their sum wraps rather than throws.</summary>
    public ulong TotalDownloadSize => downloadBundles.Aggregate(0UL, (sum, entry) => unchecked(sum + entry.size));

    public readonly struct Entry(string bundle, ulong size)
    {
        public readonly string bundle = Argument.NotBlank(bundle);
        public readonly ulong size = size;
    }
}
