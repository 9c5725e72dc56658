using System.Text.Json;

namespace Kelvo.Engine.Files;

/// <summary>How a bundle is fetched and checked.</summary>
/// <param name="Timeout">In milliseconds; 0 is none.</param>
/// <param name="RetryCount">How many attempts follow a first one that fails.</param>
public sealed record AssetBundleRequestOptions(string BundleName, string Hash, uint Crc, int Timeout = 0, int RetryCount = 0);

/// <summary>Says for each address which bundles hold it. The bundles lie beside the table's file.</summary>
public sealed record AddressTable(AssetBundleRequestOptions[] Bundles, AddressTable.Entry[] Entries)
{
    public const string FileName = "table.json";

    /// <summary>The table's folder in the built content, and on the server.</summary>
    public const string Folder = "addressed";

    public static string FileOf(string bundleName) => $"{bundleName}.bundle";

    /// <exception cref="InvalidDataException">The bytes are no table, or it names a bundle that it does not describe.</exception>
    public static AddressTable Parse(byte[] bytes)
    {
        AddressTable? table;
        try
        {
            table = JsonSerializer.Deserialize<AddressTable>(bytes, TreeFile.Options);
        }
        catch (JsonException error)
        {
            throw new InvalidDataException($"The address table cannot be read: {error.Message}", error);
        }

        if (table is null || table.Bundles.Any(bundle => bundle is null) || table.Entries.Any(entry => entry is null))
            throw new InvalidDataException("The address table has holes.");

        var missing = table.Entries.SelectMany(entry => entry.BundleNames())
            .Except(table.Bundles.Select(bundle => bundle.BundleName)).ToList();
        return missing.Count == 0
            ? table
            : throw new InvalidDataException($"The address table does not describe the bundle \"{missing[0]}\".");
    }

    public byte[] ToBytes() => JsonSerializer.SerializeToUtf8Bytes(this, TreeFile.Options);

    /// <param name="Name">The asset's name in its bundle; a scene goes by it once it is open.</param>
    /// <param name="Dependencies">Further bundles that are fetched with it, and kept for as long as it is.</param>
    public sealed record Entry(string Address, string Bundle, string Name, string[] Dependencies)
    {
        public string[] BundleNames() => [Bundle, .. Dependencies];
    }
}
