using Kelvo.Engine.Drawing;
using KelvoCore.Common;

namespace KelvoCore.ModelGraph;

/// <summary>Shows the texture output of a plug-in instance to the rest of the graph.</summary>
public sealed class ProceduralTexture(
    ProceduralTextureId id, Graph project, PluginInstanceId producer, PluginTextureOutputKey outputKey)
    : ProceduralNode(project, producer), ITexture
{
    public ProceduralTextureId ProceduralTextureId => id;
    public ReferenceCounted<GpuTexture>? TextureBody => Output.OutputTexture;
    public bool NeedsUpdateDependents => Output.NeedsUpdateDependents;

    private PluginTextureOutput Output => Producer.TextureOutputs[outputKey];
}
