/*
 * Turns a mesh state into an engine mesh, kept in the shared BuildCache under the state's CacheId.
 * When the state's revision is ahead, Build has Fill write the source mesh into the cache's spare
 * mesh and then swaps it in. PartBuildUtil compares the returned mesh with the renderer's to see
 * whether it must bind again.
 */
using Kelvo.Engine;
using Kelvo.Engine.Drawing;
using KelvoCore.Common.Types;
using KelvoCore.ModelIR.Context.State;
using BlendShape = KelvoCore.Common.Types.BlendShape;

namespace KelvoCore.ModelIR.Builder.Scene.Utils;

/// <summary>Keeps the engine mesh of one mesh state.</summary>
public static class MeshBuildUtil
{
    /// <summary>
    /// A mesh that the engine refuses is logged and tried again in the next build; the one before stays meanwhile.
    /// </summary>
    public static GpuMesh Build(BuildCache buildCache, AccessedCacheList accessed, IMeshState meshState)
    {
        // DummyMeshState has a null id and must not get here; PartBuildUtil asks only for parts
        // that have a renderer.
        var id = meshState.CacheId
            ?? throw new ArgumentException("A mesh without a cache id cannot be built.", nameof(meshState));
        if (!buildCache.MeshBuildCaches.TryGetValue(id, out var cache))
            buildCache.MeshBuildCaches[id] = cache = new MeshBuildCache();

        accessed.MeshBuildCaches.Add(id);
        if (cache.Revision >= meshState.Revision)
            return cache.Current;

        try
        {
            // Filling the spare keeps a failure halfway through away from the mesh on show. The
            // revision moves only with the swap.
            Fill(cache.Spare, meshState.GetMesh());
            cache.Swap(meshState.Revision);
        }
        catch (Exception exception)
        {
            Log.Error($"The mesh {id} could not be built: {exception.Message}");
        }

        return cache.Current;
    }

    public static void BuildBlendShapes(GpuMesh mesh, BlendShape[] blendShapes)
    {
        // Clearing first keeps shapes from piling up on a reused mesh. Frames with the same
        // PhysicalKey form one shape, and PartBuildUtil later finds its index by that key.
        mesh.ClearBlendShapes();
        foreach (var shape in blendShapes)
        {
            foreach (var frame in shape.Frames)
                mesh.AddBlendShapeFrame(
                    shape.PhysicalKey, frame.Weight, frame.DeltaVertices, frame.DeltaNormals, frame.DeltaTangents);
        }
    }

    /// <summary>Vertex colours are left out: the avatars' shaders have no use for them.</summary>
    private static void Fill(GpuMesh mesh, Mesh source)
    {
        mesh.Clear();
        mesh.Vertices = source.Vertices;
        mesh.Normals = source.Normals;
        mesh.Tangents = source.Tangents;
        // The array position is the channel: UV goes to 0, UV8 to 7.
        Vector2[][] uvs = [source.UV, source.UV2, source.UV3, source.UV4, source.UV5, source.UV6, source.UV7, source.UV8];
        for (var channel = 0; channel < uvs.Length; channel++)
            mesh.SetUv(channel, uvs[channel]);

        mesh.BoneWeights = source.BoneWeights;
        BuildBlendShapes(mesh, source.BlendShapes);
        MeshSubmeshConversionUtil.SetSubmeshesToEngine(mesh, source.Submeshes);
        mesh.BindPoses = source.Bindposes;
        mesh.Bounds = source.Bounds;
    }
}
