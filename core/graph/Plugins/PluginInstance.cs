namespace KelvoCore.ModelGraph;

/// <summary>One plug-in at work in a graph: its implementation, joined with named inputs and outputs.</summary>
public sealed class PluginInstance(PluginInstanceId id, PluginId pluginId, Graph project, IPluginImplementation implementation)
    : IDisposable
{
    public PluginInstanceId Id => id;
    public PluginId PluginId => pluginId;
    public Graph Project => project;
    public IPluginImplementation PluginImplementation => implementation;
    public Dictionary<PluginInputKey, PluginInput> Inputs { get; } = [];
    public Dictionary<PluginTextureOutputKey, PluginTextureOutput> TextureOutputs { get; } = [];
    public Dictionary<PluginMeshOutputKey, PluginMeshOutput> MeshOutputs { get; } = [];
    public Dictionary<PluginSkeletonOutputKey, PluginSkeletonOutput> SkeletonOutputs { get; } = [];

    /// <summary>True until the implementation has computed its outputs, and again after <see cref="MarkNeedsUpdate"/>.</summary>
    public bool NeedsUpdate { get; private set; } = true;

    /// <summary>
    /// Initializes a new instance of <paramref name="implementation"/> and adds it to the graph, its inputs still empty.
    /// </summary>
    public static PluginInstance AddTo(Graph graph, string pluginId, IPluginImplementation implementation)
    {
        var instance = new PluginInstance(new PluginInstanceId(UniqueId.Next()), new PluginId(pluginId), graph, implementation);
        instance.InvokeInitialize();
        graph.PluginInstanceCollection.Add(instance);
        return instance;
    }

    public void InvokeInitialize() => implementation.Initialize(new PluginImplementationArgs(this));

    public bool InvokeUpdate(bool sync) => implementation.Update(new PluginImplementationArgs(this), sync);

    /// <summary>To be called after changing a parameter of the implementation.</summary>
    public void MarkNeedsUpdate() => NeedsUpdate = true;

    /// <summary>Feeds an input from the node <paramref name="nodeId"/>; a change of source marks the instance.</summary>
    public void Connect(PluginInputKey key, object nodeId)
    {
        var input = Inputs[key];
        if (nodeId.Equals(input.Reference))
            return;

        input.Reference = nodeId;
        MarkNeedsUpdate();
    }

    public void ClearNeedsUpdateDependents()
    {
        foreach (var output in TextureOutputs.Values)
            output.NeedsUpdateDependents = false;
        foreach (var output in MeshOutputs.Values)
            output.NeedsUpdateDependents = false;
        foreach (var output in SkeletonOutputs.Values)
            output.NeedsUpdateDependents = false;
    }

    public void Dispose() => implementation.Dispose();

    internal void OnUpdateNotified() => NeedsUpdate = false;
}
