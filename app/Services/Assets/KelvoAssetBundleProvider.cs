using Kelvo.Engine.Files;

namespace Kelvo.ResourceProviders;

/// <summary>Fetches the bundles behind addresses with our own downloader, so that they share its cache and checks.</summary>
public sealed class KelvoAssetBundleProvider : ResourceProvider
{
    public override Type GetDefaultType(ResourceLocation location) => typeof(IAssetBundleResource);

    /// <exception cref="ArgumentException">The bundle's name cannot be that of a cache folder.</exception>
    public override void Provide(ProvideHandle provideHandle) => new KelvoAssetBundleResource(provideHandle).BeginOperation();

    public override void Release(ResourceLocation location, object? asset)
    {
        ArgumentNullException.ThrowIfNull(location);
        if (asset is null)
        {
            Log.Warning(
                $"Releasing null asset bundle from location {location}.  This is an indication that the bundle failed to load.");
        }

        (asset as KelvoAssetBundleResource)?.Unload();
    }
}
