/*
 * Gives storage tests real services over a scratch folder with a small sample of bundles in it.
 * The constructor starts the services and writes the sample; a test then builds a storage with
 * NewStorage, runs Prepare and reads assets through AnswerOf. Answers arrive while the test host
 * is stepped, so AnswerOf does the stepping and turns callbacks into a plain result.
 */
using System.Collections.Concurrent;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;
using Kelvo.LocalServices;
using KelvoCore.AssetStorage;
using KelvoCore.AssetStorage.ScriptableObjects;

namespace KelvoCore.Tests.Storage;

/// <summary>
/// A little content behind the real services: the eager bundles "one", "two" and "three", and the lazy "presets".
/// </summary>
public abstract class ServedContent : IDisposable
{
    protected static readonly AsyncResourceRequestOption Patient = new(null);

    private readonly ScratchFolders folders = new();
    /// <summary>
    /// A concurrent queue, so a request can be noted while a test reads the list.
    /// </summary>
    private readonly ConcurrentQueue<string> downloads = new();

    protected ServedContent()
    {
        // The services come first, because the content is written with their address.
        Services = ServiceHost.Start(Content);
        // Keeps only the bare file name: a path ending in /one.bundle is noted as "one".
        Services.Faults.Requested += request => downloads.Enqueue(Path.GetFileNameWithoutExtension(request.Path));
        Sample().WriteTo(Content, Services.Address);
    }

    protected TestHost Host { get; } = new();

    protected ServiceHost Services { get; }

    protected string Content => Path.Combine(folders.Root, "content");

    /// <summary>The bundles that have been asked of the services, in order.</summary>
    protected string[] Downloads => [.. downloads];

    /// <summary>
    /// Read from the disk on each use, so it shows content that was written again in the meantime.
    /// </summary>
    protected string CatalogText => File.ReadAllText(Path.Combine(Content, ContentFolder.CatalogFile));

    /// <summary>
    /// The folders go last, as the services hand out files from them.
    /// </summary>
    public void Dispose()
    {
        Services.Dispose();
        Host.Dispose();
        folders.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>
    /// The version is the first byte of the image in "two", so another version changes that asset's
    /// bytes and leaves the other assets as they are.
    /// </summary>
    protected static ContentWriter Sample(byte version = 1)
    {
        var writer = new ContentWriter();
        writer.Eager("one").AddAsset("Recipe", "recipe", new Pb.SharedRecipe { AssetHeader = new() { ResourceName = "Recipe" } });
        writer.Eager("two").AddAsset("Image", "image", [version, 0xFF, 0xFF]);
        writer.Eager("three").AddAsset("Note", "note", new byte[500]);
        var presets = writer.Lazy("presets");
        presets.AddAsset("Extra", "extra", [7]);
        presets.AddTransferable("Hair", "hair", "HairType", new Pb.AssetHeader { Id = "single" });
        presets.AddTransferableGroup(
            "Hair", "hair", "HairGroupType", new Pb.AssetHeader { Id = "group" },
            presets.AddThumbnail("thumb", new Picture(3, 2).EncodePng()));
        return writer;
    }

    /// <summary>
    /// Without a catalogue, the served one is used. Eager and lazy bundles get loaders with
    /// separate cache names, and only the eager kind of cache can be chosen; lazy bundles stay in
    /// the temporary one.
    /// </summary>
    protected BundleAssetStorage NewStorage(string? catalog = null, CacheType eagerCache = CacheType.Persistent)
    {
        var loaders = new GenericBundleLoader();
        loaders.AddMethod(BundleCatalog.EagerMethod, new RemoteAssetBundleBundleLoader(new(eagerCache, "Eager")));
        loaders.AddMethod(BundleCatalog.LazyMethod, new RemoteAssetBundleBundleLoader(new(CacheType.Temporary, "Lazy")));
        return BundleAssetStorage.FromDocument(Json.Read<AssetCatalog>(catalog ?? CatalogText), loaders);
    }

    /// <summary>The preparation's error, if any.</summary>
    protected Exception? Prepare(
        IBundleAssetStorage storage, List<BundlePreparationProgress>? progress = null, int? timeout = null) =>
        AnswerOf<bool>((done, fail) =>
            storage.PrepareEagerBundlesAsync(new(timeout), step => progress?.Add(step), () => done(true), fail)).Error;

    /// <summary>What an operation ends with, which must be one call of one of its callbacks.</summary>
    protected (T? Result, Exception? Error) AnswerOf<T>(Action<Action<T>, Action<Exception>> start)
    {
        var answers = new List<(T?, Exception?)>();
        start(result => answers.Add((result, null)), error => answers.Add((default, error)));
        Host.StepUntil(() => answers.Count > 0);
        // One more step after the first answer gives a wrong second callback the chance to arrive,
        // which Assert.Single then reports.
        Host.Step();
        return Assert.Single(answers);
    }
}
