/*
 * Turns the hair of each preset into graph nodes and reuses those of earlier passes by strand id
 * and bone group id. Within a preset the bone groups come first, because they record which chain
 * of bones each strand follows, and the strand groups then read that record to fill the plug-in
 * parameters. A known strand keeps its nodes, and its plug-in is marked for update only when its
 * parameters differ. CleanupCache takes out the nodes of strands and groups that the last pass did
 * not ask for.
 */
using KelvoCore.Common.SpecificTypes;
using KelvoCore.ModelGraph;
using KelvoCore.ModelIR.Attachment.Scene;
using KelvoCore.Plugin;

namespace KelvoCore.Editing;

/// <summary>
/// Makes the nodes of the presets' hair: for each strand a plug-in that grows its mesh and a part that shows it, and for each
/// group of hair bones a dummy part that makes them swing.
/// </summary>
internal sealed class GraphHairBuilder(AccessedCacheListCollection accessedLists)
{
    private readonly NodeCache<StrandNodes> cache = new(accessedLists);
    private readonly NodeCache<ConcretePartId> boneGroupCache = new(accessedLists);

    /// <summary>
    /// One step for each group. Appends to <paramref name="built"/>, for each preset: bone groups, brush hair, procedural hair.
    /// </summary>
    public IEnumerable<object?> BuildHairsForModel(BuildPass pass, List<ConcretePartId> built)
    {
        foreach (var collection in pass.PresetCollections)
        {
            // Made anew for each preset, so a strand is matched only with bone groups of its own
            // collection.
            var chains = new Dictionary<string, HairChain>();
            // The copy keeps the enumeration valid if a group is added or removed while the caller
            // pauses between steps.
            foreach (var group in collection.Addition.Hair.HairBoneGroups.Values.ToArray())
            {
                built.Add(BuildHairBoneGroup(pass, collection, group, chains));
                yield return null;
            }

            foreach (var group in collection.Addition.Hair.StrandGroups.ToArray())
            {
                // BuildHairGroup is lazy; AddRange runs it to its end, so a whole group is built
                // within one step.
                built.AddRange(BuildHairGroup(pass, collection, group, chains));
                yield return null;
            }
        }
    }

    public void CleanupCache(Graph graph)
    {
        boneGroupCache.Sweep(graph.PartInstanceCollection.Remove);
        // A strand owns its part, mesh and plug-in, so they go together. Its material is left
        // alone, since it came from the material builder, which has a cleanup of its own.
        cache.Sweep(strand =>
        {
            graph.PartInstanceCollection.Remove(strand.Part.Id);
            graph.ProceduralMeshCollection.Remove(strand.MeshId);
            graph.PluginInstanceCollection.Remove(strand.Instance.Id);
        });
    }

    private ConcretePartId BuildHairBoneGroup(
        BuildPass pass, SpecificCollection collection, HairBoneGroup group, Dictionary<string, HairChain> chainsByStrand)
    {
        // The chain is built and recorded even when the group's part is already cached. Returning
        // earlier would leave the strands of a known group without a chain in this pass, and their
        // parameters would lose the bones. If two groups name the same strand, the later one wins.
        var chain = new HairChain(collection.Addition.Skeleton.Skeletons[group.AdditionalSkeletonId], group.WeightAnchorPoints);
        foreach (var strandId in group.HairIds)
            chainsByStrand[strandId] = chain;

        if (boneGroupCache.TryGet(group.Id, out var id))
            return id;

        var springs = new VRMSpringBoneAttachmentDelegate(HairSprings.SettingsFor(group, chain.BoneIds[0]));
        var part = new ConcretePart(new ConcretePartId(UniqueId.Next())) { IsDummyPart = true, AttachmentDelegates = [springs] };
        return boneGroupCache.Add(group.Id, pass.AddPart(part).Id);
    }

