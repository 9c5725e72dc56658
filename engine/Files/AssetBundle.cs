using System.IO.Hashing;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Files;

/// <summary>
/// A file made by <see cref="BundleWriter"/>, held in memory. Every load makes a fresh object that belongs to the caller
/// and outlives the bundle: a <see cref="TextAsset"/>, a <see cref="Texture2D"/>, a <see cref="SceneAsset"/>, a resource, or
/// a template, which is a <see cref="SceneObject"/> that stays out of play and is there to be cloned.
/// </summary>
public sealed class AssetBundle : EngineObject
{
    /// <summary>The limit in bytes, since a bundle is read into memory whole.</summary>
    public const int LargestFile = 1 << 30;

    /// <summary>A text of up to so many bytes is unpacked sooner than another thread could be woken for it.</summary>
    private const int SmallText = 1 << 16;

    private readonly List<EngineObject> loaded = [];
    private BundleArchive? archive;

    private AssetBundle(string name, BundleArchive archive)
    {
        Name = name;
        this.archive = archive;
    }

    public bool IsLoaded => archive is not null;

    private BundleArchive Archive => archive ?? throw new InvalidOperationException($"{this} has been unloaded.");

    /// <exception cref="InvalidDataException">The bytes are no bundle.</exception>
    public static AssetBundle FromBytes(string name, byte[] bytes) => new(name, new BundleArchive(bytes));

    /// <exception cref="InvalidDataException">The file is no bundle, is too large, or has another CRC-32.</exception>
    public static AssetBundle LoadFromFile(string path, uint crc)
    {
        if (new FileInfo(path).Length > LargestFile)
            throw new InvalidDataException($"\"{path}\" is larger than {LargestFile} bytes.");

        var bytes = File.ReadAllBytes(path);
        var actual = Crc32.HashToUInt32(bytes);
        return actual == crc
            ? FromBytes(Path.GetFileName(path), bytes)
            : throw new InvalidDataException($"The CRC of \"{path}\" is {actual}, not {crc}.");
    }

    /// <summary>
    /// Answers in a later frame; with null, and the reason in the log, when the file is missing, damaged or has another
    /// CRC-32. No handle to the file is kept.
    /// </summary>
    public static void LoadFromFileAsync(string path, uint crc, Action<AssetBundle?> onComplete) =>
        Background.Run(() => LoadFromFile(path, crc), onComplete, error =>
        {
            Log.Warning($"The bundle \"{path}\" cannot be loaded: {error.Message}");
            onComplete(null);
        });

    /// <summary>The text asset of exactly that name, or null.</summary>
    public TextAsset? LoadText(string name) => Archive.KindOf(name) == BundleEntryKind.Text ? (TextAsset?)Load(name) : null;

    /// <summary>Whatever has exactly that name, or null. A damaged entry gives null too, and an error in the log.</summary>
    public EngineObject? Load(string name) => Load<EngineObject>(name);

    /// <summary>Like <see cref="Load(string)"/>; what is of another type gives null.</summary>
    public T? Load<T>(string name) where T : class
    {
        var source = Archive;
        T? asset = null;
        if (source.KindOf(name) is not null)
            Callback.Report(() => Prepare(source, name)(), made => asset = made.Asset as T, error => ReportDamage(name, error));

        return asset;
    }

    /// <summary>Like <see cref="Load(string)"/>, but answers later, and does long work off the main thread.</summary>
    public void LoadAsync(string name, Action<EngineObject?> onComplete)
    {
        var isThere = Archive.KindOf(name) is not null;
        LoadWholeAsync(name, made => onComplete(made.Asset as EngineObject), error =>
        {
            if (isThere)
                ReportDamage(name, error);

            onComplete(null);
        });
    }

    /// <summary>Gives the bundle's memory back; nothing more can be loaded from it.</summary>
    /// <param name="destroyLoadedObjects">Whether its textures, templates and scenes go too, with all that they brought.</param>
    public void Unload(bool destroyLoadedObjects = false)
    {
        if (destroyLoadedObjects)
            loaded.ForEach(made => made.Destroy());

        loaded.Clear();
        archive = null;
    }

    protected override void Free() => Unload();

    internal void LoadWholeAsync(string name, Action<LoadedAsset> onSuccess, Action<Exception> onError)
    {
        var source = Archive;
        if (source.KindOf(name) == BundleEntryKind.Text && source.SizeOf(name) <= SmallText)
            MainThread.Post(() =>
            {
                // As in Background: nobody is left to hear it.
                if (!FrameLoop.IsEnding)
                    Callback.Report(() => Prepare(source, name)(), onSuccess, onError);
            });
        else
            Background.Run(() => Prepare(source, name), make => Callback.Report(make, onSuccess, onError), onError);
    }

    /// <summary>Does what any thread can do, and returns the rest, which is the main thread's.</summary>
    private Func<LoadedAsset> Prepare(BundleArchive source, string name)
    {
        var kind = source.KindOf(name) ?? throw new KeyNotFoundException($"{this} holds no \"{name}\".");
        var bytes = source.Read(name);
        if (kind == BundleEntryKind.Text)
            return () => new LoadedAsset(new TextAsset(bytes) { Name = name });

        if (kind == BundleEntryKind.Texture)
        {
            var picture = Picture.Decode(bytes);
            return () => Track(new Texture2D(picture, hasMipmaps: true) { Name = name, Wrap = TextureWrap.Clamp });
        }

        var tree = TreeFile.Parse(bytes);
        foreach (var resource in tree.Resources)
            resource?.Prepare();

        if (kind == BundleEntryKind.Scene)
            return () => Track(new SceneAsset(tree) { Name = name });

        if (kind == BundleEntryKind.Template && tree.Objects.Count(stored => stored.Parent is null) != 1)
            throw new InvalidDataException("A template has exactly one root.");

        return () => Track(TreeReader.Read(tree, Templates.Shelve));
    }

    private LoadedAsset Track(EngineObject asset) => Track(new LoadedAsset(asset, asset));

    /// <summary>Remembers what one load has made.</summary>
    private LoadedAsset Track(LoadedAsset load)
    {
        loaded.RemoveAll(earlier => !earlier.IsAlive);
        loaded.AddRange(load.Made);
        return load;
    }

    private void ReportDamage(string name, Exception error) =>
        Log.Error($"\"{name}\" in {this} cannot be loaded: {error.Message}");
}
