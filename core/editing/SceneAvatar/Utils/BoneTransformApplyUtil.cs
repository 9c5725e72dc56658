using Kelvo.Engine.Scenes;
using KelvoCore.Common.Types;

namespace KelvoCore.ModelIR.Builder.Scene.Utils;

/// <summary>Gives built bones the pose of their skeleton.</summary>
public static class BoneTransformApplyUtil
{
    /// <summary>Bones that share an id all take the pose of the last of them.</summary>
    public static void Apply(SkeletonStructure skeletonStructure, Skeleton skeleton, bool needsUpdateAvatar)
    {
        if (!needsUpdateAvatar)
            return;

        var poses = new Dictionary<string, Transform>(skeletonStructure.BoneInfos.Count);
        Collect(skeleton.RootBone);
        foreach (var (name, built) in skeletonStructure.BoneInfos)
        {
            if (poses.TryGetValue(name, out var pose))
                Place(built, pose);
        }

        void Collect(Bone bone)
        {
            poses[bone.Id] = bone.Transform;
            foreach (var (_, child) in bone.Children)
                Collect(child);
        }
    }

    internal static void Place(SceneObject bone, Transform pose)
    {
        bone.Transform.LocalPosition = pose.Position;
        bone.Transform.LocalRotation = pose.Rotation;
        bone.Transform.LocalScale = pose.Scale;
    }
}
