namespace KelvoCore.ModelGraph;

/// <summary>A shader with its settings; the values of its parameters are kept in an <see cref="ObjectSet"/>.</summary>
public sealed class Material(MaterialId id)
{
    public MaterialId Id => id;
    public string Name { get; init; } = "";
    public required ShaderId ShaderId { get; init; }
    public int RenderQueue { get; init; }
    public string[] ShaderKeywords { get; init; } = [];
    public required ObjectSetId ParameterObjectSetId { get; init; }

    /// <inheritdoc cref="IMesh.CacheId"/>
    public string CacheId { get; } = UniqueId.Next();

    public long GetRevision(Graph graph) => graph.ObjectSetCollection.Get(ParameterObjectSetId).Revision;
}
