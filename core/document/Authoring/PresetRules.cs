/*
 * Checks the collection of a preset and describes each broken rule in a short phrase, without
 * changing the preset. FindProblems puts the results together: ids used more than once, ids that
 * are named but not present, textures without a source, hair materials without their own colours,
 * and strands and bone chains whose shape doesn't fit. The helpers each return phrases or, for the
 * chains, a yes or no. PartsOf and StrandsOf flatten the groups, so the checks for repeated and
 * for dangling ids see the same parts and strands.
 */
using KelvoCore.Common.SpecificTypes;
using KelvoCore.Common.TransferableTypes;

namespace KelvoCore.Authoring;

/// <summary>What the avatar's build and the hair colours rely on within one preset.</summary>
internal static class PresetRules
{
    /// <summary>
    /// An absolute distance in the units of the bone transforms, not a share of the bone's length;
    /// a distance of exactly this much already fails.
    /// </summary>
    private const float JointTolerance = 1e-4f;

    /// <summary>
    /// The collection expression runs the checks before it returns, so the caller gets a finished
    /// list, and an empty one means that no rule was broken.
    /// </summary>
    public static IEnumerable<string> FindProblems(Transferable preset)
    {
        var collection = preset.Collection;
        // An id gives one problem however often it is repeated: three uses produce a single
        // phrase.
        var repeatedIds = BuiltElementIds(collection).CountBy(id => id).Where(id => id.Value > 1);
        return
        [
            .. repeatedIds.Select(id => $"uses the element id {id.Key} twice"),
            .. DanglingIds(collection),
            .. collection.Common.Textures.Values
                .Where(texture => texture is { MergeKey: null, ImageIdOverride: null })
                .Select(texture => $"the texture {texture.Id} has neither an image nor a merge key"),
            .. Model.CollectHairMaterials(preset).SelectMany(id => MissingHairColors(collection, id)),
            .. collection.Addition.Hair.StrandGroups.SelectMany(group => group.ResolveStrands()).SelectMany(StrandProblems),
            .. collection.Addition.Hair.HairBoneGroups.Values
                .Where(chain => !AnchorsFitBones(collection, chain))
                .Select(chain => $"the anchor points of the chain {chain.Id} are not one anchor and the places of its bones"),
        ];
    }

    /// <summary>
    /// These kinds share one id space, so a material and a texture that are both called "a" count
    /// as a repeat. Keys of a single map can't collide among themselves; a repeat arises between
    /// kinds, or within the parts or the strands. Constants, images and global textures are left
    /// out.
    /// </summary>
    public static IEnumerable<string> BuiltElementIds(SpecificCollection collection) =>
    [
        .. collection.Common.Materials.Keys,
        .. collection.Common.Textures.Keys,
        .. PartsOf(collection).Select(part => part.Id),
        .. collection.Addition.Skeleton.Skeletons.Keys,
        .. collection.Addition.Hair.HairBoneGroups.Keys,
        .. StrandsOf(collection).Select(strand => strand.Id),
    ];

    /// <summary>
    /// Compares the ids that elements name with the keys of the map they must be found in.
    /// </summary>
    private static IEnumerable<string> DanglingIds(SpecificCollection collection)
    {
        var (common, addition) = (collection.Common, collection.Addition);
        var materials = common.Materials.Values;
        // Global textures are included because their images and layer colours are looked up in
        // Common too.
        var textures = common.Textures.Values.Concat(collection.Global.Textures.Values);
        var layers = textures.SelectMany(texture => texture.Modifiers).Select(layer => layer.Body);
        // Slots with another status are left out, since their value is not the id of a texture in
        // Common.
        var textureSlots = materials.SelectMany(material => material.TextureOverrideParameters.Values)
            .Where(slot => slot.Status == TextureParameterOverrideStatus.SpecificOverride);
        // DefaultIfEmpty keeps an embedded image without blob ids in the sequence; otherwise
        // SelectMany would yield nothing for it and the image would go unnoticed.
        var blobIds = common.Images.Values.Where(image => image.Type == ImageType.EmbeddedImage)
            .SelectMany(image => image.EmbeddedImage.BlobIds.Values.DefaultIfEmpty(""));
        var chains = addition.Hair.HairBoneGroups.Values;
        return
        [
            .. Missing("material", common.Materials.Keys, PartsOf(collection).SelectMany(part => part.OverrideMaterialIds)),
            .. Missing("colour", common.Colors.Keys, Named(material => material.ColorOverrideParameters)),
            .. Missing("number", common.Floats.Keys, Named(material => material.FloatOverrideParameters)),
            .. Missing("vector", common.Vectors.Keys, Named(material => material.VectorOverrideParameters)),
            .. Missing("matrix", common.Matrices.Keys, Named(material => material.MatrixOverrideParameters)),
            .. Missing("texture", common.Textures.Keys, textureSlots.Select(slot => slot.SpecificOverrideId)),
            .. Missing("image", common.Images.Keys, textures.Select(texture => texture.ImageIdOverride).OfType<string>()),
            .. Missing("image", common.Images.Keys, layers.SelectMany(layer => layer.ImageIds)),
            .. Missing("colour", common.Colors.Keys, layers.SelectMany(layer => layer.ColorIds)),
            .. Missing("blob", collection.Blob.Blobs.Keys, blobIds),
            .. Missing("width curve", common.Curves.Keys, StrandsOf(collection).Select(strand => strand.HairWidthCurveId)),
            .. Missing("skeleton", addition.Skeleton.Skeletons.Keys, chains.Select(chain => chain.AdditionalSkeletonId)),
            .. Missing("strand", StrandsOf(collection).Select(strand => strand.Id), chains.SelectMany(chain => chain.HairIds)),
        ];

        // A slot names a constant only while its status is Override, so other slots are skipped.
        IEnumerable<string> Named(Func<Material, IReadOnlyDictionary<string, ParameterOverride>> overrides) =>
            materials.SelectMany(material => overrides(material).Values)
                .Where(slot => slot.Status == NonRemovableOverrideStatus.Override)
                .Select(slot => slot.OverrideValueId);

        // Except works on sets: an id that five parts name but nobody defines is reported once per
        // call. The two image checks are separate calls and can each report the same id.
        static IEnumerable<string> Missing(string kind, IEnumerable<string> present, IEnumerable<string> named) =>
            named.Except(present).Select(id => $"lacks the {kind} \"{id}\"");
    }

