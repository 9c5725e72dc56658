using KelvoCore.ModelGraph;
using MaterialAsset = KelvoCore.Common.AssetTypes.Material;
using MaterialElement = KelvoCore.Common.SpecificTypes.Material;

namespace KelvoCore.Editing;

/// <summary>
/// Makes material nodes: one for each material asset that is used unchanged, and one for each material element.
/// </summary>
internal sealed class GraphMaterialBuilder(AccessedCacheListCollection accessedLists)
{
    private readonly NodeCache<BuiltMaterial> defaultItems = new(accessedLists);
    private readonly NodeCache<BuiltMaterial> specificItems = new(accessedLists);

    /// <summary>The one node of a material asset. It keeps the <paramref name="mergeMaterials"/> of its first build.</summary>
    public MaterialId EnsureAndGetDefaultGraphId(
        BuildPass pass, string assetId, CollectionAssociated<MaterialElement>[] mergeMaterials)
    {
        // Many parts wear the same asset; its textures are asked for once in a pass.
        if (defaultItems.IsInUse(assetId))
            return defaultItems.Get(assetId).Id;

        if (!defaultItems.TryGet(assetId, out var material))
        {
            var asset = pass.Info.AssetStorage.GetAsset<MaterialAsset, Pb.Material>(assetId);
            return Add(pass, defaultItems, assetId, asset, mergeMaterials);
        }

        material.RefreshTextures(pass);
        return material.Id;
    }

    /// <summary>
    /// The node of a material element, with the parameters that it and <paramref name="mergeMaterials"/> give now.
    /// </summary>
    public MaterialId EnsureAndGetSpecificGraphId(
        BuildPass pass, CollectionAssociated<MaterialElement> element, CollectionAssociated<MaterialElement>[] mergeMaterials)
    {
        if (!specificItems.TryGet(element.Data.Id, out var material))
            return Add(pass, specificItems, element.Data.Id, element.Data.Asset, [element, .. mergeMaterials]);

        material.SetUp(pass, [element, .. mergeMaterials]);
        return material.Id;
    }

    public void CleanupCache(Graph graph)
    {
        defaultItems.Sweep(material => material.RemoveFrom(graph));
        specificItems.Sweep(material => material.RemoveFrom(graph));
    }

    private static MaterialId Add(
        BuildPass pass, NodeCache<BuiltMaterial> cache, string key, MaterialAsset asset,
        CollectionAssociated<MaterialElement>[] elements)
    {
        // Set up first: a material that fails half-way must not be taken for finished by the next pass.
        var material = new BuiltMaterial(asset);
        material.SetUp(pass, elements);
        material.AddTo(pass.Graph);
        return cache.Add(key, material).Id;
    }
}
