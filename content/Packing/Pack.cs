using System.Security.Cryptography;
using System.Text;
using Google.Protobuf;
using Kelvo.AssetStorage;
using Kelvo.Engine.Files;
using KelvoCore.AssetStorage;
using KelvoCore.Authoring;

namespace Kelvo.Content.Packing;

/// <summary>
/// One catalogue in the making. Every id is a digest of the entry's name and bytes, and so of all that the entry refers to:
/// when a picture changes, the ids change from there up to the sets that use it, and the names stay.
/// </summary>
/// <param name="edition">Goes into every id.</param>
public sealed class Pack(string edition)
{
    public const string ProductsFile = "products.json";

    private const int PackedMeshVersion = 3;

    private readonly OrderedDictionary<string, PackEntry> entries = [];

    public PresetCheck Check { get; } = new();
    public KelvoCoreControl Control { get; } = new();

    /// <summary>The groups that the editor offers, in its order.</summary>
    public List<Product> Products { get; } = [];

    /// <summary>Reads what has been added so far, within each call.</summary>
    public IAssetStorage Storage => field ??= new PackStorage(entries);

    public string AddFile(string resourceName, byte[] bytes) =>
        Add(new PackEntry(PackEntryKind.Asset, resourceName, IdOf(resourceName, bytes), "", bytes));

    /// <summary>Gives the message its header and adds it.</summary>
    public string AddAsset(string resourceName, IMessage message)
    {
        var id = IdOf(resourceName, message.ToByteArray());
        var header = new Pb.AssetHeader { SchemaVersion = PackedMeshVersion, Id = id, ResourceName = resourceName };
        message.Descriptor.FindFieldByName("asset_header").Accessor.SetValue(message, header);
        return Add(new PackEntry(PackEntryKind.Asset, resourceName, id, "", message.ToByteArray()));
    }

    public string Add(PresetBuilder preset)
    {
        var id = IdOf(preset.ResourceName, preset.ToProtobuf("").ToByteArray());
        var message = preset.ToProtobuf(id);
        Check.Add(id, message);
        return Add(new PackEntry(PackEntryKind.Transferable, preset.ResourceName, id, preset.TypeId, message.ToByteArray()));
    }

    public PackEntry Add(PresetGroupBuilder group)
    {
        var id = IdOf(group.ResourceName, group.ToProtobuf("").ToByteArray());
        var message = group.ToProtobuf(id);
        Check.Add(id, message);
        return entries[Add(new PackEntry(PackEntryKind.Group, group.ResourceName, id, group.TypeId, message.ToByteArray()))];
    }

    /// <param name="thumbnails">Picture files by the resource name of their group.</param>
    public void WriteTo(string folder, IReadOnlyDictionary<string, byte[]> thumbnails)
    {
        var writer = new ContentWriter();
        foreach (var entry in entries.Values)
            Write(writer, entry, thumbnails.GetValueOrDefault(entry.ResourceName));

        writer.WriteTo(folder);
        var groups = entries.Values.Where(entry => entry.Kind == PackEntryKind.Group);
        SafeFile.Replace(Path.Combine(folder, ProductsFile), Product.Serialize(Products, groups));
    }

    private static void Write(ContentWriter writer, PackEntry entry, byte[]? thumbnail)
    {
        var (kind, name, id, type, bytes) = entry;
        var owner = name.Contains("F00") ? "f00" : name.Contains("M00") ? "m00" : "common";
        if (kind == PackEntryKind.Asset)
        {
            writer.Eager(name == KelvoCoreControl.assetResourceName ? KelvoCoreControl.bundleName : $"kelvo-assets-{owner}")
                .AddAsset(name, id, bytes);
            return;
        }

        var presets = writer.Lazy($"kelvo-presets-{owner}");
        if (kind == PackEntryKind.Transferable)
        {
            presets.AddTransferable(name, id, type, Pb.Transferables.Transferable.Parser.ParseFrom(bytes));
            return;
        }

        var address = thumbnail is null ? null : writer.Lazy($"kelvo-thumbnails-{owner}").AddThumbnail(name, thumbnail);
        presets.AddTransferableGroup(name, id, type, Pb.Transferables.TransferableGroup.Parser.ParseFrom(bytes), address);
    }

    private string Add(PackEntry entry)
    {
        entries.Add(entry.Id, entry);
        return entry.Id;
    }

    private string IdOf(string resourceName, byte[] bytes) =>
        Convert.ToHexStringLower(HMACSHA256.HashData(Encoding.UTF8.GetBytes($"{edition}/{resourceName}"), bytes))[..40];
}
