namespace KelvoCore.ModelGraph;

/// <summary>The plug-in instances of a graph.</summary>
public sealed class PluginInstanceCollection() : NodeCollection<PluginInstanceId, PluginInstance>(static instance => instance.Id)
{
    /// <summary>Removes and disposes an instance, which must be there.</summary>
    public override void Remove(PluginInstanceId id) => base.Remove(Get(id).Id);
}
