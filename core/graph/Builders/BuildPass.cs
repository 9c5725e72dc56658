using KelvoCore.Common.SpecificTypes;
using KelvoCore.ModelGraph;
using KelvoCore.Restorable;
using Skeleton = KelvoCore.Common.Types.Skeleton;

namespace KelvoCore.Editing;

/// <summary>What every node builder needs during one pass over a document.</summary>
internal sealed record BuildPass(Graph Graph, Model Model, RestorationInfo Info, GraphBuilderCollection Builders)
{
    public SpecificCollection BaseCollection => Model.BaseCollection;

    /// <summary>The collections of the presets, in the document's order, as they were when the pass began.</summary>
    public SpecificCollection[] PresetCollections { get; } =
        [.. Model.Transferables.Values.Select(static preset => preset.Collection)];

    /// <summary>
    /// The base collection, then those of the presets. Where two give a value for the same key, the later wins.
    /// </summary>
    public SpecificCollection[] Collections => field ??= [BaseCollection, .. PresetCollections];

    public ConcreteSkeletonId AddSkeleton(Skeleton skeleton) =>
        Graph.ConcreteSkeletonCollection.Add(Info, new ConcreteSkeleton(new ConcreteSkeletonId(UniqueId.Next()), skeleton));

    public ConcretePart AddPart(ConcretePart part)
    {
        Graph.PartInstanceCollection.Add(part);
        return part;
    }
}
