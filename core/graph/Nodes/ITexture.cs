using Kelvo.Engine.Drawing;
using KelvoCore.Common;
using KelvoCore.Restorable;

namespace KelvoCore.ModelGraph;

/// <summary>A texture node, loaded from an image or drawn by a plug-in.</summary>
public interface ITexture : IRestorable
{
    /// <summary>A view of the node's own reference, null until it has been loaded. Whoever keeps it takes a reference.</summary>
    ReferenceCounted<GpuTexture>? TextureBody { get; }

    /// <inheritdoc cref="IMesh.NeedsUpdateDependents"/>
    bool NeedsUpdateDependents { get; }
}
