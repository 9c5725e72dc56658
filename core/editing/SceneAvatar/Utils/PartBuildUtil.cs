/*
 * Makes or refreshes the scene object of one part and binds its renderer to mesh, materials, bones
 * and blend-shape weights. The skeleton must be built first, since the bones are looked up in its
 * SkeletonStructure. Build asks MeshBuildUtil and MaterialBuildUtil on each run, but assigns their
 * results only when the part is stale or its mesh object has changed.
 */
using Kelvo.Engine;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;
using KelvoCore.Common.ScriptableObjects;
using KelvoCore.Common.Types;
using KelvoCore.ModelIR.Context.State;

namespace KelvoCore.ModelIR.Builder.Scene.Utils;

/// <summary>Keeps the object and the renderer of one part.</summary>
public static class PartBuildUtil
{
    public static SceneObject Build(
        BuildCache buildCache, AccessedCacheList accessed, ShaderLibrary shaderLibrary, SceneObject target, IPartState partState,
        SkeletonStructure skeletonStructure, bool skeletonTopologyUpdated)
    {
        // The target, name and dummy flag count only when the entry is made; later builds reuse
        // the object as it is.
        if (!buildCache.PartBuildCaches.TryGetValue(partState.CacheId, out var cache))
            buildCache.PartBuildCaches[partState.CacheId] = cache = Create(target, partState);

        accessed.PartBuildCaches.Add(partState.CacheId);
        // A bone that came or went makes the renderer's bone list outdated, even with the part and
        // cache both at revision 3.
        var isStale = skeletonTopologyUpdated || cache.Revision < partState.Revision;
        if (cache.CachedRenderer is { } renderer)
        {
            // Meshes and materials go by revisions of their own, and would be swept if they were not asked for.
            var mesh = MeshBuildUtil.Build(buildCache, accessed, partState.GetMeshState());
            var states = partState.GetMaterialStates();
            var materials = new RenderMaterial?[states.Count];
            for (var i = 0; i < materials.Length; i++)
                materials[i] = MaterialBuildUtil.Build(buildCache, accessed, shaderLibrary, states[i]);

            // A material refilled in place needs no assignment, but a changed list of materials
            // shows only if the part's revision rises too. A new mesh object also needs new
            // weights, as their indices belong to it.
            if (isStale || renderer.Mesh != mesh)
            {
                var source = partState.GetMeshState().GetMesh();
                renderer.Bones = skeletonStructure.GetBoneTransforms(source.BoneNames);
                renderer.Mesh = mesh;
                renderer.Materials = materials;
                // The renderer gets a copy; the cached array stays apart as the rest weights that
                // FaceBuildUtil reads. Null values leave both as they are.
                if (partState.GetBlendShapeValues() is { } values)
                    renderer.BlendShapeWeights = [.. cache.BlendShapeWeights = WeightsByIndex(values, source, mesh)];
            }
        }

        // Dummy parts come here too. The revision is set last, so an exception above leaves the
        // old one in place.
        if (isStale)
        {
            cache.AttachmentDelegates = [.. partState.GetAttachmentDelegates()];
            cache.Revision = partState.Revision;
        }

        return cache.CachedSceneObject;
    }

    private static PartBuildCache Create(SceneObject target, IPartState partState)
    {
        var part = new SceneObject(partState.GetObjectNameOverride() ?? partState.GetId()) { Layer = target.Layer };
        part.SetParent(target, keepWorldPose: true);
        return new PartBuildCache(
            part, partState.GetIsDummyPart() ? null : part.AddComponent(new SkinnedRenderer { UpdateWhenOffscreen = true }));
    }

    private static float[] WeightsByIndex(IReadOnlyDictionary<string, float> values, Mesh source, GpuMesh mesh)
    {
        // Shapes without a value stay at 0: with three shapes, a value of 40 for the last gives
        // [0, 0, 40]. Unknown keys only log a warning, and NaN or infinity becomes 0.
        var weights = new float[mesh.BlendShapes.Count];
        foreach (var (key, weight) in values)
        {
            if (Array.Find(source.BlendShapes, shape => shape.CompatKey == key) is not { } shape)
                Log.Warning($"BlendShape compatKey: {key} not found");
            else if (mesh.IndexOfBlendShape(shape.PhysicalKey) is >= 0 and var index)
                weights[index] = float.IsFinite(weight) ? weight : 0;
            else
                Log.Warning($"BlendShape physicalKey: {shape.PhysicalKey} not found");
        }

        return weights;
    }
}
