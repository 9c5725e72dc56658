/*
 * Opens the built content and a test host for each test, and reads the product list once for all
 * of them. NewCharacter and Wear wrap the callback-style loading calls with Host.Await, so tests
 * can use the results in plain sequence. Dispose closes everything and then fails the test if the
 * host logged a warning or worse.
 */
using System.Text.Json;
using Kelvo.Content.Packing;
using Kelvo.Content.Sources;
using Kelvo.Desktop;
using Kelvo.Engine.Hosting;
using Kelvo.Main.ModelEditor;
using KelvoCore.AssetStorage;
using KelvoCore.Common.AssetTypes;
using KelvoCore.Common.SpecificTypes;
using KelvoCore.Restorable;

namespace Kelvo.Content.Tests;

/// <summary>The content as <c>./test</c> has just built it, opened the way the program reads it.</summary>
public abstract class BuiltContent : IDisposable
{
    protected static string Folder => LocalServicesConnection.BuiltContentFolder;
    protected static string ArtFolder => Path.GetFullPath("../../content/art/characters", Folder);

    protected TestHost Host { get; } = new();
    protected IAssetStorage Storage { get; }

    /// <summary>
    /// Static initialisers run in the order of the text, so this has to stand before Items, which
    /// filters it.
    /// </summary>
    protected static Item[] AllItems { get; } =
        JsonSerializer.Deserialize<Item[]>(File.ReadAllText(Path.Combine(Folder, Pack.ProductsFile)), JsonSerializerOptions.Web)!;

    /// <summary>The items that the editor offers.</summary>
    protected static Item[] Items { get; } = Array.FindAll(AllItems, item => item.ItemClass != Product.UnlistedClass);

    /// <summary>
    /// A storage that is passed in is owned from here on: Dispose closes it like one opened here.
    /// </summary>
    protected BuiltContent(IAssetStorage? storage = null) => Storage = storage ?? ContentFolder.Open(Folder);

    public virtual void Dispose()
    {
        // The entries are copied before the host is disposed of, and checked last, so a failing
        // check leaves nothing open.
        var errors = Host.Entries.Where(entry => entry.Level >= Engine.LogLevel.Warning).ToList();
        Storage.Dispose();
        Host.Dispose();
        GC.SuppressFinalize(this);
        Assert.Empty(errors);
    }

    protected static RestorationInfo Restoration(IAssetStorage storage) => new(storage, new AsyncResourceRequestOption(null));

    protected Model NewCharacter(string modelType) =>
        Host.Await<Model>((done, fail) => DefaultCharacter.Create(Storage, modelType, done, fail));

    protected string Wear(Model model, string resourceName)
    {
        // The id is looked up by name and returned in place of the callback's own argument.
        // Callers can use it as a key into the model's TransferableGroups.
        var id = Storage.AssetCatalog.GetTransferableGroupByName(resourceName).id;
        return Host.Await<string>((done, fail) => model.LoadAndReplaceTransferableGroupAsync(
            Restoration(Storage), new AssetUpdateInfo(Storage.AssetCatalog), id, [], [], false, true, _ => done(id), fail));
    }

    protected sealed record Item(string ItemId, string ItemClass, string[] Tags, Names Name);
}
