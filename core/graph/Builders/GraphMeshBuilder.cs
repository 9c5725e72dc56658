using KelvoCore.ModelGraph;

namespace KelvoCore.Editing;

/// <summary>Makes one mesh node for each mesh asset.</summary>
internal sealed class GraphMeshBuilder(AccessedCacheListCollection accessedLists)
{
    private readonly NodeCache<ConcreteMeshId> cache = new(accessedLists);

    public ConcreteMeshId EnsureAndGetDefaultGraphId(BuildPass pass, string assetId)
    {
        if (cache.TryGet(assetId, out var id))
            return id;

        // Loaded here, where the work is spread over many steps and a bad id leaves no node behind.
        var mesh = new ConcreteMesh(new ConcreteMeshId(UniqueId.Next()), assetId);
        mesh.RestoreResourcesSync(pass.Info);
        return cache.Add(assetId, pass.Graph.ConcreteMeshCollection.Add(pass.Info, mesh));
    }

    public void CleanupCache(Graph graph) => cache.Sweep(graph.ConcreteMeshCollection.Remove);
}
