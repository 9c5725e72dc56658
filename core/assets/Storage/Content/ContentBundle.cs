using Google.Protobuf;
using Kelvo.Engine.Files;
using KelvoCore.AssetStorage.ScriptableObjects;

namespace KelvoCore.AssetStorage;

/// <summary>One bundle of a <see cref="ContentWriter"/>: what is added here is also entered in the catalogue.</summary>
public sealed class ContentBundle
{
    private readonly KelvoCoreAssetCatalog catalog;

    internal ContentBundle(string name, bool isEager, KelvoCoreAssetCatalog catalog)
    {
        Name = name;
        IsEager = isEager;
        this.catalog = catalog;
    }

    public string Name { get; }

    public bool IsEager { get; }

    internal BundleWriter Writer { get; } = new();

    public void AddAsset(string resourceName, string id, IMessage message) => AddAsset(resourceName, id, message.ToByteArray());

    /// <summary>Adds a file as it is, such as a texture's PNG.</summary>
    public void AddAsset(string resourceName, string id, byte[] bytes) =>
        catalog.assets.Add(new() { resourceName = resourceName, id = id, address = Store("assets/" + resourceName, bytes) });

    public void AddTransferable(string resourceName, string id, string type, IMessage message) =>
        catalog.transferables.Add(new()
        {
            resourceName = resourceName,
            id = id,
            transferableType = type,
            address = Store("transferables/" + resourceName, message.ToByteArray()),
        });

    /// <param name="thumbnail">What <see cref="AddThumbnail"/> of any bundle has returned.</param>
    public void AddTransferableGroup(
        string resourceName, string id, string type, IMessage message, BundleContentAddress? thumbnail = null) =>
        catalog.transferableGroups.Add(new()
        {
            resourceName = resourceName,
            id = id,
            transferableGroupType = type,
            address = Store("groups/" + resourceName, message.ToByteArray()),
            thumbnailAddress = thumbnail is null
                ? new()
                : new() { hasBody = true, body = new() { bundle = thumbnail.bundle, path = thumbnail.path } },
        });

    /// <summary>Adds a PNG or JPEG file that loads as a texture.</summary>
    public BundleContentAddress AddThumbnail(string path, byte[] imageFile)
    {
        Writer.AddTexture(path, imageFile);
        return new BundleContentAddress(Name, path);
    }

    private KelvoCoreAssetCatalog.Address Store(string path, byte[] bytes)
    {
        Writer.AddText(path + AssetBundleFileSystem.Suffix, bytes);
        return new() { bundle = Name, path = path };
    }
}
