using KelvoCore.Common.AssetTypes;
using KelvoCore.Common.Types;

namespace KelvoCore.Common.Algorithm;

/// <summary>Makes an avatar's skeleton: hangs the parts' skeletons into the base one, and poses it by parameters.</summary>
public static class SkeletonMergingUtil
{
    public static Skeleton Render(Skeleton baseSkeleton, IEnumerable<Skeleton> additionalSkeletons) =>
        new() { RootBone = MergeSkeletons(baseSkeleton, additionalSkeletons) };

    /// <summary>
    /// A copy of the base tree with copies of the others hung in, in order, so that one may hang under an earlier one.
    /// A skeleton whose parent bone is not there, or already has a child of its root's id, is left out.
    /// </summary>
    public static Bone MergeSkeletons(Skeleton baseSkeleton, IEnumerable<Skeleton> additionalSkeletons)
    {
        var root = baseSkeleton.RootBone.CloneDeep();
        foreach (var additional in additionalSkeletons)
            MergeSkeletonAux(root, additional);

        return root;
    }

    /// <returns>Whether the parent bone was found.</returns>
    public static bool MergeSkeletonAux(Bone baseBone, Skeleton additionalSkeleton)
    {
        var additionalRoot = additionalSkeleton.RootBone;
        if (baseBone.GetBone(additionalSkeleton.ParentBoneName) is not { } parent)
            return false;

        if (!parent.Contains(additionalRoot.Id))
            parent.AddChild(additionalRoot.CloneDeep());

        return true;
    }

    /// <summary>Gives every bone of the set's initial pose that pose plus the weighted differences, in place.</summary>
    public static void ApplyBoneTransform(
        Skeleton skeleton, BoneTransformPoseSet boneTransformPoseSet, IReadOnlyDictionary<string, float> weights)
    {
        var sum = new BoneTransformPoseDifference();
        foreach (var (name, difference) in boneTransformPoseSet.BoneTransformPoseDifferences)
        {
            if (weights.TryGetValue(name, out var weight))
                sum.AccumulateMultiply(difference, weight);
        }

        ApplyBoneTransformAux(skeleton.RootBone, sum.ApplyDifferenceTo(boneTransformPoseSet.InitialPose));
    }

    public static void ApplyBoneTransformAux(Bone bone, BoneTransformPose poseData)
    {
        if (poseData.BoneTransforms.TryGetValue(bone.Id, out var transform))
            bone.Transform = transform;

        foreach (var child in bone.Children.Values)
            ApplyBoneTransformAux(child, poseData);
    }
}
