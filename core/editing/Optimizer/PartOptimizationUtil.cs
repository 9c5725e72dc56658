using KelvoCore.Common.Algorithm;
using KelvoCore.Common.Types;
using KelvoCore.ModelIR.Context.State;

namespace KelvoCore.ModelIR.Optimizer.Utils;

/// <summary>Merges the parts of an avatar into fewer, larger ones for export, baked into the skeleton's pose.</summary>
public static partial class PartOptimizationUtil
{
    /// <summary>
    /// Changes nothing of the request. The new parts own clones of the materials, and are the caller's to dispose.
    /// </summary>
    /// <returns>One part for each destination, and the skeleton without the bones that were not to be preserved.</returns>
    public static (IPartState[] Parts, Skeleton Skeleton) Optimize(PartOptimizationInfo info)
    {
        var baked = Array.ConvertAll(info.Parts, part => SkinningUtil.Bake(part.GetMeshState().GetMesh(), info.Skeleton));
        var pruned = SkeletonOptimizationUtil.Optimize(info.Skeleton, info.BonePreservePredicate);
        var boneMap = GetBoneMap(info.Skeleton, pruned);

        // All that can fail comes before the first clone, which holds on to textures.
        var meshes = Array.ConvertAll(
            info.DestinationParts, destination => new MeshMerger(baked, destination).Merge(boneMap, pruned));
        return ([.. info.DestinationParts.Zip(meshes, (destination, mesh) => CreatePart(info, destination, mesh))], pruned);
    }

    /// <summary>Maps each bone to itself, or to its nearest ancestor that has survived.</summary>
    /// <exception cref="InvalidOperationException">The root has not.</exception>
    public static Dictionary<string, string> GetBoneMap(Skeleton originalSkeleton, Skeleton optimizedSkeleton)
    {
        var kept = new HashSet<string>();
        if (optimizedSkeleton.HasRootBone)
            Collect(optimizedSkeleton.RootBone);

        var map = new Dictionary<string, string>();
        Map(originalSkeleton.RootBone, null);
        return map;

        void Collect(Bone bone)
        {
            kept.Add(bone.Id);
            foreach (var child in bone.Children.Values)
                Collect(child);
        }

        void Map(Bone bone, string? keptAncestor)
        {
            var target = map[bone.Id] = kept.Contains(bone.Id) ? bone.Id
                : keptAncestor ?? throw new InvalidOperationException($"The root bone \"{bone.Id}\" cannot be removed.");
            foreach (var child in bone.Children.Values)
                Map(child, target);
        }
    }

    private static DefaultPartState CreatePart(PartOptimizationInfo info, DestinationPartInfo destination, Mesh mesh)
    {
        var sources = Array.ConvertAll(destination.SubmeshReferenceInfos, reference => info.Parts[reference.SourcePartIndex]);
        return new DefaultPartState
        {
            Id = destination.MeshName,
            MeshState = new DefaultMeshState { Mesh = mesh, CacheId = Guid.NewGuid().ToString("N"), Revision = 1 },
            MaterialStates = [.. sources.SelectMany(part => part.GetMaterialStates()).Select(material => material.CloneDeep())],
            AdditionalSkeletons = [.. sources.SelectMany(part => part.GetAdditionalSkeletons())],
            AttachmentDelegates = [.. sources.SelectMany(part => part.GetAttachmentDelegates())],
            CacheId = Guid.NewGuid().ToString("N"),
            Revision = 1,
        };
    }
}
