using KelvoCore.Common.Engine;
using KelvoCore.Common.Types;
using KelvoCore.ModelGraph.Utils;
using KelvoCore.Restorable;

namespace KelvoCore.ModelGraph;

/// <summary>
/// The form between a character document and an avatar: typed nodes that last from one update to the next, so that only
/// what changed is computed again. Builders fill it, its plug-ins run, and <see cref="ProjectRenderingUtil"/> reads it out.
/// </summary>
public sealed class Graph : IDisposable
{
    private readonly List<PluginInstance> unfinishedPlugins = [];

    public NodeCollection<PartSetId, PartSet> PartSetCollection { get; } = new(static set => set.Id);
    public NodeCollection<ConcretePartId, ConcretePart> PartInstanceCollection { get; } = new(static part => part.Id);
    public NodeCollection<MaterialId, Material> MaterialCollection { get; } = new(static material => material.Id);
    public NodeCollection<ObjectSetId, ObjectSet> ObjectSetCollection { get; } = new(static set => set.Id);
    public PluginInstanceCollection PluginInstanceCollection { get; } = new();

    public RestorableCollection<ConcreteMeshId, ConcreteMesh> ConcreteMeshCollection { get; } =
        new(static mesh => mesh.ConcreteMeshId);

    public RestorableCollection<ProceduralMeshId, ProceduralMesh> ProceduralMeshCollection { get; } =
        new(static mesh => mesh.ProceduralMeshId);

    public RestorableCollection<ConcreteSkeletonId, ConcreteSkeleton> ConcreteSkeletonCollection { get; } =
        new(static skeleton => skeleton.ConcreteSkeletonId);

    public RestorableCollection<ProceduralSkeletonId, ProceduralSkeleton> ProceduralSkeletonCollection { get; } =
        new(static skeleton => skeleton.ProceduralSkeletonId);

    public RestorableCollection<ConcreteTextureId, ConcreteTexture> ConcreteTextureCollection { get; } =
        new(static texture => texture.ConcreteTextureId);

    public RestorableCollection<ProceduralTextureId, ProceduralTexture> ProceduralTextureCollection { get; } =
        new(static texture => texture.ProceduralTextureId);

    public PartSetId? ActivePartSetId { get; private set; }

    public PartSet ActivePartSet =>
        PartSetCollection.Get(ActivePartSetId ?? throw new InvalidOperationException("The graph has no active part set."));

    /// <summary>The active part set's base skeleton. It is replaced, never edited: another object means another pose.</summary>
    public Skeleton PosedSkeleton => GetSkeletonBody(ActivePartSet.BaseSkeletonId);

    /// <summary>
    /// True once a plug-in that the last pass left unfinished has all its textures: another pass would draw it.
    /// </summary>
    public bool CanResumePlugins => unfinishedPlugins.Count > 0 && unfinishedPlugins.Exists(CanResume);

    public bool IsLoadingTextures => ConcreteTextureCollection.Nodes.Any(static texture => texture.IsLoading);

    public void SetActivePartSet(PartSetId id) =>
        ActivePartSetId = PartSetCollection.Contains(id) ? id : throw new InvalidOperationException($"PartSetId {id} not found");

    public RestorableWrapper<ITexture> GetTexture(TextureId? textureId) => textureId switch
    {
        ConcreteTextureId id => ConcreteTextureCollection.Get(id).Cast<ITexture>(),
        ProceduralTextureId id => ProceduralTextureCollection.Get(id).Cast<ITexture>(),
        _ => throw NoSuchKind(textureId, nameof(textureId)),
    };

    public RestorableWrapper<IMesh> GetMesh(MeshId? meshId) => meshId switch
    {
        ConcreteMeshId id => ConcreteMeshCollection.Get(id).Cast<IMesh>(),
        ProceduralMeshId id => ProceduralMeshCollection.Get(id).Cast<IMesh>(),
        _ => throw NoSuchKind(meshId, nameof(meshId)),
    };

