/*
 * Keeps a container's cells in step with a collection. Show takes the collection and template and
 * subscribes, and OnChanged turns each notice into a move, a rebuild, or a removal followed by an
 * insertion. The cells list follows the order of the items, but the container may hold other
 * children too, so PlaceOf translates between the two. StopFollowing ends the subscription and
 * leaves the cells standing.
 */
using System.Collections;
using System.Collections.Specialized;

namespace Kelvo.Engine.Markup;

/// <summary>Keeps one child of an element, a cell, for each item of a collection.</summary>
internal sealed class ItemList(Element container)
{
    private readonly List<(object? Item, Element Cell)> cells = [];
    private IEnumerable? source;
    private DataTemplate? template;

    public void Show(IEnumerable? newSource, DataTemplate? newTemplate)
    {
        // Compared before the fields are overwritten; StopFollowing also still needs the old
        // source.
        var isSame = Equals(newSource, source) && newTemplate == template;
        StopFollowing();
        source = newSource;
        template = newTemplate;
        if (source is null || template is null)
            return;

        if (source is INotifyCollectionChanged changing)
            changing.CollectionChanged += OnChanged;

        // A collection that is announced again keeps its cells, and their state, unless it was changed in place.
        if (!isSame || !source.Cast<object?>().SequenceEqual(cells.Select(shown => shown.Item)))
            Rebuild();
    }

    public void StopFollowing()
    {
        if (source is INotifyCollectionChanged changing)
            changing.CollectionChanged -= OnChanged;
    }

    private void OnChanged(object? sender, NotifyCollectionChangedEventArgs change)
    {
        switch (change)
        {
            case { Action: NotifyCollectionChangedAction.Move, OldItems.Count: 1 }:
                Move(change.OldStartingIndex, change.NewStartingIndex);
                break;
            case { Action: NotifyCollectionChangedAction.Reset }:
            case { OldItems: not null, OldStartingIndex: < 0 } or { NewItems: not null, NewStartingIndex: < 0 }:
                Rebuild();
                break;
            // Covers add, remove, replace and moves of several items. An add has no OldItems, so
            // the count is 0 and its old index of -1 goes unused.
            default:
                Remove(change.OldStartingIndex, change.OldItems?.Count ?? 0);
                Insert(change.NewStartingIndex, change.NewItems ?? Array.Empty<object>());
                break;
        }
    }

    private void Rebuild()
    {
        // Copied first, so that making or destroying cells cannot disturb the enumeration.
        var items = source!.Cast<object?>().ToList();
        Remove(0, cells.Count);
        Insert(0, items);
    }

    private void Insert(int index, IEnumerable items)
    {
        foreach (var item in items)
        {
            var cell = template!.Create(item, container);
            cell.DeclareNames();
            cell.IsDeclared = true;
            // Set before the insertion, because a placed container makes the cell at once.
            cell.BindingContext = item;
            // With a header at place 0 and cells at 1 and 2, index 1 gives place 2 and index 0
            // gives place 1.
            var place = index > 0 ? PlaceOf(index - 1) + 1 : cells.Count > 0 ? PlaceOf(0) : container.Children.Count;
            cells.Insert(index++, (item, cell));
            container.Children.Insert(place, cell);
        }
    }

    private void Remove(int index, int count)
    {
        for (; count > 0; count--)
        {
            var cell = cells[index].Cell;
            cells.RemoveAt(index);
            cell.Destroy();
        }
    }

    private void Move(int from, int to)
    {
        // Comes before the list changes, since both places are looked up in the old order.
        container.Children.Move(PlaceOf(from), PlaceOf(to));
        var moved = cells[from];
        cells.RemoveAt(from);
        cells.Insert(to, moved);
    }

    private int PlaceOf(int index) => container.Children.IndexOf(cells[index].Cell);
}
