using System.Runtime.ExceptionServices;
using Kelvo.Engine;
using Kelvo.Engine.Files;
using KelvoCore.AssetStorage.ScriptableObjects;

namespace KelvoCore.AssetStorage;

/// <summary>Built content on the disk, as the local services hand it out: "catalog.json" and "bundles/NAME.bundle".</summary>
public static class ContentFolder
{
    public const string CatalogFile = "catalog.json";

    internal const string BundleFolder = "bundles";

    /// <summary>A prepared storage that reads the folder itself, with no server and no cache; for tools and tests.</summary>
    public static IBundleAssetStorage Open(string folder)
    {
        var loaders = new GenericBundleLoader();
        loaders.AddMethod(BundleCatalog.EagerMethod, new FolderBundleLoader(folder));
        loaders.AddMethod(BundleCatalog.LazyMethod, new FolderBundleLoader(folder));
        var storage = BundleAssetStorage.FromDocument(
            Json.Read<AssetCatalog>(File.ReadAllText(Path.Combine(folder, CatalogFile))), loaders);

        Exception? failure = null;
        storage.PrepareEagerBundlesAsync(new AsyncResourceRequestOption(null), _ => { }, () => { }, error => failure = error);
        if (failure is not null)
        {
            storage.Dispose();
            ExceptionDispatchInfo.Throw(failure);
        }

        return storage;
    }

    internal static string FileOf(string bundle) => $"{BundleFolder}/{bundle}.bundle";

    /// <summary>Answers within the call.</summary>
    private sealed class FolderBundleLoader(string folder) : AssetBundleLoader
    {
        public override bool IsAlreadyPrepared(EditableBundleCatalog.Address address) => true;

        protected override void LoadAssetBundleAsync(
            EditableBundleCatalog.Address address, AsyncResourceRequestOption option,
            Action<AssetBundle> onSuccess, Action<Exception> onError) =>
            Callback.Report(() => AssetBundle.LoadFromFile(PathOf(address.bundle), Decode(address).Crc), onSuccess, onError);

        private string PathOf(string bundle) =>
            Path.Combine(folder, FileOf(AssetBundleDownloader.ValidName(bundle, nameof(bundle))));
    }
}
