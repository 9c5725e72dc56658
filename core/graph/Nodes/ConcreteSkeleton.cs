using KelvoCore.Common.Types;

namespace KelvoCore.ModelGraph;

/// <summary>A skeleton that is given when the node is made and never changes.</summary>
public sealed class ConcreteSkeleton(ConcreteSkeletonId id, Skeleton skeleton) : RestorableNode, ISkeleton
{
    public ConcreteSkeletonId ConcreteSkeletonId => id;
    public Skeleton SkeletonBody => skeleton;
    public bool NeedsUpdateDependents => false;
}
