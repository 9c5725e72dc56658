namespace Kelvo.Engine.Scenes;

/// <summary>
/// An ordered set that may change while it is walked: who leaves is skipped, who joins waits for the next walk.
/// </summary>
public sealed class LiveList<T> where T : class
{
    private readonly List<T?> slots = [];
    private readonly Dictionary<T, int> slotOf = new(ReferenceEqualityComparer.Instance);
    private int walks;

    public int Count => slotOf.Count;

    public void Add(T member)
    {
        if (slots.Count > 2 * Count)
            CloseGaps();

        if (slotOf.TryAdd(member, slots.Count))
            slots.Add(member);
    }

    public void Remove(T member)
    {
        if (slotOf.Remove(member, out var slot))
            slots[slot] = null;
    }

    /// <summary>Calls <paramref name="action"/> for each member; one that throws is logged and the walk goes on.</summary>
    public void ForEach(Action<T> action)
    {
        CloseGaps();
        walks++;
        for (int i = 0, count = slots.Count; i < count; i++)
        {
            if (slots[i] is { } member)
                Callback.Run(member, action);
        }

        walks--;
    }

    private void CloseGaps()
    {
        if (walks > 0 || slots.Count == Count)
            return;

        slots.RemoveAll(static member => member is null);
        for (var i = 0; i < slots.Count; i++)
            slotOf[slots[i]!] = i;
    }
}
