using KelvoCore.Common.SpecificTypes;
using KelvoCore.ModelGraph;

namespace KelvoCore.Editing;

/// <summary>
/// Makes the node of every texture element: its image, under one plug-in for each of its layers. A base texture with a merge
/// key also gets the layers of the presets' textures with that key, and the image of the last of them that names one.
/// </summary>
internal sealed class GraphTextureBuilder(AccessedCacheListCollection accessedLists, int quality)
{
    private readonly NodeCache<ConcreteTextureId> defaultItems = new(accessedLists);
    private readonly NodeCache<TextureChain> specificItems = new(accessedLists);

    public IEnumerable<object?> BuildSpecificTexturesForModel(BuildPass pass) =>
        from textures in (CollectionAssociated<Texture>[][])[.. MergeableTextures(pass), .. SeparateTextures(pass)]
        from step in BuildSpecificTexture(pass, textures)
        select step;

    /// <summary>Whether this pass has met the texture element.</summary>
    public bool HasBuilt(string elementId) => specificItems.IsInUse(elementId);

    public TextureId GetSpecificGraphId(string elementId) => specificItems.Get(elementId).GraphId;

    /// <summary>The one node of a texture asset that is used unchanged.</summary>
    public ConcreteTextureId EnsureAndGetDefaultGraphId(BuildPass pass, string assetId)
    {
        if (defaultItems.TryGet(assetId, out var id))
            return id;

        var texture = new ConcreteTexture(new ConcreteTextureId(UniqueId.Next()), assetId, quality);
        return defaultItems.Add(assetId, pass.Graph.ConcreteTextureCollection.Add(pass.Info, texture));
    }

    public void CleanupCache(Graph graph)
    {
        defaultItems.Sweep(graph.ConcreteTextureCollection.Remove);

        // The images below the chains may be shared, and are the image builder's to remove.
        specificItems.Sweep(chain => chain.RemoveLayers(graph));
    }

    private static IEnumerable<CollectionAssociated<Texture>[]> MergeableTextures(BuildPass pass)
    {
        var partners = pass.PresetCollections
            .SelectMany(static collection => collection.Common.Textures.Values, Associate)
            .ToLookup(static texture => texture.Data.MergeKey);
        return from texture in pass.BaseCollection.Common.Textures.Values
               where texture.MergeKey is not null
               select partners[texture.MergeKey].Prepend(Associate(pass.BaseCollection, texture)).ToArray();
    }

    private static IEnumerable<CollectionAssociated<Texture>[]> SeparateTextures(BuildPass pass) =>
        from collection in pass.Collections
        let unmerged = collection.Common.Textures.Values.Where(static texture => texture.MergeKey is null)
        from texture in collection.Global.Textures.Values.Concat(unmerged)
        select new[] { Associate(collection, texture) };

    private static CollectionAssociated<Texture> Associate(SpecificCollection collection, Texture texture) =>
        new(collection, texture);

    /// <param name="textures">The element, followed by those that merge into it.</param>
    private IEnumerable<object?> BuildSpecificTexture(BuildPass pass, CollectionAssociated<Texture>[] textures)
    {
        var element = textures[0].Data;
        var (imageCollection, imageSource) =
            textures.LastOrDefault(static texture => texture.Data.ImageIdOverride is not null, textures[0]);
        var imageId = imageSource.ImageIdOverride ?? throw new InvalidOperationException($"Texture {element.Id} names no image.");
        var layers = textures
            .SelectMany(static texture => texture.Data.Modifiers,
                static (texture, modifier) => new CollectionAssociated<TextureModifier>(texture.Collection, modifier))
            .OrderBy(static layer => layer.Data)
            .ToArray();

        var images = pass.Builders.GraphImageBuilder;
        var layerImages = layers.SelectMany(
            static layer => layer.Data.Body.ImageIds, static (layer, id) => (layer.Collection, id));
        foreach (var (collection, id) in layerImages.Prepend((imageCollection, imageId)).ToArray())
        {
            foreach (var step in images.EnsureSpecificImage(pass, collection, id))
                yield return step;
        }

        var image = images.GetSpecificGraphId(imageId);
        if (!specificItems.TryGet(element.Id, out var chain))
            chain = specificItems.Add(element.Id, new TextureChain(image));

        chain.Update(pass, image, layers);
        yield return null;
    }
}
