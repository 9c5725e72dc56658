/*
 * Turns the parts of one build pass into part instances in the graph and keeps those instances
 * from pass to pass. BuildSpecificPartsForModel is lazy: the caller draws its steps, and each step
 * builds one base group, or all the remaining groups of one preset. For each part, BuildPartGroup
 * finds or makes the node, then gives it skeletons, mesh, materials and blend-shape weights,
 * fetching the first three from the other builders in the pass. CleanupCache belongs after the
 * last step, since it removes the instance of each part that the pass has not reached.
 */
using Kelvo.Engine;
using KelvoCore.Common.SpecificTypes;
using KelvoCore.ModelGraph;
using KelvoCore.ModelIR.Attachment.Scene;
using MaterialElement = KelvoCore.Common.SpecificTypes.Material;

namespace KelvoCore.Editing;

/// <summary>
/// Makes a part instance for every part that the document puts in place. A preset's part group with the merge key of a base
/// group gets none of its own: its parts lend their material parameters and blend-shape weights to the base parts of their keys.
/// </summary>
internal sealed class GraphPartBuilder(AccessedCacheListCollection accessedLists)
{
    /// <summary>
    /// Keyed by part element id. It holds the nodes themselves and not just their ids, because
    /// later passes write new values into the same instance.
    /// </summary>
    private readonly NodeCache<ConcretePart> cache = new(accessedLists);

    /// <summary>
    /// Builds the base parts, then those of the presets, and appends them to <paramref name="built"/> in that order.
    /// </summary>
    public IEnumerable<object?> BuildSpecificPartsForModel(BuildPass pass, List<ConcretePartId> built)
    {
        // The tables read the whole document here, on the first step, so all later steps of the
        // pass choose from the same overrides.
        var overrides = new PartOverrideTables(pass);
        PartGroup[] baseGroups = [.. pass.BaseCollection.Base.PartGroups.Values];
        foreach (var group in baseGroups)
        {
            // AddRange drains the lazy group at once, so a group is finished within one step and
            // the pause comes only after it.
            built.AddRange(BuildPartGroup(pass, overrides, new(pass.BaseCollection, group), PartsMergedInto(pass, group)));
            yield return null;
        }

        // Null keys are left out, so a preset group without a merge key is never found in this set
        // and still gets instances of its own.
        var mergeKeys = baseGroups.Select(static group => group.MergeKey).Where(static key => key is not null).ToHashSet();
        foreach (var collection in pass.PresetCollections)
        {
            // These groups are built without partners: presets lend to base parts, not to one
            // another's parts.
            foreach (var group in collection.Base.PartGroups.Values.Where(group => !mergeKeys.Contains(group.MergeKey)))
                built.AddRange(BuildPartGroup(pass, overrides, new(collection, group), []));

            yield return null;
        }
    }

    public void CleanupCache(Graph graph) => cache.Sweep(part => graph.PartInstanceCollection.Remove(part.Id));

    /// <summary>
    /// Collects the preset parts that may lend to a base group, in the order of the presets; that
    /// order later decides which blend-shape weight wins. A base group without a merge key gets an
    /// empty array, and partner parts without a key are dropped, so two nulls never count as a
    /// match.
    /// </summary>
    private static CollectionAssociated<Part>[] PartsMergedInto(BuildPass pass, PartGroup baseGroup) =>
    [
        .. from collection in pass.PresetCollections
        from partner in collection.Base.PartGroups.Values
        where baseGroup.MergeKey is not null && partner.MergeKey == baseGroup.MergeKey
        from part in partner.OverrideParts
        where part.MergeKey is not null
        select new CollectionAssociated<Part>(collection, part),
    ];

    private IEnumerable<ConcretePartId> BuildPartGroup(
        BuildPass pass, PartOverrideTables overrides,
        CollectionAssociated<PartGroup> group, CollectionAssociated<Part>[] partners)
    {
        // What is set inside this loop is worked out again in each pass, for known nodes as well.
        // Asking the other builders again also matters for its own sake: it marks their items as
        // in use, and their sweep would otherwise remove them.
        foreach (var part in group.Data.OverrideParts)
        {
            // Partners all have a merge key, so a part without one matches none of them.
            var merged = Array.FindAll(partners, partner => partner.Data.MergeKey == part.MergeKey);
            var node = cache.TryGet(part.Id, out var known) ? known : cache.Add(part.Id, pass.AddPart(CreatePart(pass, part)));
            node.PartCategories = Array.ConvertAll(part.Asset.PartCategories, static category => new PartCategory(category));
            node.AdditionalSkeletons = Array.ConvertAll<string, SkeletonId>(
                part.Asset.AdditionalSkeletonIds, id => pass.Builders.GraphSkeletonBuilder.EnsureAndGetDefaultGraphId(pass, id));
            SetMesh(node, pass.Builders.GraphMeshBuilder.EnsureAndGetDefaultGraphId(pass, overrides.MeshIdFor(part.Asset)));
            var slots = part.MaterialOverrides.Keys;
            node.Wear([.. slots.Select(slot => BuildMaterial(pass, new(group.Collection, part), slot, merged))]);
            // Later sources win: first the presets' override table, then the part's own weights,
            // then those of merged partners. With 0.2, 0.5 and 0.8 for one name the result is 0.8;
            // without the partner it is 0.5.
            SetBlendShapeValues(node, overrides.BlendShapeValuesFor(group.Data.MergeKey, part.MergeKey)
                .Concat(part.BlendShapeValues)
                .Concat(merged.SelectMany(static partner => partner.Data.BlendShapeValues)));
            yield return node.Id;
        }
    }

