using KelvoCore.Common.Types;

namespace KelvoCore.ModelIR.Context.State;

/// <summary>A mesh state made of plain values.</summary>
public sealed class DefaultMeshState : IMeshState
{
    public required Mesh Mesh { get; set; }
    public required string CacheId { get; set; }
    public long Revision { get; set; }

    public Mesh GetMesh() => Mesh;
}
