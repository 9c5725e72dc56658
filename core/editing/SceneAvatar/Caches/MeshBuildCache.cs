using Kelvo.Engine.Drawing;

namespace KelvoCore.ModelIR.Builder.Scene;

/// <summary>Two engine meshes that take turns, so that a fill that fails never spoils the one on show.</summary>
public sealed class MeshBuildCache
{
    public GpuMesh Current { get; private set; } = new() { IsDynamic = true };

    public GpuMesh Spare { get; private set; } = new() { IsDynamic = true };

    public long Revision { get; private set; } = BuildCache.NeverBuilt;

    /// <summary>Makes the spare mesh, now filled with that revision, the current one.</summary>
    public void Swap(long revision)
    {
        (Current, Spare) = (Spare, Current);
        Revision = revision;
    }

    public void Destroy()
    {
        Current.Destroy();
        Spare.Destroy();
    }
}
