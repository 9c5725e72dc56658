namespace Kelvo.Bench;

/// <summary>Marks a static method that takes a <see cref="Report"/> as a measure that <c>./bench NAME</c> runs.</summary>
[AttributeUsage(AttributeTargets.Method)]
internal sealed class MeasureAttribute(string name) : Attribute
{
    public string Name => name;

    /// <summary>For what depends on the history of the heap, or on what has been compiled so far.</summary>
    public bool NeedsFreshProcess { get; init; }
}
