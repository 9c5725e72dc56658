namespace Kelvo.Studio.World.WorldActions;

/// <summary>Steps through the lists of actions and music players.</summary>
public static class Util
{
    /// <summary>Any index before the first entry is the last, and any after the last is the first; this is no modulo.</summary>
    public static int LoopArrayIndex<T>(int index, IReadOnlyCollection<T> collection) =>
        index < 0 ? collection.Count - 1 : index < collection.Count ? index : 0;
}
