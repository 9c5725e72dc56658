using System.IO.Compression;
using System.Text;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Files;

/// <summary>
/// Makes the bytes of an <see cref="AssetBundle"/>: the same entries give the same bytes, in whatever order they come.
/// </summary>
public sealed class BundleWriter
{
    private static readonly DateTimeOffset Timeless = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    private readonly SortedDictionary<string, (BundleEntryKind Kind, byte[] Bytes)> entries = new(StringComparer.Ordinal);

    public BundleWriter AddText(string name, byte[] bytes) => Add(name, BundleEntryKind.Text, bytes);

    public BundleWriter AddText(string name, string text) => AddText(name, Encoding.UTF8.GetBytes(text));

    /// <summary>Adds a PNG or JPEG file that loads as a texture.</summary>
    public BundleWriter AddTexture(string name, byte[] imageFile) => Add(name, BundleEntryKind.Texture, imageFile);

    /// <summary>
    /// Adds an object tree as it stands now: its components' settings, and the meshes, materials and textures in them.
    /// </summary>
    /// <exception cref="NotSupportedException">
    /// A setting points outside the tree, or holds something that no file keeps.
    /// </exception>
    public BundleWriter AddTemplate(string name, SceneObject root) =>
        Add(name, BundleEntryKind.Template, TreeWriter.Write([root]).ToBytes());

    /// <summary>Like <see cref="AddTemplate"/>, for several trees that may refer to one another.</summary>
    public BundleWriter AddScene(string name, IEnumerable<SceneObject> roots) =>
        Add(name, BundleEntryKind.Scene, TreeWriter.Write(roots).ToBytes());

    /// <summary>Adds a sprite, clip, controller, <see cref="DataAsset"/> or another resource, with all that it uses.</summary>
    /// <param name="templates">The object trees that it refers to; they come back as templates.</param>
    public BundleWriter AddAsset(string name, object asset, params SceneObject[] templates) =>
        Add(name, BundleEntryKind.Asset, TreeWriter.Write(templates, asset).ToBytes());

    public bool Holds(string name) => entries.ContainsKey(name);

    public byte[] ToBytes()
    {
        using var file = new MemoryStream();
        using (var zip = new ZipArchive(file, ZipArchiveMode.Create, leaveOpen: true))
        {
            foreach (var (name, (kind, bytes)) in entries)
            {
                var isPacked = bytes is [0x89, (byte)'P', (byte)'N', (byte)'G', ..] or [0xFF, 0xD8, 0xFF, ..];
                var level = isPacked ? CompressionLevel.NoCompression : CompressionLevel.Optimal;
                var entry = zip.CreateEntry($"{BundleArchive.FolderOf(kind)}/{name}", level);
                entry.LastWriteTime = Timeless;
                using var stream = entry.Open();
                stream.Write(bytes);
            }
        }

        return file.Length <= AssetBundle.LargestFile
            ? file.ToArray()
            : throw new InvalidOperationException($"A bundle of {file.Length} bytes is too large to be loaded.");
    }

    private BundleWriter Add(string name, BundleEntryKind kind, byte[] bytes)
    {
        ArgumentException.ThrowIfNullOrWhiteSpace(name);
        if (bytes.Length > BundleArchive.LargestEntry)
            throw new ArgumentException($"\"{name}\" is too large for a bundle.", nameof(bytes));

        return entries.TryAdd(name, (kind, bytes))
            ? this
            : throw new ArgumentException($"The bundle already holds \"{name}\".", nameof(name));
    }
}
