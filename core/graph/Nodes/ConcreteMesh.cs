/*
 * Loads a catalogue mesh on a synchronous restore and announces it in two ways: a flag that Graph
 * clears at the end of a plug-in pass, and a revision that only grows.
 */
using Kelvo.Engine;
using KelvoCore.Common.Algorithm;
using KelvoCore.Common.AssetTypes;
using KelvoCore.Restorable;
using Mesh = KelvoCore.Common.Types.Mesh;

namespace KelvoCore.ModelGraph;

/// <summary>The mesh of a catalogue asset. It never loads in the background.</summary>
public sealed class ConcreteMesh(ConcreteMeshId id, string meshAssetId) : RestorableNode, IMesh
{
    public ConcreteMeshId ConcreteMeshId => id;
    public string MeshAssetId => meshAssetId;
    public Mesh? MeshBody { get; private set; }
    public string CacheId { get; } = UniqueId.Next();
    public long Revision { get; private set; } = 1;
    public bool NeedsUpdateDependents { get; private set; }

    public override void RestoreResourcesSync(RestorationInfo info)
    {
        MeshBody = info.AssetStorage.GetAsset<MeshAsset, Pb.Mesh>(meshAssetId).Mesh;
        if (MisfitChannels.Empty(MeshBody) is { Count: > 0 } misfits)
            Log.Warning($"The mesh {meshAssetId} is used without {string.Join(", ", misfits)}, which do not fit its vertices.");

        // Reached only if the load did not throw, so a failed one leaves state, flag and revision
        // as they were; the first success takes the revision from 1 to 2.
        RestorationState = RestorationState.Restored;
        NeedsUpdateDependents = true;
        Revision++;
    }

    public void ClearNeedsUpdateDependents() => NeedsUpdateDependents = false;
}
