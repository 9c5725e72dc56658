using System.Collections.ObjectModel;

namespace Kelvo.Engine.Markup;

/// <summary>
/// An element's nodes. One that joins gets the element's context and, on a placed page, is made at once; one that leaves is
/// destroyed.
/// </summary>
public sealed class NodeList : Collection<MarkupNode>
{
    private readonly Element owner;

    internal NodeList(Element owner) => this.owner = owner;

    /// <summary>Lets a page list nodes that were made elsewhere among its own: <c>Children = { group, rows }</c>.</summary>
    public void Add(IEnumerable<MarkupNode> nodes)
    {
        foreach (var node in nodes)
            Add(node);
    }

    /// <summary>Moves a node without making it anew.</summary>
    public void Move(int from, int to)
    {
        var node = this[from];
        Items.RemoveAt(from);
        Items.Insert(to, node);
        SortIntoScene(to);
    }

    protected override void InsertItem(int index, MarkupNode item)
    {
        if (item.Parent is not null)
            throw new InvalidOperationException($"This {item.GetType().Name} already belongs to an element.");

        base.InsertItem(index, item);
        item.Parent = owner;
        item.Inherit(owner.BindingContext);
        if (owner.Body is not { } rect)
            return;

        item.Realize(rect.Owner);
        SortIntoScene(IndexOf(item));
    }

    protected override void RemoveItem(int index)
    {
        var node = this[index];
        base.RemoveItem(index);
        node.Parent = null;
        node.TearDown();
    }

    protected override void SetItem(int index, MarkupNode item)
    {
        RemoveItem(index);
        InsertItem(index, item);
    }

    protected override void ClearItems()
    {
        while (Count > 0)
            RemoveItem(Count - 1);
    }

    /// <summary>
    /// Puts the node's object just before that of the next element; the scene may hold objects that are not ours.
    /// </summary>
    private void SortIntoScene(int index)
    {
        if (index < 0 || this[index] is not Element { Body.Owner: var moved })
            return;

        var next = this.Skip(index + 1).Select(node => (node as Element)?.Body?.Owner).FirstOrDefault(body => body is not null);
        if (next is null)
            moved.SiblingIndex = int.MaxValue;
        else
            moved.SiblingIndex = next.SiblingIndex - (moved.SiblingIndex < next.SiblingIndex ? 1 : 0);
    }
}
