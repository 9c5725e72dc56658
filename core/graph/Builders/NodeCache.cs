using System.Diagnostics.CodeAnalysis;

namespace KelvoCore.Editing;

/// <summary>
/// Remembers which graph nodes a builder made for which source: a catalogue asset used unchanged ("default" items) or an
/// element of the document ("specific" ones). An item lives for as long as every pass asks for it.
/// </summary>
internal sealed class NodeCache<TItem>(AccessedCacheListCollection accessedLists)
{
    private readonly Dictionary<string, TItem> items = [];
    private readonly HashSet<string> accessedKeys = accessedLists.AddList();

    /// <summary>Adds an item, which this pass thereby keeps.</summary>
    public TItem Add(string key, TItem item)
    {
        items.Add(key, item);
        accessedKeys.Add(key);
        return item;
    }

    /// <summary>The item of a key that must be there; this pass keeps it.</summary>
    public TItem Get(string key)
    {
        accessedKeys.Add(key);
        return items[key];
    }

    /// <summary>The item, if there is one; this pass then keeps it.</summary>
    public bool TryGet(string key, [MaybeNullWhen(false)] out TItem item)
    {
        if (!items.TryGetValue(key, out item))
            return false;

        accessedKeys.Add(key);
        return true;
    }

    /// <summary>Whether this pass has added or asked for the item so far. Asking this keeps nothing alive.</summary>
    public bool IsInUse(string key) => accessedKeys.Contains(key) && items.ContainsKey(key);

    /// <summary>
    /// Drops the items that this pass did not ask for, after <paramref name="removeNodes"/> has taken each out of the graph.
    /// </summary>
    public void Sweep(Action<TItem> removeNodes)
    {
        foreach (var (key, item) in items)
        {
            if (accessedKeys.Contains(key))
                continue;

            removeNodes(item);
            items.Remove(key);
        }
    }
}
