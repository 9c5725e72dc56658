using System.Collections;
using KelvoCore.Common.SpecificTypes;
using KelvoCore.ModelGraph;
using KelvoCore.Restorable;

namespace KelvoCore.Editing;

/// <summary>
/// Keeps one graph in step with a character document, making only the nodes that are new. For each update: step
/// <see cref="Build"/> to its end, run the graph's plug-ins, render it and build the avatar. <see cref="CleanupCache"/> may come
/// at any point after the first of these, since a rendered state keeps its textures alive.
/// </summary>
public sealed class GraphBuilder
{
    private readonly RestorationInfo restorationInfo;
    private readonly AccessedCacheListCollection accessedCacheLists = new();
    private readonly GraphBuilderCollection graphBuilders;
    private BodyRig? rig;

    /// <param name="textureQuality">Of the images of a texture, the best that is not above this is taken.</param>
    public GraphBuilder(RestorationInfo restorationInfo, Resources? resources, int textureQuality)
    {
        this.restorationInfo = restorationInfo;
        graphBuilders = new GraphBuilderCollection(accessedCacheLists, textureQuality);
    }

    /// <summary>
    /// One pass over <paramref name="model"/>, as a task of short steps.
    /// A step yields null, or a value while it waits for another thread.
    /// If a step fails, what was made so far stays for the next pass.
    /// </summary>
    public IEnumerator Build(Graph graph, Model model)
    {
        var pass = new BuildPass(graph, model, restorationInfo, graphBuilders);
        accessedCacheLists.Clear();
        yield return null;

        var skeletonParts = graphBuilders.GraphAdditionalSkeletonBuilder.BuildAdditionalSkeletonForModel(pass);
        yield return null;

        List<ConcretePartId> parts = [], hairParts = [];
        var steps = graphBuilders.GraphTextureBuilder.BuildSpecificTexturesForModel(pass)
            .Concat(graphBuilders.GraphPartBuilder.BuildSpecificPartsForModel(pass, parts))
            .Concat(graphBuilders.GraphHairBuilder.BuildHairsForModel(pass, hairParts));
        foreach (var step in steps)
            yield return step;

        rig ??= new BodyRig(pass);
        rig.Update(pass, [.. parts, .. skeletonParts, .. hairParts]);
        yield return null;
    }

    /// <summary>Removes from the graph every node that the last pass, which must have ended, had no use for.</summary>
    public void CleanupCache(Graph graph) => graphBuilders.CleanupCache(graph);
}
