using Kelvo.Engine.Animation;
using Kelvo.Engine.Scenes;
using Avatar = KelvoCore.Common.AssetTypes.Avatar;

namespace KelvoCore.ModelIR.Builder.Scene.Utils;

/// <summary>Keeps the animator of a built avatar, and the humanoid rig that fits its bones as they now are.</summary>
public static class AvatarBuildUtil
{
    /// <summary>Takes the rig from the animator before the bones are posed anew, and tells where the animator stood.</summary>
    public static AnimatorState? Cleanup(SceneObject target, bool needsUpdateAnimator)
    {
        if (!needsUpdateAnimator || target.GetComponent<Animator>() is not { } animator)
            return null;

        var state = AnimatorState.CreateAnimatorState(animator);
        animator.Enabled = false;
        animator.Avatar?.Destroy();
        animator.Avatar = null;
        return state;
    }

    /// <summary>Without <paramref name="kelvoAvatar"/> the animator gets no rig, and the body stays at rest.</summary>
    public static void Build(
        SceneObject target, Avatar? kelvoAvatar, SkeletonStructure skeletonStructure, AnimatorController? animatorController,
        bool needsUpdateAnimator, AnimatorState? animatorState)
    {
        var animator = target.GetComponent<Animator>()
            ?? target.AddComponent(new Animator { Controller = animatorController, KeepsStateWhenInactive = true });
        if (animator.Avatar is not null && !needsUpdateAnimator)
            return;

        animator.Avatar?.Destroy();
        animator.Avatar =
            kelvoAvatar is null ? null : new HumanoidAvatar(target, BuildHumanDescription(kelvoAvatar, skeletonStructure));
        if (animator.Controller != animatorController)
            animator.Controller = animatorController;
        else
            animatorState?.RestoreToAnimator(animator);

        animator.Enabled = true;
    }

    /// <summary>
    /// The rest pose has the proportions of the bones as they stand and the rotations of the asset, so that clips keep
    /// their angles; the bones of the reset mask keep the turn that a slider gave them.
    /// </summary>
    public static HumanDescription BuildHumanDescription(Avatar kelvoAvatar, SkeletonStructure skeletonStructure)
    {
        var boneNames = new Dictionary<HumanBone, string>();
        foreach (var (humanName, boneName) in kelvoAvatar.HumanBoneMap)
        {
            if (HumanBones.TryParse(humanName, out var bone))
                boneNames[bone] = boneName;
        }

        var keepsOwnRotation = kelvoAvatar.HumanBoneTPoseResetMask
            .Select(name => kelvoAvatar.HumanBoneMap.GetValueOrDefault(name) ?? throw new InvalidOperationException(
                $"The avatar \"{kelvoAvatar.ResourceName}\" has \"{name}\" in its reset mask, but no bone plays it."))
            .ToHashSet();

        var restPose = new List<RestBone>(kelvoAvatar.SkeletonBoneMap.Count);
        foreach (var (name, rest) in kelvoAvatar.SkeletonBoneMap)
        {
            if (skeletonStructure.GetBoneInfo(name)?.Object.Transform is not { } built)
                continue;

            var rotation = keepsOwnRotation.Contains(name) ? built.LocalRotation : rest.Rotation;
            restPose.Add(new RestBone(name, built.LocalPosition, rotation, built.LocalScale));
        }

        return new HumanDescription(boneNames, restPose);
    }
}