    private IEnumerable<ConcretePartId> BuildHairGroup(
        BuildPass pass, SpecificCollection collection, HairGroup group, Dictionary<string, HairChain> chainsByStrand)
    {
        // Most strands share their group's material, which is then set up only once.
        var materials = new Dictionary<string, MaterialId[]>();
        foreach (var strand in group.ResolveStrands())
        {
            if (!materials.TryGetValue(strand.MaterialId, out var material))
            {
                var element = collection.Common.Materials[strand.MaterialId];
                materials[strand.MaterialId] = material =
                    [pass.Builders.GraphMaterialBuilder.EnsureAndGetSpecificGraphId(pass, new(collection, element), [])];
            }

            // A strand that no bone group names gets a null chain here and so grows without bones.
            var part = BuildHair(pass, strand.Id, ParametersOf(strand, collection, chainsByStrand.GetValueOrDefault(strand.Id)));
            // Done also for a part from the cache, so a strand that changes its material gets the
            // new one without having its mesh grown again.
            part.Wear(material);
            yield return part.Id;
        }
    }

    /// <summary>
    /// Returns the same part for a strand id as long as its cache entry lives, whatever becomes of
    /// the parameters. A change replaces the plug-in's parameters and then marks the instance, so
    /// the mesh is grown anew when the graph's plug-ins next run.
    /// </summary>
    private ConcretePart BuildHair(BuildPass pass, string strandId, HairPluginParameterSet parameters)
    {
        if (!cache.TryGet(strandId, out var nodes))
            return cache.Add(strandId, CreateStrand(pass, parameters)).Part;

        if (!nodes.Plugin.HairishParameter.Equals(parameters))
        {
            nodes.Plugin.HairishParameter = parameters;
            nodes.Instance.MarkNeedsUpdate();
        }

        return nodes.Part;
    }

    /// <summary>
    /// The order follows the references: the mesh names the plug-in instance that puts it out, and
    /// the part names the mesh.
    /// </summary>
    private static StrandNodes CreateStrand(BuildPass pass, HairPluginParameterSet parameters)
    {
        var plugin = new HairPluginImplementation(parameters);
        var instance = PluginInstance.AddTo(pass.Graph, "Hair", plugin);
        var mesh = new ProceduralMesh(
            new ProceduralMeshId(UniqueId.Next()), pass.Graph, instance.Id, HairPluginImplementation.MeshOutputKey);
        var meshId = pass.Graph.ProceduralMeshCollection.Add(pass.Info, mesh);
        var part = new ConcretePart(new ConcretePartId(UniqueId.Next())) { MeshId = meshId };
        return new StrandNodes(plugin, instance, meshId, pass.AddPart(part));
    }

    /// <summary>
    /// The strand's own width and thickness and the scales of its group are passed on separately,
    /// not multiplied here. Joints, bone ids and bind poses come from one chain, so without a chain
    /// all three are null.
    /// </summary>
    private static HairPluginParameterSet ParametersOf(
        ResolvedStrand strand, SpecificCollection collection, HairChain? chain) => new()
        {
            TwistAmplitude = strand.TwistAmplitude,
            TwistDistortion = strand.TwistDistortion,
            DivisionCount = strand.DivisionCount,
            TextureHeightDistortion = strand.TextureHeightDistortion,
            WidthCurve = collection.Common.Curves[strand.HairWidthCurveId].Value,
            Width = strand.WidthScale,
            WidthScale = strand.GroupWidthScale,
            Thickness = strand.ThicknessScale,
            ThicknessScale = strand.GroupThicknessScale,
            CrossSection = strand.CrossSection,
            TextureOffsetX = strand.TextureOffsetX,
            TextureWidthScale = strand.TextureWidthScale,
            ControlPoints = strand.ControlPoints,
            Joints = chain?.Joints,
            BoneIds = chain?.BoneIds,
            Bindposes = chain?.Bindposes,
        };

    /// <summary>
    /// Plugin and Instance are both kept because new parameters go to the first, while the request
    /// for an update goes to the second.
    /// </summary>
    private sealed record StrandNodes(
        HairPluginImplementation Plugin, PluginInstance Instance, ProceduralMeshId MeshId, ConcretePart Part);
}
