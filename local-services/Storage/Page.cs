namespace Kelvo.LocalServices;

/// <summary>A record that has a place in a list.</summary>
public abstract class Listed
{
    public long Cursor { get; init; }
}

/// <summary>Asks for the newest records below a cursor. Records that come or go meanwhile do not shift the pages.</summary>
public readonly record struct PageRequest(int Count, long Before = long.MaxValue);

/// <summary>One page of a list.</summary>
/// <param name="Next">The cursor to ask for the next page with; null on the last.</param>
public sealed record Page<T>(IReadOnlyList<T> Items, long? Next);
