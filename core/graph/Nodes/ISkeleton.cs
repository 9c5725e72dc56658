using KelvoCore.Common.Types;
using KelvoCore.Restorable;

namespace KelvoCore.ModelGraph;

/// <summary>A skeleton node, given as it is or computed by a plug-in.</summary>
public interface ISkeleton : IRestorable
{
    /// <summary>Null until it has been computed.</summary>
    Skeleton? SkeletonBody { get; }

    /// <inheritdoc cref="IMesh.NeedsUpdateDependents"/>
    bool NeedsUpdateDependents { get; }
}
