using Kelvo.Content.Assets;
using Kelvo.Content.Packing;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;
using Kelvo.Main.ModelEditor;
using KelvoCore.AssetStorage;
using KelvoCore.Common.AssetTypes;
using KelvoCore.Common.SpecificTypes;
using KelvoCore.Common.TransferableTypes;
using KelvoCore.Restorable;

namespace Kelvo.Content.Thumbnails;

/// <summary>Draws the thumbnails of one model type: the default character, wearing each product in turn.</summary>
internal sealed class Photographer : IDisposable
{
    /// <summary>In pixels, and of the shape of the editor's tiles, which stretch their picture.</summary>
    private const int Width = 216, Height = 288;

    /// <summary>
    /// Drawn this much larger and then shrunk, since the characters' textures have no smaller levels of their own.
    /// </summary>
    private const int Oversampling = 2;

    private readonly IAssetStorage storage;
    private readonly EditableAssetCatalog catalog;
    private readonly string modelType;
    private readonly Hash128 look;
    private readonly Model sitter;
    private readonly TestHost host = new();
    private readonly PhotoBooth booth;

    private Photographer(IAssetStorage storage, string modelType)
    {
        this.storage = storage;
        catalog = storage.AssetCatalog;
        this.modelType = modelType;
        look = Hash128.Of([.. ResourceFiles(modelType).SelectMany(File.ReadAllBytes)]);
        booth = new PhotoBooth(host, storage);
        Model? made = null;
        DefaultCharacter.Create(storage, modelType, model => made = model, Log.Exception);
        sitter = made ?? throw Failure($"the default character of {modelType}");
    }

    /// <summary>The program's own files that show in a thumbnail: the shaders and the pose.</summary>
    public static string[] ResourceFiles(string modelType) =>
    [
        .. Directory.GetFiles(Path.Combine(BuiltInResources.Root, "Shaders"), "*", SearchOption.AllDirectories)
            .Order(StringComparer.Ordinal),
        BuiltInResources.Require($"Animations/{ClipOf(modelType)}.json"),
    ];

    /// <summary>A PNG file for the resource name of each product. Only what the cache lacks is drawn.</summary>
    public static Dictionary<string, byte[]> Thumbnails(Pack pack, BuildCache cache)
    {
        var thumbnails = new Dictionary<string, byte[]>();
        foreach (var products in pack.Products.GroupBy(product => product.ModelType))
        {
            using var photographer = new Photographer(pack.Storage, products.Key);
            foreach (var product in products)
                thumbnails[product.Group.ResourceName] = photographer.Thumbnail(product, cache);
        }

        return thumbnails;
    }

    public void Dispose()
    {
        booth.Dispose();
        host.Dispose();
    }

    private static string ClipOf(string modelType) => $"{char.ToLowerInvariant(modelType[0])}-wait";

    private byte[] Thumbnail(Product product, BuildCache cache)
    {
        var shot = Shot.Of(modelType, product.Category, product.Group.ResourceName.Split('/')[^2]);
        var model = sitter.CloneSpecificDeep();
        if (shot.Wears is { } folder)
            Wear(model, catalog.TransferableGroupEntries.Single(group => group.resourceName.Contains($"/{folder}/")).id, shot);

        Wear(model, product.Group.Id, shot);

        // Ids are digests of content, so these say all that is in the picture.
        string[] worn = [DefaultCharacter.RecipeId(catalog, modelType), .. model.Transferables.Keys];
        return cache.Get($"{look} {Width}x{Height} {shot.Framing} {string.Join(' ', worn)}", () =>
        {
            booth.Show(model, ClipOf(modelType));
            var picture = booth.Take(shot.Framing, Width * Oversampling, Height * Oversampling);
            return host.Errors.Count == 0 ? Png.Shrink(picture, Oversampling) : throw Failure(product.Group.ResourceName);
        });
    }

    /// <summary>Keeps the colours of face and hair, as the editor does.</summary>
    private void Wear(Model model, string groupId, Shot shot) => model.LoadAndReplaceTransferableGroupAsync(
        new RestorationInfo(storage, new AsyncResourceRequestOption(null)), new AssetUpdateInfo(catalog), groupId,
        [.. shot.TakesOff.Select(kind => TransferableType.Of(modelType, kind))], [],
        preserveBoneTransformParameter: false, preserveColor: true, _ => { }, Log.Exception);

    private InvalidDataException Failure(string subject) => new($"Cannot photograph {subject}: {string.Join('\n', host.Errors)}");
}
