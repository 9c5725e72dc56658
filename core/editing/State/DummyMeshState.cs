using KelvoCore.Common.Types;

namespace KelvoCore.ModelIR.Context.State;

/// <summary>The empty mesh of a dummy part.</summary>
public sealed class DummyMeshState : IMeshState
{
    private readonly Mesh mesh = new();

    public string? CacheId => null;
    public long Revision => 0;

    public Mesh GetMesh() => mesh;
}
