using Kelvo.Engine.Files;
using KelvoCore.Common;

namespace KelvoCore.AssetStorage;

/// <summary>Opens further file systems over a loaded bundle without holding a share of it.</summary>
public sealed class UnownedAssetBundleFileSystemCache(ReferenceCounted<AssetBundle> assetBundleHandle)
    : IUnownedResourceCache<IReadOnlyFileSystem>
{
    private readonly ReferenceCounted<AssetBundle> assetBundle = Argument.NotNull(assetBundleHandle);

    public bool IsValid => assetBundle.IsValid;

    public IReadOnlyFileSystem GetOwned()
    {
        assetBundle.IncrementReferenceCount();
        return new AssetBundleFileSystem(assetBundle);
    }
}