    public RestorableWrapper<ISkeleton> GetSkeleton(SkeletonId? skeletonId) => skeletonId switch
    {
        ConcreteSkeletonId id => ConcreteSkeletonCollection.Get(id).Cast<ISkeleton>(),
        ProceduralSkeletonId id => ProceduralSkeletonCollection.Get(id).Cast<ISkeleton>(),
        _ => throw NoSuchKind(skeletonId, nameof(skeletonId)),
    };

    /// <summary>
    /// Loads, side by side and in the background, the textures that plug-ins and materials read. The steps end when each has
    /// arrived or failed.
    /// </summary>
    public IEnumerable<object?> LoadTextures()
    {
        var inMaterials = ObjectSetCollection.SelectMany(static set => set.Textures.Values.OfType<ConcreteTextureId>());
        foreach (var id in PluginInstanceCollection.SelectMany(TextureInputsOf).Concat(inMaterials))
            ConcreteTextureCollection.Get(id).GetAsync(out _);

        while (IsLoadingTextures)
            yield return CoroutineUtil.Waiting;
    }

    /// <summary>
    /// The plug-in pass with a step for each plug-in. Broken off, it loses nothing: the next pass does what is left.
    /// </summary>
    /// <param name="sync">Whether a texture that is missing is loaded at once; otherwise its plug-in is left undone.</param>
    public IEnumerable<object?> StepPlugins(bool sync)
    {
        unfinishedPlugins.Clear();
        foreach (var plugin in PluginSchedulingUtil.Schedule(this))
        {
            if (!plugin.InvokeUpdate(sync))
                unfinishedPlugins.Add(plugin);

            yield return null;
        }

        // The change flags become revisions here, so they may be cleared only afterwards.
        foreach (var set in ObjectSetCollection)
            set.UpdateRevision(this);

        ClearAllNeedsUpdateDependents();
    }

    /// <summary>
    /// Runs the plug-ins without waiting for textures that still load; false when one of them had to be left undone.
    /// </summary>
    public bool UpdateAllPlugins()
    {
        RunPlugins(sync: false);
        return unfinishedPlugins.Count == 0;
    }

    /// <summary>Runs the plug-ins and loads at once whatever they need.</summary>
    public void UpdateAllPluginsSync() => RunPlugins(sync: true);

    public void Dispose()
    {
        unfinishedPlugins.Clear();
        ConcreteMeshCollection.Dispose();
        ConcreteTextureCollection.Dispose();
        PluginInstanceCollection.Dispose();
    }

    internal Skeleton GetSkeletonBody(SkeletonId id) =>
        GetSkeleton(id).GetSync().SkeletonBody
            ?? throw new InvalidOperationException($"Skeleton {id} has not been computed yet.");

    private void RunPlugins(bool sync)
    {
        foreach (var _ in StepPlugins(sync))
        {
        }
    }

    private void ClearAllNeedsUpdateDependents()
    {
        foreach (var texture in ConcreteTextureCollection.Nodes)
            texture.ClearNeedsUpdateDependents();
        foreach (var mesh in ConcreteMeshCollection.Nodes)
            mesh.ClearNeedsUpdateDependents();
        foreach (var set in ObjectSetCollection)
            set.ClearNeedsUpdateDependents();
        foreach (var plugin in PluginInstanceCollection)
            plugin.ClearNeedsUpdateDependents();
    }

    private bool CanResume(PluginInstance plugin) =>
        PluginInstanceCollection.Contains(plugin.Id) && TextureInputsOf(plugin).All(IsRestored);

    private static IEnumerable<ConcreteTextureId> TextureInputsOf(PluginInstance plugin) =>
        plugin.Inputs.Values.Select(static input => input.Reference).OfType<ConcreteTextureId>();

    private bool IsRestored(ConcreteTextureId id) =>
        ConcreteTextureCollection.Contains(id)
        && ConcreteTextureCollection.Get(id).UnsafeGetWithoutLoading().RestorationState == RestorationState.Restored;

    private static Exception NoSuchKind<TId>(TId? id, string parameter) where TId : class => id is null
        ? new ArgumentNullException(parameter, $"{parameter} cannot be null")
        : new InvalidOperationException($"Unknown child type of {typeof(TId).Name}: {id.GetType().Name}");
}
