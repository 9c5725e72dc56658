/*
 * Creates the node builders of one graph over a single set of access lists. BuildPass carries this
 * object, so that a builder can ask another for a node in mid-work, as the hair builder asks for a
 * strand's material.
 */
using KelvoCore.ModelGraph;

namespace KelvoCore.Editing;

/// <summary>The node builders of one graph, through which each asks the others for the nodes that it refers to.</summary>
internal sealed class GraphBuilderCollection(AccessedCacheListCollection accessedLists, int textureQuality)
{
    public GraphPartBuilder GraphPartBuilder { get; } = new(accessedLists);
    public GraphMaterialBuilder GraphMaterialBuilder { get; } = new(accessedLists);
    public GraphTextureBuilder GraphTextureBuilder { get; } = new(accessedLists, textureQuality);
    public GraphSkeletonBuilder GraphSkeletonBuilder { get; } = new(accessedLists);
    public GraphImageBuilder GraphImageBuilder { get; } = new(accessedLists, textureQuality);
    public GraphHairBuilder GraphHairBuilder { get; } = new(accessedLists);
    public GraphMeshBuilder GraphMeshBuilder { get; } = new(accessedLists);
    public GraphAdditionalSkeletonBuilder GraphAdditionalSkeletonBuilder { get; } = new(accessedLists);

    /// <summary>
    /// Call this only between passes. Build empties the access lists when it begins, so during a
    /// pass a node that is still wanted but not yet asked for would look unused.
    /// </summary>
    public void CleanupCache(Graph graph)
    {
        GraphPartBuilder.CleanupCache(graph);
        GraphMaterialBuilder.CleanupCache(graph);
        GraphTextureBuilder.CleanupCache(graph);
        GraphSkeletonBuilder.CleanupCache(graph);
        GraphImageBuilder.CleanupCache(graph);
        GraphHairBuilder.CleanupCache(graph);
        GraphMeshBuilder.CleanupCache(graph);
        GraphAdditionalSkeletonBuilder.CleanupCache(graph);
    }
}
