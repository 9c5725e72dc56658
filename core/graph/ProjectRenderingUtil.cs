using Kelvo.Engine.Animation;
using KelvoCore.Common.Algorithm;
using KelvoCore.Common.Types;
using KelvoCore.ModelIR.Context.State;

namespace KelvoCore.ModelGraph.Utils;

/// <summary>Reads the active part set of a graph, once its plug-ins have run, into a new avatar state.</summary>
public static class ProjectRenderingUtil
{
    /// <summary>
    /// Loads at once whatever is still missing. The caller owns the state; meshes and textures are shared with the graph.
    /// </summary>
    public static AvatarState Render(Graph graph, AnimatorController? animatorController) =>
        new(RenderSkeleton(graph), RenderPartInstances(graph), graph.ActivePartSet.Avatar, animatorController);

    /// <summary>A copy of the posed skeleton with the skeletons of all parts hung into it.</summary>
    public static Skeleton RenderSkeleton(Graph graph) => SkeletonMergingUtil.Render(
        graph.PosedSkeleton,
        graph.ActivePartSet.PartInstanceIds
            .SelectMany(id => graph.PartInstanceCollection.Get(id).AdditionalSkeletons)
            .Select(graph.GetSkeletonBody));

    private static OrderedDictionary<string, IPartState> RenderPartInstances(Graph graph)
    {
        var parts = new OrderedDictionary<string, IPartState>();
        try
        {
            foreach (var id in graph.ActivePartSet.PartInstanceIds.Distinct())
                AddPart(graph, graph.PartInstanceCollection.Get(id), parts);

            return parts;
        }
        catch
        {
            // Each state joins its owner before it takes a texture reference, so this gives back all that were taken.
            foreach (var part in parts.Values)
                part.Dispose();

            throw;
        }
    }

    private static void AddPart(Graph graph, ConcretePart part, OrderedDictionary<string, IPartState> parts)
    {
        // A strand too short to have a mesh stays out until it has one.
        if ((part.IsDummyPart ? new DummyMeshState() : RenderMesh(graph, part.MeshId)) is not { } mesh)
            return;

        var state = new DefaultPartState
        {
            Id = part.Id.Value,
            IsDummyPart = part.IsDummyPart,
            MeshState = mesh,
            AdditionalSkeletons = [.. part.AdditionalSkeletons.Select(graph.GetSkeletonBody)],
            AttachmentDelegates = part.AttachmentDelegates,
            BlendShapeValues = new Dictionary<string, float>(part.BlendShapeValues),
            ObjectNameOverride = part.ObjectNameOverride,
            CacheId = part.CacheId,
            Revision = part.Revision,
        };
        parts.Add(state.Id, state);
        if (part.IsDummyPart)
            return;

        foreach (var id in part.MaterialIds)
            AddMaterial(graph, graph.MaterialCollection.Get(id), state.MaterialStates);
    }

    private static IMeshState? RenderMesh(Graph graph, MeshId? id) =>
        graph.GetMesh(id).GetSync() is { MeshBody: { } mesh } node
            ? new DefaultMeshState { Mesh = mesh, CacheId = node.CacheId, Revision = node.Revision }
            : null;

    private static void AddMaterial(Graph graph, Material material, List<IMaterialState> materials)
    {
        var set = graph.ObjectSetCollection.Get(material.ParameterObjectSetId);
        var values = set.Values;
        var state = new DefaultMaterialState
        {
            Id = material.Id.Value,
            Name = material.Name,
            ShaderId = material.ShaderId.Value,
            RenderQueue = material.RenderQueue,
            ShaderKeywords = material.ShaderKeywords,
            ColorArrayParameters = values.Colors,
            FloatArrayParameters = values.Floats,
            MatrixArrayParameters = values.Matrices,
            VectorArrayParameters = values.Vectors,
            CacheId = material.CacheId,
            Revision = set.Revision,
        };
        materials.Add(state);
        state.TextureParameters.EnsureCapacity(set.Textures.Count);
        foreach (var (key, id) in set.Textures)
        {
            var texture = id is null ? null : graph.GetTexture(id).GetSync().TextureBody;
            texture?.IncrementReferenceCount();
            state.TextureParameters.Add(key.Value, new DefaultTextureState { Texture = texture });
        }
    }
}
