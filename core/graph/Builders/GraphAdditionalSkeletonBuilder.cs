using KelvoCore.Common.Types;
using KelvoCore.ModelGraph;

namespace KelvoCore.Editing;

/// <summary>
/// Gives each skeleton that the document itself holds, such as a chain of hair bones, a dummy part to carry it.
/// </summary>
internal sealed class GraphAdditionalSkeletonBuilder(AccessedCacheListCollection accessedLists)
{
    private readonly NodeCache<(ConcretePartId PartId, ConcreteSkeletonId SkeletonId)> cache = new(accessedLists);

    /// <summary>Returns the dummy parts in the document's order.</summary>
    public List<ConcretePartId> BuildAdditionalSkeletonForModel(BuildPass pass) =>
    [
        .. pass.Collections
            .SelectMany(static collection => collection.Addition.Skeleton.Skeletons)
            .Select(entry => BuildDummyPartForSkeleton(pass, entry.Key, entry.Value)),
    ];

    public void CleanupCache(Graph graph) => cache.Sweep(item =>
    {
        graph.PartInstanceCollection.Remove(item.PartId);
        graph.ConcreteSkeletonCollection.Remove(item.SkeletonId);
    });

    private ConcretePartId BuildDummyPartForSkeleton(BuildPass pass, string key, Skeleton skeleton)
    {
        if (cache.TryGet(key, out var item))
            return item.PartId;

        var skeletonId = pass.AddSkeleton(skeleton);
        var part = new ConcretePart(new ConcretePartId(UniqueId.Next()))
        {
            IsDummyPart = true, AdditionalSkeletons = [skeletonId],
        };
        return cache.Add(key, (pass.AddPart(part).Id, skeletonId)).PartId;
    }
}
