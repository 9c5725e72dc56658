using KelvoCore.Common.AssetTypes;

namespace KelvoCore.ModelGraph;

/// <summary>The parts that make one avatar, and the skeleton into which their additional skeletons merge.</summary>
public sealed class PartSet(PartSetId id, SkeletonId baseSkeletonId, Avatar? avatar)
{
    public PartSetId Id => id;
    public List<ConcretePartId> PartInstanceIds { get; } = [];
    public SkeletonId BaseSkeletonId => baseSkeletonId;
    public Avatar? Avatar => avatar;
}
