using KelvoCore.AssetStorage.ScriptableObjects;
using KelvoCore.EngineSerialization;

namespace KelvoCore.AssetStorage;

/// <summary>A place inside a bundle.</summary>
public sealed class BundleContentAddress(string bundle, string path)
{
    public readonly string bundle = Argument.NotBlank(bundle);
    public readonly string path = Argument.NotBlank(path);

    public static BundleContentAddress FromSerializable(KelvoCoreAssetCatalog.Address address) =>
        new(address.bundle, address.path);

    public static BundleContentAddress? FromSerializableNullable(KelvoCoreAssetCatalog.NullableAddress? address) =>
        address.HasValue() ? FromSerializable(address.GetValue()) : null;
}
