using System.Collections;

namespace KelvoCore.ModelGraph;

/// <summary>The graph's nodes of one kind, by id. It owns them: a node that leaves it is disposed.</summary>
public class NodeCollection<TId, TNode>(Func<TNode, TId> idOf) : IReadOnlyCollection<TNode>, IDisposable where TId : notnull
{
    private readonly Dictionary<TId, TNode> nodes = [];

    public int Count => nodes.Count;

    public void Add(TNode node) => nodes.Add(idOf(node), node);

    public bool Contains(TId id) => nodes.ContainsKey(id);

    public TNode Get(TId id) => nodes[id];

    /// <summary>An id that is not there is ignored.</summary>
    public virtual void Remove(TId id)
    {
        if (nodes.Remove(id, out var node))
            (node as IDisposable)?.Dispose();
    }

    public void Dispose()
    {
        foreach (var node in nodes.Values)
            (node as IDisposable)?.Dispose();
    }

    public IEnumerator<TNode> GetEnumerator() => nodes.Values.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
