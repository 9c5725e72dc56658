using KelvoCore.ModelGraph;
using KelvoCore.Plugin;

namespace KelvoCore.Editing;

/// <summary>
/// The nodes that last as long as the graph: its part set, and the base skeleton with the plug-in that poses it.
/// </summary>
internal sealed class BodyRig
{
    private readonly ObjectSet weights = new(new ObjectSetId(UniqueId.Next()));
    private readonly PluginInstance poser;
    private readonly PartSet partSet;
    private (ConcretePartId, MeshId?)[] landingParts = [];

    public BodyRig(BuildPass pass)
    {
        var graph = pass.Graph;
        var recipe = pass.Model.Recipe;
        var baseSkeleton = pass.AddSkeleton(recipe.BaseSkeleton);
        graph.ObjectSetCollection.Add(weights);

        poser = PluginInstance.AddTo(graph, "BoneTransform", new BoneTransformPluginImplementation(recipe.BoneTransformPoseSet));
        poser.Connect(BoneTransformPluginImplementation.SkeletonInputKey, baseSkeleton);
        poser.Connect(BoneTransformPluginImplementation.ParameterInputKey, weights.Id);
        var posedSkeleton = new ProceduralSkeleton(
            new ProceduralSkeletonId(UniqueId.Next()), graph, poser.Id, BoneTransformPluginImplementation.SkeletonOutputKey);

        partSet = new PartSet(
            new PartSetId(UniqueId.Next()), graph.ProceduralSkeletonCollection.Add(pass.Info, posedSkeleton), recipe.Avatar);
        graph.PartSetCollection.Add(partSet);
        graph.SetActivePartSet(partSet.Id);
    }

    public void Update(BuildPass pass, List<ConcretePartId> parts)
    {
        partSet.PartInstanceIds.Clear();
        partSet.PartInstanceIds.AddRange(parts);
        UpdateWeights(pass);
        UpdateLanding(pass.Graph);
    }

    private void UpdateWeights(BuildPass pass)
    {
        // A weight that has left the document goes back to 0, which poses as if it had never been there.
        var values = weights.Floats.Keys.ToDictionary(static key => key.Value, static _ => 0f);
        foreach (var collection in pass.Collections)
        {
            foreach (var (name, value) in collection.Global.BoneTransformParameters)
                values[name] = value;
        }

        foreach (var (name, value) in values)
            weights.Set(new ObjectSetFloatKey(name), value);
    }

    // Other shoes have another sole, so the body is stood on the floor again.
    private void UpdateLanding(Graph graph)
    {
        (ConcretePartId, MeshId?)[] current =
            [.. BoneTransformPluginImplementation.GetLandingPartInstances(graph).Select(static part => (part.Id, part.MeshId))];
        if (!current.SequenceEqual(landingParts))
            poser.MarkNeedsUpdate();

        landingParts = current;
    }
}
