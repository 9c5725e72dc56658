using KelvoCore.Restorable;

namespace KelvoCore.ModelGraph;

/// <summary>A collection of nodes that load their data on demand, each inside the wrapper that knows from where.</summary>
public sealed class RestorableCollection<TId, TNode>(Func<TNode, TId> idOf)
    : NodeCollection<TId, RestorableWrapper<TNode>>(wrapper => idOf(wrapper.UnsafeGetWithoutLoading()))
    where TId : notnull
    where TNode : class, IRestorable
{
    /// <summary>The nodes as they are, loaded or not.</summary>
    public IEnumerable<TNode> Nodes => this.Select(static wrapper => wrapper.UnsafeGetWithoutLoading());

    /// <summary>Wraps and adds <paramref name="node"/>, and returns its id.</summary>
    public TId Add(RestorationInfo info, TNode node)
    {
        Add(new RestorableWrapper<TNode>(info, node));
        return idOf(node);
    }
}
