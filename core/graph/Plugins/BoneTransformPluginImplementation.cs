/*
 * Builds a posed copy of the skeleton connected to one input, using the weights connected to the
 * other. Initialize registers both inputs and the output under their keys; Update later reads the
 * references set on those inputs and rebuilds only after a change. A rebuild clones the skeleton,
 * applies the weights, and then has Land measure the landing parts' meshes on the posed bones, so
 * posing must come before landing.
 */
using KelvoCore.Common.Algorithm;
using KelvoCore.Common.AssetTypes;
using KelvoCore.ModelGraph;
using KelvoCore.Restorable;
using Skeleton = KelvoCore.Common.Types.Skeleton;

namespace KelvoCore.Plugin;

/// <summary>Gives the base skeleton the body shape that the document's weights describe, and stands it on the floor.</summary>
public sealed class BoneTransformPluginImplementation(BoneTransformPoseSet poseSet) : IPluginImplementation
{
    public static readonly PluginInputKey SkeletonInputKey = new("SkeletonInput");
    public static readonly PluginInputKey ParameterInputKey = new("ParameterInput");
    public static readonly PluginSkeletonOutputKey SkeletonOutputKey = new("SkeletonOutput");

    private const string HipsBone = "J_Bip_C_Hips";
    private static readonly PartCategory LandingPartCategory = new("Landing");

    private readonly PluginInput skeletonInput = new();
    private readonly PluginInput parameterInput = new();
    private readonly PluginSkeletonOutput skeletonOutput = new();

    /// <summary>The parts of the active part set whose lowest point is to touch the floor.</summary>
    public static IEnumerable<ConcretePart> GetLandingPartInstances(Graph graph) =>
        graph.ActivePartSet.PartInstanceIds
            .Select(graph.PartInstanceCollection.Get)
            .Where(static part => part.PartCategories.Contains(LandingPartCategory));

    public void Initialize(PluginImplementationArgs args)
    {
        args.Inputs.Add(SkeletonInputKey, skeletonInput);
        args.Inputs.Add(ParameterInputKey, parameterInput);
        args.SkeletonOutputs.Add(SkeletonOutputKey, skeletonOutput);
    }

    public bool Update(PluginImplementationArgs args, bool sync)
    {
        var graph = args.Project;
        // With no skeleton connected there is nothing to wait for, so this counts as done and the
        // output stays as it was.
        if (skeletonInput.Reference is not SkeletonId skeletonId)
            return true;

        // Nothing has been changed at this point, so the caller can simply repeat the call once
        // the skeleton is restored.
        if (graph.GetSkeleton(skeletonId).GetAsync(out var skeleton) != RestorationState.Restored)
            return false;

        if (parameterInput.Reference is not ObjectSetId parametersId)
            return true;

        var parameters = graph.ObjectSetCollection.Get(parametersId);
        // Any one of three causes forces a rebuild: a changed skeleton, changed weights, or an
        // instance that was new or marked when the call began.
        if (!skeleton!.NeedsUpdateDependents && !parameters.NeedsUpdateDependents && !args.NeedsUpdate)
            return true;

        // Posing and landing write to the bones, so they work on a copy; otherwise each update
        // would deform the base skeleton further.
        var posed = graph.GetSkeletonBody(skeletonId).CloneDeep();
        // ToDictionary throws if two keys carry the same Value.
        var weights = parameters.Floats.ToDictionary(static weight => weight.Key.Value, static weight => weight.Value);
        SkeletonMergingUtil.ApplyBoneTransform(posed, poseSet, weights);
        Land(graph, posed);

        skeletonOutput.OutputSkeleton = posed;
        skeletonOutput.NeedsUpdateDependents = true;
        args.NotifyUpdated();
        return true;
    }

    public void Dispose()
    {
    }

    /// <summary>
    /// A lowest point at Y = -0.03 raises the hips by 0.03, and one at 0.02 lowers them by 0.02.
    /// Min skips null entries and is null only when no landing part has vertices; the hips then
    /// stay put.
    /// </summary>
    private static void Land(Graph graph, Skeleton posed)
    {
        if (posed.RootBone.GetBone(HipsBone) is { } hips && CalcPartsBoundsMinYAfterBake(graph, posed) is { } lowest)
            hips.Transform = hips.Transform with { Position = hips.Transform.Position - lowest * Vector3.UnitY };
    }

    // Clothes may hide a landing part by giving it an empty mesh, which has no lowest point.
    private static float? CalcPartsBoundsMinYAfterBake(Graph graph, Skeleton posed) =>
        GetLandingPartInstances(graph)
            .Select(part => graph.GetMesh(part.MeshId).GetSync().MeshBody)
            .Min(mesh => mesh is { Vertices.Length: > 0 } ? SkinningUtil.CalcBoundsAfterBake(mesh, posed).Min.Y : (float?)null);
}
