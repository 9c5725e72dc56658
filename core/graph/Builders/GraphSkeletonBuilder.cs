/*
 * Gives out one graph skeleton per asset id, which stays until a pass ends without asking for it.
 */
using KelvoCore.Common.AssetTypes;
using KelvoCore.ModelGraph;

namespace KelvoCore.Editing;

/// <summary>Makes one skeleton node for each skeleton asset that a part brings along.</summary>
internal sealed class GraphSkeletonBuilder(AccessedCacheListCollection accessedLists)
{
    private readonly NodeCache<ConcreteSkeletonId> cache = new(accessedLists);

    /// <summary>
    /// The asset is fetched before anything is stored, so a failed lookup leaves no entry and the
    /// next request tries again.
    /// </summary>
    public ConcreteSkeletonId EnsureAndGetDefaultGraphId(BuildPass pass, string assetId) => cache.TryGet(assetId, out var id)
        ? id
        : cache.Add(
            assetId, pass.AddSkeleton(pass.Info.AssetStorage.GetAsset<SkeletonAsset, Pb.SkeletonAsset>(assetId).Skeleton));

    public void CleanupCache(Graph graph) => cache.Sweep(graph.ConcreteSkeletonCollection.Remove);
}
