using KelvoCore.Common.Types;
using KelvoCore.Restorable;

namespace KelvoCore.ModelGraph;

/// <summary>A mesh node, loaded from an asset or computed by a plug-in.</summary>
public interface IMesh : IRestorable
{
    /// <summary>Null until it has been loaded or computed.</summary>
    Mesh? MeshBody { get; }

    /// <summary>The identity under which consumers keep what they built from the node; it never changes.</summary>
    string CacheId { get; }

    /// <summary>Grows whenever the content changes.</summary>
    long Revision { get; }

    /// <summary>The content has changed since the last plug-in pass.</summary>
    bool NeedsUpdateDependents { get; }
}
