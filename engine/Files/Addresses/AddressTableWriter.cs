using System.IO.Hashing;

namespace Kelvo.Engine.Files;

/// <summary>Writes bundles, and the <see cref="AddressTable"/> that leads into them, into one folder.</summary>
public sealed class AddressTableWriter
{
    private const int TimeoutMilliseconds = 180_000, RetryCount = 2;

    private readonly SortedDictionary<string, BundleWriter> bundles = new(StringComparer.Ordinal);
    private readonly OrderedDictionary<string, AddressTable.Entry> entries = [];

    /// <summary>The bundle of that name, to be filled; it is made when it is first asked for.</summary>
    public BundleWriter Bundle(string name) => bundles.TryGetValue(name, out var known) ? known : bundles[name] = new();

    /// <summary>Gives an address to what <paramref name="bundle"/> holds as <paramref name="name"/>.</summary>
    public void Add(string address, string bundle, string name, params string[] dependencies)
    {
        if (!entries.TryAdd(address, new AddressTable.Entry(address, bundle, name, dependencies)))
            throw new ArgumentException($"The address \"{address}\" is taken.", nameof(address));
    }

    /// <summary>Also removes the bundles that are no more.</summary>
    /// <exception cref="InvalidDataException">An address leads nowhere; nothing has been written.</exception>
    public void WriteTo(string folder)
    {
        foreach (var entry in entries.Values)
        {
            if (!entry.BundleNames().All(bundles.ContainsKey) || !bundles[entry.Bundle].Holds(entry.Name))
                throw new InvalidDataException($"The address \"{entry.Address}\" names something that was never added.");
        }

        var described = new List<AssetBundleRequestOptions>();
        foreach (var (name, bundle) in bundles)
        {
            var bytes = bundle.ToBytes();
            SafeFile.Replace(Path.Combine(folder, AddressTable.FileOf(name)), bytes);
            described.Add(new(name, Hash128.Of(bytes).ToString(), Crc32.HashToUInt32(bytes), TimeoutMilliseconds, RetryCount));
        }

        var table = new AddressTable([.. described], [.. entries.Values]);
        SafeFile.Replace(Path.Combine(folder, AddressTable.FileName), table.ToBytes());
        foreach (var file in Directory.GetFiles(folder, AddressTable.FileOf("*")))
        {
            if (!bundles.ContainsKey(Path.GetFileNameWithoutExtension(file)))
                File.Delete(file);
        }
    }
}
