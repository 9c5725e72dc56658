using KelvoCore.Common.Types;

namespace KelvoCore.ModelGraph;

/// <summary>Shows the mesh output of a plug-in instance to the rest of the graph.</summary>
public sealed class ProceduralMesh(ProceduralMeshId id, Graph project, PluginInstanceId producer, PluginMeshOutputKey outputKey)
    : ProceduralNode(project, producer), IMesh
{
    public ProceduralMeshId ProceduralMeshId => id;
    public string CacheId { get; } = UniqueId.Next();
    public Mesh? MeshBody => Output.OutputMesh;
    public long Revision => Output.Revision;
    public bool NeedsUpdateDependents => Output.NeedsUpdateDependents;

    private PluginMeshOutput Output => Producer.MeshOutputs[outputKey];
}
