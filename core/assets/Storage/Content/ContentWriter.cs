using System.IO.Hashing;
using System.Text;
using Kelvo.Engine.Files;
using KelvoCore.AssetStorage.ScriptableObjects;

namespace KelvoCore.AssetStorage;

/// <summary>Makes a <see cref="ContentFolder"/> from messages and files; the same input gives the same bytes.</summary>
public sealed class ContentWriter
{
    private readonly KelvoCoreAssetCatalog entries = new();

    // Each bundle's name becomes a file's and a folder's, and many file systems ignore case.
    private readonly OrderedDictionary<string, ContentBundle> bundles = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>The bundle of that name, loaded up front: for everything that is read synchronously.</summary>
    public ContentBundle Eager(string name) => Bundle(name, isEager: true);

    /// <summary>The bundle of that name, loaded on first use: for presets and thumbnails.</summary>
    public ContentBundle Lazy(string name) => Bundle(name, isEager: false);

    /// <summary>Writes the files that have changed and removes the bundles that are no more.</summary>
    /// <param name="origin">Where the folder will be served. The local services put their own address in its place.</param>
    public void WriteTo(string folder, Uri? origin = null)
    {
        // Refuses blanks and repeats before a file is touched.
        _ = EditableAssetCatalog.FromSerializable(entries);

        var written = bundles.Values.AsParallel().AsOrdered()
            .Select(bundle => Write(bundle, folder, origin ?? new Uri("http://localhost/")))
            .ToLookup(entry => entry.method);
        var document = new AssetCatalog
        {
            kelvoCoreAssetCatalog = entries,
            bundleCatalog =
            {
                eagerEntries = [.. written[BundleCatalog.EagerMethod]],
                lazyEntries = [.. written[BundleCatalog.LazyMethod]],
            },
        };
        WriteIfChanged(Path.Combine(folder, ContentFolder.CatalogFile), Encoding.UTF8.GetBytes(Json.Write(document)));

        foreach (var file in Directory.CreateDirectory(Path.Combine(folder, ContentFolder.BundleFolder)).GetFiles("*.bundle"))
        {
            if (!bundles.ContainsKey(Path.GetFileNameWithoutExtension(file.Name)))
                file.Delete();
        }
    }

    private ContentBundle Bundle(string name, bool isEager)
    {
        if (!bundles.TryGetValue(name, out var bundle))
            bundles[name] = bundle = new ContentBundle(AssetBundleDownloader.ValidName(name, nameof(name)), isEager, entries);

        return bundle.Name == name && bundle.IsEager == isEager
            ? bundle
            : throw new ArgumentException(
                $"The bundle \"{name}\" clashes with \"{bundle.Name}\", in case or in kind.", nameof(name));
    }

    private static BundleCatalog.Entry Write(ContentBundle bundle, string folder, Uri origin)
    {
        var bytes = bundle.Writer.ToBytes();
        WriteIfChanged(Path.Combine(folder, ContentFolder.FileOf(bundle.Name)), bytes);
        var data = new AssetBundleUriData
        {
            uriString = new Uri(origin, ContentFolder.FileOf(Uri.EscapeDataString(bundle.Name))).AbsoluteUri,
            hashString = Hash128.Of(bytes).ToString(),
            crcString = $"{Crc32.HashToUInt32(bytes)}",
        };
        return new BundleCatalog.Entry
        {
            method = bundle.IsEager ? BundleCatalog.EagerMethod : BundleCatalog.LazyMethod,
            address = { bundle = bundle.Name, data = { hasBody = true, body = data.ToBase64String() } },
            size = (ulong)bytes.Length,
        };
    }

    private static void WriteIfChanged(string path, byte[] bytes)
    {
        if (!File.Exists(path) || !File.ReadAllBytes(path).SequenceEqual(bytes))
            SafeFile.Replace(path, bytes);
    }
}
