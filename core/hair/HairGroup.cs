namespace KelvoCore.Common.SpecificTypes;

/// <summary>Strands that share their settings, whether they were drawn or generated.</summary>
public abstract class HairGroup : Element
{
    /// <summary>Carried and saved, never interpreted.</summary>
    public string TransformId { get; set; } = null!;

    public Guide Guide { get; set; } = null!;

    /// <summary>The material of the strands that name none of their own.</summary>
    public abstract string MaterialId { get; }

    /// <summary>Every strand in order, with its own settings laid over the group's.</summary>
    public abstract IEnumerable<ResolvedStrand> ResolveStrands();
}
