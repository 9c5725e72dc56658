/*
 * Reduces an avatar state to what its VRM file needs. Optimize assigns the parts to groups, lets
 * Destination sort each group's blend shapes into kept and baked ones, has PartOptimizationUtil do
 * the merging, and passes each merged part through IntegrateSubmeshes. Until the merge, a part is
 * known by its position in the one parts array, so that order must not change in between.
 */
using KelvoCore.Common.Types;
using KelvoCore.ModelIR.Context.State;
using KelvoCore.ModelIR.Optimizer.Utils;
using static KelvoCore.ModelIR.Optimizer.Utils.PartOptimizationUtil;

namespace Kelvo.Main.Character.Model;

/// <summary>
/// Decides what of an avatar is left in its VRM file: one part for all that has no blend shapes, blend shapes only for the
/// expressions, and no bones that merely shape the body.
/// </summary>
public static class VrmStateOptimizer
{
    /// <summary>
    /// Matched as ordinal prefixes of a shape's compat key. A shape that VrmModelUtil binds to an
    /// expression has to be kept here, because the binding throws when the mesh lacks it.
    /// </summary>
    private static readonly string[] ExpressionPrefixes =
        ["BlendShape.F00_Face", "BlendShape.M00_Face", "BlendShape.F00_EyeExtra", "BlendShape.M00_EyeExtra"];

    private static readonly string[] SecondaryBones =
    [
        "J_Sec_R_UpperArm", "J_Sec_L_UpperArm", "J_Sec_R_LowerArm", "J_Sec_L_LowerArm",
        "J_Sec_R_UpperLeg", "J_Sec_L_UpperLeg", "J_Sec_R_LowerLeg", "J_Sec_L_LowerLeg",
    ];

    /// <summary>Both states are the caller's to dispose.</summary>
    public static AvatarState Optimize(AvatarState state)
    {
        IPartState[] parts = [.. state.GetPartEntries().Select(entry => entry.PartState)];
        var mergedId = Guid.NewGuid().ToString("N");
        // With parts body, face and hair, of which only face has blend shapes, the groups are 0
        // and 2 under the new id, and 1 under its own name. Parts with blend shapes that share an
        // override name are merged too.
        var groups = parts.Index().GroupBy(member => MeshOf(member.Item).BlendShapes.Length == 0
            ? mergedId
            : member.Item.GetObjectNameOverride() ?? member.Item.GetId());
        // A human bone is kept even if its name contains _Adj_ or stands in SecondaryBones;
        // without an avatar the names alone decide.
        var humanBones = state.GetAvatar()?.HumanBoneMap.Values.ToHashSet() ?? [];
        var (merged, skeleton) = PartOptimizationUtil.Optimize(new PartOptimizationInfo
        {
            Parts = parts,
            Skeleton = state.GetSkeleton(),
            BonePreservePredicate = bone =>
                humanBones.Contains(bone) || !(bone.Contains("_Adj_") || SecondaryBones.Contains(bone)),
            DestinationParts =
                [.. groups.Select(group => Destination(group.Key, [.. group.Select(member => member.Index)], parts))],
        });

        var integrated = new OrderedDictionary<string, IPartState>();
        try
        {
            // IntegrateSubmeshes returns a new part in either case, so the merged ones are
            // disposed whatever happens. The new ones are disposed only on failure, since
            // otherwise the returned state holds them.
            foreach (var part in merged)
                integrated.Add($"{integrated.Count}", IntegrateSubmeshes(part));

            return new AvatarState(skeleton, integrated, state.GetAvatar(), state.GetAnimatorController());
        }
        catch
        {
            DisposeAll(integrated.Values);
            throw;
        }
        finally
        {
            DisposeAll(merged);
        }
    }

    /// <summary>
    /// A new part in which the submeshes of one topology and material are one. It takes over the mesh, and changes it.
    /// </summary>
    public static IPartState IntegrateSubmeshes(IPartState partState)
    {
        var mesh = MeshOf(partState);
        var materials = partState.GetMaterialStates();
        if (materials.Count == 0 || mesh.BlendShapes.Length > 0)
            return partState.CloneDeep();

        // Submesh i belongs to material i, so materials A, B, A of one topology give the groups
        // (0, 2) and (1). The list must be made now: the groups are read again for MaterialStates,
        // when mesh.Submeshes has been replaced and the old positions no longer apply.
        var groups = Enumerable.Range(0, materials.Count)
            .GroupBy(i => (mesh.Submeshes[i].MeshTopology, materials[i].GetId())).ToList();
        mesh.Submeshes = [.. groups.Select(group => new Submesh
        {
            SubmeshKey = Guid.NewGuid().ToString("N"),
            MeshTopology = group.Key.MeshTopology,
            Indices = [.. group.SelectMany(i => mesh.Submeshes[i].Indices)],
        })];
        var meshState = partState.GetMeshState();
        return new DefaultPartState
        {
            Id = partState.GetId(),
            MeshState = new DefaultMeshState { Mesh = mesh, CacheId = meshState.CacheId!, Revision = meshState.Revision + 1 },
            MaterialStates = groups.ConvertAll(group => materials[group.First()].CloneDeep()),
            AdditionalSkeletons = [.. partState.GetAdditionalSkeletons()],
            AttachmentDelegates = [.. partState.GetAttachmentDelegates()],
            CacheId = partState.CacheId,
            Revision = partState.Revision + 1,
        };
    }

    private static DestinationPartInfo Destination(string name, int[] members, IPartState[] parts)
    {
        // Each frame gives a key, so a shape with frames at 50 and 100 in member 2 gives two. If
        // it is baked, DistinctBy leaves one of them, and its weight becomes the part's current
        // value, or 0 if there is none.
        var shapes = members
            .SelectMany(member => MeshOf(parts[member]).BlendShapes
                .SelectMany(shape => shape.Frames.Select(frame => new BlendShapeKey(member, shape.CompatKey, frame.Weight))))
            .GroupBy(key => key.BlendShapeCompatKey)
            .ToLookup(keys => ExpressionPrefixes.Any(prefix => keys.Key.StartsWith(prefix, StringComparison.Ordinal)));

        // Any other blend shape stays for good as each member has it now.
        var baked = shapes[false].SelectMany(keys => keys.DistinctBy(key => key.SourceMeshIndex)).Select(key => key with
        {
            BlendShapeWeight = parts[key.SourceMeshIndex].GetBlendShapeValues()?.GetValueOrDefault(key.BlendShapeCompatKey) ?? 0,
        });
        // A kept shape retains all its frames, and members with the same compat key share one
        // entry.
        var kept = shapes[true].Select(keys => KeyValuePair.Create(keys.Key, keys.ToArray()));
        return new DestinationPartInfo(
            name, Array.ConvertAll(members, member => new PartReferenceInfo(member)), [.. baked], new(kept));
    }

    private static Mesh MeshOf(IPartState part) => part.GetMeshState().GetMesh();

    private static void DisposeAll(IEnumerable<IPartState> parts)
    {
        foreach (var part in parts)
            part.Dispose();
    }
}