    /// <summary>
    /// Runs only when the cache has no node for the part, so the name and the attachments stay as
    /// they were at the first build.
    /// </summary>
    private static ConcretePart CreatePart(BuildPass pass, Part part) => new(new ConcretePartId(UniqueId.Next()))
    {
        // Only a null override falls back to the asset's name; an empty string is kept as the
        // name.
        ObjectNameOverride = part.ObjectNameOverride ?? part.Asset.ObjectName,
        AttachmentDelegates =
        [
            .. part.Asset.SerializedAttachmentDelegateIds
                .Select(id => pass.Info.AssetStorage.GetAsset<SerializableAttachment, Pb.Attachment>(id).VrmSpringBoneAttachment)
                .OfType<SerializableVRMSpringBoneAttachmentSettings>()
                .Select(static settings => new VRMSpringBoneAttachmentDelegate(settings)),
        ],
    };

    /// <summary>
    /// The part's own status for the slot picks the node: the one shared by all users of the asset,
    /// or one for this material element. Partners contribute only where they override the same
    /// slot; one that lacks the slot yields null, which fails the comparison and leaves it out.
    /// </summary>
    private static MaterialId BuildMaterial(
        BuildPass pass, CollectionAssociated<Part> part, string slot, CollectionAssociated<Part>[] merged)
    {
        var builder = pass.Builders.GraphMaterialBuilder;
        CollectionAssociated<MaterialElement>[] mergeMaterials =
        [
            .. from partner in merged
            where partner.Data.MaterialOverrides.GetValueOrDefault(slot)?.Status == NonRemovableOverrideStatus.Override
            select MaterialOf(partner, slot),
        ];
        return part.Data.MaterialOverrides[slot].Status switch
        {
            NonRemovableOverrideStatus.UseDefault =>
                builder.EnsureAndGetDefaultGraphId(pass, part.Data.Asset.MaterialIds[slot], mergeMaterials),
            NonRemovableOverrideStatus.Override =>
                builder.EnsureAndGetSpecificGraphId(pass, MaterialOf(part, slot), mergeMaterials),
            var status => throw new InvalidOperationException($"Unknown NonRemovableOverrideStatus: {(int)status}"),
        };
    }

    /// <summary>
    /// Looks the element up in the collection that the part came from, as a partner's id belongs to
    /// its preset and not to the base. Callers check first that the slot's status is Override.
    /// </summary>
    private static CollectionAssociated<MaterialElement> MaterialOf(CollectionAssociated<Part> part, string slot) =>
        new(part.Collection, part.Collection.Common.Materials[part.Data.MaterialOverrides[slot].OverrideValueId]);

    private static void SetMesh(ConcretePart node, MeshId meshId)
    {
        // Compared before the assignment below, so a part that keeps its mesh is not marked as
        // updated.
        if (node.MeshId != meshId)
            node.MarkUpdated();

        node.MeshId = meshId;
    }

    /// <summary>
    /// Merges by name through the indexer, so a repeated name replaces the earlier weight instead
    /// of throwing.
    /// </summary>
    private static void SetBlendShapeValues(ConcretePart node, IEnumerable<KeyValuePair<string, float>> laterWins)
    {
        var values = new Dictionary<string, float>();
        foreach (var (name, weight) in laterWins)
            values[name] = weight;

        // The old dictionary stays when nothing differs noticeably. Each comparison is therefore
        // with the weights last applied, and many tiny changes add up until they count as one.
        if (CheckBlendShapeSame(node.BlendShapeValues, values))
            return;

        node.BlendShapeValues = values;
        node.MarkUpdated();
    }

    /// <summary>
    /// Equal counts and every old name found among the new ones mean the same set of names. A name
    /// added with weight 0 still counts as a change, because the counts differ.
    /// </summary>
    private static bool CheckBlendShapeSame(Dictionary<string, float> oldValues, Dictionary<string, float> newValues) =>
        oldValues.Count == newValues.Count
        && oldValues.All(old => newValues.TryGetValue(old.Key, out var weight) && MathUtil.Approximately(old.Value, weight));
}