    private static IEnumerable<string> MissingHairColors(SpecificCollection collection, string materialId)
    {
        // Without the material there are no parameters to look at, so this one problem replaces
        // the three possible ones about colours.
        if (!collection.Common.Materials.TryGetValue(materialId, out var material))
            return [$"lacks the material \"{materialId}\""];

        string[] keys = [HairMaterialColors.MainKey, HairMaterialColors.ShadeKey, HairMaterialColors.HighlightKey];
        // A parameter that the material doesn't have gives null, which differs from Override as
        // well, so absent and merely not overridden keys are both reported.
        return keys
            .Where(key => material.ColorOverrideParameters.GetValueOrDefault(key)?.Status != NonRemovableOverrideStatus.Override)
            .Select(key => $"the hair material {material.SharedElementInfo?.ResourceName} does not override {key}");
    }

    private static IEnumerable<string> StrandProblems(ResolvedStrand strand)
    {
        if (strand.ControlPoints.Count < 2)
            yield return $"the strand {strand.Id} has fewer than two points";
        if (strand.TextureWidthScale == 0)
            yield return $"the strand {strand.Id} has a texture width scale of 0";
    }

    /// <summary>The piece of hair between the first two points follows the head; each further piece follows one bone.</summary>
    private static bool AnchorsFitBones(SpecificCollection collection, HairBoneGroup chain)
    {
        // A missing skeleton is reported among the dangling ids.
        if (!collection.Addition.Skeleton.Skeletons.TryGetValue(chain.AdditionalSkeletonId, out var skeleton))
            return true;

        var places = new List<Vector3>();
        var toHead = Matrix4x4.Identity;
        // Follows only the first child of each bone, so a chain is read as a single line without
        // branches.
        for (var bone = skeleton.RootBone; bone is not null; bone = bone.Children.Values.FirstOrDefault())
        {
            // With row vectors the bone's own matrix stands left of its parents' product. If the
            // root is moved by (0, 1, 0) and its child by (0, -0.2, 0), unrotated and unscaled,
            // the places are (0, 1, 0) and (0, 0.8, 0).
            toHead = bone.Transform.GetLocalToWorld() * toHead;
            places.Add(toHead.Translation);
        }

        // Two bones need three anchors; the first has no bone and its position is not compared.
        // The count is checked as well because Zip stops at the shorter sequence and would let a
        // missing or surplus anchor pass.
        return chain.WeightAnchorPoints.Count == places.Count + 1
            && chain.WeightAnchorPoints.Skip(1).Zip(places, Vector3.Distance).All(distance => distance < JointTolerance);
    }

    private static IEnumerable<Part> PartsOf(SpecificCollection collection) =>
        collection.Base.PartGroups.Values.SelectMany(group => group.OverrideParts);

    /// <summary>
    /// Evaluated lazily: each enumeration resolves the strands of the groups again.
    /// </summary>
    private static IEnumerable<ResolvedStrand> StrandsOf(SpecificCollection collection) =>
        collection.Addition.Hair.StrandGroups.SelectMany(group => group.ResolveStrands());
}
