namespace KelvoSDK;

/// <summary>Chooses what leaves a cache.</summary>
internal static class Eviction
{
    /// <summary>
    /// Gives the entries that were used longest ago, so that <paramref name="keep"/> remain; of two equally old ones, the first.
    /// A limit of 0 from which room for one more was taken has wrapped round, and keeps nothing.
    /// </summary>
    public static List<T> Oldest<T>(IReadOnlyList<T> entries, Func<T, DateTime> lastUse, uint keep) =>
        [.. entries.OrderBy(entry => lastUse(entry).ToUniversalTime()).Take(unchecked(entries.Count - (int)keep))];
}
