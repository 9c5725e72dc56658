namespace KelvoCore.ModelGraph;

/// <summary>A node that holds nothing itself: each read goes to an output of the plug-in instance that produces it.</summary>
public abstract class ProceduralNode(Graph project, PluginInstanceId pluginInstanceId) : RestorableNode
{
    public PluginInstanceId PluginInstanceId => pluginInstanceId;

    protected PluginInstance Producer => project.PluginInstanceCollection.Get(pluginInstanceId);
}
