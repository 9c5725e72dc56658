namespace KelvoCore.ModelGraph;

/// <summary>What an implementation sees of its instance during one call. The maps are the instance's own.</summary>
public readonly struct PluginImplementationArgs(PluginInstance instance)
{
    public Graph Project => instance.Project;
    public Dictionary<PluginInputKey, PluginInput> Inputs => instance.Inputs;
    public Dictionary<PluginTextureOutputKey, PluginTextureOutput> TextureOutputs => instance.TextureOutputs;
    public Dictionary<PluginMeshOutputKey, PluginMeshOutput> MeshOutputs => instance.MeshOutputs;
    public Dictionary<PluginSkeletonOutputKey, PluginSkeletonOutput> SkeletonOutputs => instance.SkeletonOutputs;

    /// <summary>The instance was new or marked when the call began.</summary>
    public bool NeedsUpdate { get; } = instance.NeedsUpdate;

    /// <summary>Reports that the outputs are current.</summary>
    public void NotifyUpdated() => instance.OnUpdateNotified();
}
