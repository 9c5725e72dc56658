using KelvoCore.ModelIR.Attachment;

namespace KelvoCore.ModelIR.Builder.Scene;

/// <summary>
/// The engine objects that a <see cref="SceneAvatarBuilder"/> keeps from build to build, by the states' cache ids.
/// </summary>
public sealed class BuildCache : IDisposable
{
    /// <summary>The revision of an entry that nothing has been built into yet; any state's is greater.</summary>
    internal const long NeverBuilt = long.MinValue;

    public OrderedDictionary<string, PartBuildCache> PartBuildCaches { get; } = [];
    public OrderedDictionary<string, MaterialBuildCache> MaterialBuildCaches { get; } = [];
    public OrderedDictionary<string, MeshBuildCache> MeshBuildCaches { get; } = [];

    /// <summary>Destroys and forgets all that a build has not asked for.</summary>
    public void Sweep(AccessedCacheList accessed, DetachedEventArgs detached)
    {
        Sweep(MaterialBuildCaches, accessed.MaterialBuildCaches, static material => material.Destroy());
        Sweep(MeshBuildCaches, accessed.MeshBuildCaches, static mesh => mesh.Destroy());
        Sweep(PartBuildCaches, accessed.PartBuildCaches, part => part.Destroy(detached));
    }

    public void Dispose()
    {
        Sweep(PartBuildCaches, [], static part => part.ForceDestroy());
        Sweep(MaterialBuildCaches, [], static material => material.Destroy());
        Sweep(MeshBuildCaches, [], static mesh => mesh.Destroy());
    }

    private static void Sweep<T>(OrderedDictionary<string, T> entries, HashSet<string> kept, Action<T> destroy)
    {
        for (var i = entries.Count - 1; i >= 0; i--)
        {
            var (id, entry) = entries.GetAt(i);
            if (kept.Contains(id))
                continue;

            entries.RemoveAt(i);
            destroy(entry);
        }
    }
}

/// <summary>The cache ids that one build has looked up.</summary>
public sealed class AccessedCacheList
{
    public HashSet<string> PartBuildCaches { get; } = [];
    public HashSet<string> MaterialBuildCaches { get; } = [];
    public HashSet<string> MeshBuildCaches { get; } = [];
}
