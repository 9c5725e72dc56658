using KelvoCore.Common.Types;

namespace KelvoCore.ModelIR.Context.State;

/// <summary>The mesh of a part, shared with whoever made the state.</summary>
public interface IMeshState
{
    /// <summary>The identity under which a builder keeps the engine mesh; null for a dummy part's.</summary>
    string? CacheId { get; }

    /// <inheritdoc cref="IPartState.Revision"/>
    long Revision { get; }

    Mesh GetMesh();
}
