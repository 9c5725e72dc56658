namespace KelvoCore.Editing;

/// <summary>The keys that the current build pass has read, one list for each node cache of a graph builder.</summary>
internal sealed class AccessedCacheListCollection
{
    private readonly List<HashSet<string>> lists = [];

    public HashSet<string> AddList()
    {
        lists.Add([]);
        return lists[^1];
    }

    /// <summary>Begins a pass: nothing has been read yet.</summary>
    public void Clear() => lists.ForEach(static list => list.Clear());
}
