/*
 * Indexes the entries of a zip file by name and unpacks them on demand. The constructor checks
 * each entry's folder, claimed size and name first, so one bad entry rejects the whole bundle.
 * KindOf gives null for an unknown name, whereas SizeOf and Read throw.
 */
using System.IO.Compression;

namespace Kelvo.Engine.Files;

/// <summary>
/// The lower-case member names are the folders in the file, so renaming one makes existing bundles
/// unreadable.
/// </summary>
internal enum BundleEntryKind
{
    Text,
    Texture,
    Template,
    Scene,
    Asset,
}

/// <summary>The bytes of a bundle: a zip file whose entries are called "kind/name". Any thread may read it.</summary>
internal sealed class BundleArchive
{
    public const int LargestEntry = 1 << 29;

    /// <summary>Deflate cannot pack better, so a header that claims more is lying.</summary>
    private const int BestRatio = 1032;

    private static readonly Dictionary<string, BundleEntryKind> Kinds = Enum.GetValues<BundleEntryKind>().ToDictionary(FolderOf);

    private readonly Dictionary<string, (BundleEntryKind Kind, ZipArchiveEntry Entry)> entries = [];
    /// <summary>
    /// All entries read through one shared stream, whose position two readers would disturb.
    /// </summary>
    private readonly Lock reading = new();

    public BundleArchive(byte[] bytes)
    {
        foreach (var entry in new ZipArchive(new MemoryStream(bytes, writable: false)).Entries)
        {
            // Only the first slash splits: "text/a/b" is the text "a/b".
            if (entry.FullName.Split('/', 2) is not [var folder, var name] || !Kinds.TryGetValue(folder, out var kind))
                throw new InvalidDataException($"The entry \"{entry.FullName}\" is of no known kind.");

            // 100 packed bytes allow 103,200 unpacked ones; LargestEntry caps the rest.
            var room = Math.Min(LargestEntry, Math.Clamp(entry.CompressedLength, 0, bytes.Length) * BestRatio);
            if (entry.Length < 0 || entry.Length > room)
                throw new InvalidDataException($"The entry \"{name}\" claims {entry.Length} bytes.");

            // Lookups go by name alone, so "text/a" and "scene/a" collide.
            if (!entries.TryAdd(name, (kind, entry)))
                throw new InvalidDataException($"There are two entries called \"{name}\".");
        }
    }

    public static string FolderOf(BundleEntryKind kind) => kind.ToString().ToLowerInvariant();

    public BundleEntryKind? KindOf(string name) => entries.TryGetValue(name, out var found) ? found.Kind : null;

    public long SizeOf(string name) => entries[name].Entry.Length;

    public byte[] Read(string name)
    {
        var entry = entries[name].Entry;
        // The constructor's size limit makes the cast fit, and ReadExactly fills the whole array
        // or throws.
        var bytes = GC.AllocateUninitializedArray<byte>((int)entry.Length);
        lock (reading)
        {
            using var stream = entry.Open();
            stream.ReadExactly(bytes);
        }

        return bytes;
    }
}
