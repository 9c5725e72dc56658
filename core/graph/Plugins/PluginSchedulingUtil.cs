/*
 * Walks the graph depth first: Place goes into the producers of a plug-in's inputs before it
 * appends the plug-in itself. ProducerOf and ProducerIn lead from an input's reference to the
 * instance that makes that node, and read the node without loading it. The walk changes nothing in
 * the graph, so a schedule holds only until an input or the set of plug-ins changes.
 */
namespace KelvoCore.ModelGraph.Utils;

/// <summary>Orders the plug-ins of a graph so that each runs after all whose products it reads.</summary>
public static class PluginSchedulingUtil
{
    public static List<PluginInstance> Schedule(Graph graph)
    {
        var order = new List<PluginInstance>(graph.PluginInstanceCollection.Count);
        var isPlaced = new Dictionary<PluginInstance, bool>(graph.PluginInstanceCollection.Count);
        foreach (var plugin in graph.PluginInstanceCollection)
            Place(plugin);

        return order;

        void Place(PluginInstance plugin)
        {
            // False means that the producers are still being placed, true that the plug-in is in
            // the order. If A reads B and B reads A, Place(A) reaches A again through B, finds
            // false and throws.
            if (!isPlaced.TryAdd(plugin, false))
            {
                if (!isPlaced[plugin])
                    throw new InvalidOperationException("Not a DAG");

                return;
            }

            foreach (var input in plugin.Inputs.Values)
            {
                // An empty input, a node of another kind or a producer that is not in the
                // collection puts no limit on the order.
                if (ProducerOf(graph, input.Reference) is { } producer && graph.PluginInstanceCollection.Contains(producer))
                    Place(graph.PluginInstanceCollection.Get(producer));
            }

            isPlaced[plugin] = true;
            order.Add(plugin);
        }
    }

    private static PluginInstanceId? ProducerOf(Graph graph, object? reference) => reference switch
    {
        ProceduralTextureId id => ProducerIn(graph.ProceduralTextureCollection, id),
        ProceduralMeshId id => ProducerIn(graph.ProceduralMeshCollection, id),
        ProceduralSkeletonId id => ProducerIn(graph.ProceduralSkeletonCollection, id),
        _ => null,
    };

    private static PluginInstanceId? ProducerIn<TId, TNode>(RestorableCollection<TId, TNode> nodes, TId id)
        where TId : IProceduralObjectId
        where TNode : ProceduralNode =>
        nodes.Contains(id) ? nodes.Get(id).UnsafeGetWithoutLoading().PluginInstanceId : null;
}
