using Kelvo.Engine.Drawing;
using KelvoCore.Common;
using KelvoCore.Common.Types;

namespace KelvoCore.ModelGraph;

/// <summary>Where a plug-in reads from.</summary>
public sealed class PluginInput
{
    /// <summary>The id of the node that feeds the input; the plug-in checks its type.</summary>
    public object? Reference { get; set; }
}

/// <summary>Where a plug-in puts a result; a procedural node shows it to the rest of the graph.</summary>
public abstract class PluginOutput
{
    /// <summary>Raised by the plug-in with each new result, and cleared at the end of the same pass.</summary>
    public bool NeedsUpdateDependents { get; set; }
}

public sealed class PluginTextureOutput : PluginOutput
{
    public ReferenceCounted<GpuTexture>? OutputTexture { get; set; }
}

public sealed class PluginMeshOutput : PluginOutput
{
    public Mesh? OutputMesh { get; set; }

    /// <summary>The number of meshes that the plug-in has put here.</summary>
    public long Revision { get; set; }
}

public sealed class PluginSkeletonOutput : PluginOutput
{
    public Skeleton? OutputSkeleton { get; set; }
}
