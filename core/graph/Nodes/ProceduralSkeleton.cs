using KelvoCore.Common.Types;

namespace KelvoCore.ModelGraph;

/// <summary>Shows the skeleton output of a plug-in instance to the rest of the graph.</summary>
public sealed class ProceduralSkeleton(
    ProceduralSkeletonId id, Graph project, PluginInstanceId producer, PluginSkeletonOutputKey outputKey)
    : ProceduralNode(project, producer), ISkeleton
{
    public ProceduralSkeletonId ProceduralSkeletonId => id;
    public Skeleton? SkeletonBody => Output.OutputSkeleton;
    public bool NeedsUpdateDependents => Output.NeedsUpdateDependents;

    private PluginSkeletonOutput Output => Producer.SkeletonOutputs[outputKey];
}
