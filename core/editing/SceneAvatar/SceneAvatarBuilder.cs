using Kelvo.Engine;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Scenes;
using KelvoCore.Common.Engine;
using KelvoCore.Common.ScriptableObjects;
using KelvoCore.ModelIR.Attachment;
using KelvoCore.ModelIR.Builder.Scene.Utils;
using KelvoCore.ModelIR.Context.State;
using Transform = KelvoCore.Common.Types.Transform;

namespace KelvoCore.ModelIR.Builder.Scene;

/// <summary>
/// Turns avatar states into bones, renderers and an animator under one target object, which becomes wholly its own.
/// Only what has a new cache id or a greater revision is built again.
/// </summary>
public sealed class SceneAvatarBuilder(ShaderLibrary shaderLibrary, SceneObject target) : IAvatarBuilder
{
    private readonly BuildCache buildCache = new();
    private SkeletonStructure? skeletonStructure;

    /// <summary>Bones have come or gone, and not every part has been bound to the new ones yet.</summary>
    private bool partsNeedBones;

    private Animator? Animator => target.GetComponent<Animator>();

    /// <summary>A failure is logged and ends the build early; what it left undone is done by the next.</summary>
    public void Build(AvatarState avatarState, BlendShapeState? blendShapeState, bool needsUpdateAvatar)
    {
        Notify((attachment, root, part) => attachment.PreBuild(new PreBuildEventArgs(target, root, part, needsUpdateAvatar)));
        Callback.Run(() => BuildObjects(avatarState, blendShapeState, needsUpdateAvatar));
        Notify((attachment, root, part) => attachment.PostBuild(new PostBuildEventArgs(target, root, part, needsUpdateAvatar)));
    }

    /// <summary>The bone's position and rotation in the world, and its local scale.</summary>
    public Transform? GetHumanoidBoneTransform(HumanBone humanBoneId) => PlacementOf(Animator?.GetBone(humanBoneId));

    /// <summary>Like <see cref="GetHumanoidBoneTransform"/>, for the hips or any bone below them.</summary>
    public Transform? GetBoneTransform(string boneId) =>
        PlacementOf(TransformUtil.FindRecursive(Animator?.GetBone(HumanBone.Hips), boneId));

    public void AnimatorTrigger(string triggerName) => Animator?.SetTrigger(triggerName);

    public void AnimatorSetBool(string propertyName, bool value) => Animator?.SetBool(propertyName, value);

    public void Dispose()
    {
        Animator?.Avatar?.Destroy();
        TransformUtil.DestroyImmediateAllComponents(target);
        TransformUtil.DestroyImmediateAllChildren(target, static _ => true);
        buildCache.Dispose();
    }

    private static Transform? PlacementOf(SceneObject? bone) =>
        bone?.Transform is { } placed ? new Transform(placed.Position, placed.Rotation, placed.LocalScale) : null;

    private void BuildObjects(AvatarState state, BlendShapeState? blendShapeState, bool needsUpdateAvatar)
    {
        var animatorState = AvatarBuildUtil.Cleanup(target, needsUpdateAvatar);
        var skeleton = BuildSkeleton(state, needsUpdateAvatar);
        var accessed = new AccessedCacheList();
        foreach (var entry in state.GetPartEntries())
            entry.SceneObject =
                PartBuildUtil.Build(buildCache, accessed, shaderLibrary, target, entry.PartState, skeleton, partsNeedBones);

        partsNeedBones = false;
        BoneTransformApplyUtil.Apply(skeleton, state.GetSkeleton(), needsUpdateAvatar);
        if (blendShapeState is not null)
            OverrideBlendShapes(blendShapeState);

        if (state.GetAnimatorController() is not null)
            FaceBuildUtil.Build(target, buildCache.PartBuildCaches.Values);

        AvatarBuildUtil.Build(
            target, state.GetAvatar(), skeleton, state.GetAnimatorController(), needsUpdateAvatar, animatorState);
        buildCache.Sweep(accessed, new DetachedEventArgs(target, skeleton.RootBoneInfo.Object));
    }

    private SkeletonStructure BuildSkeleton(AvatarState state, bool needsUpdateAvatar)
    {
        var formerRoot = skeletonStructure?.RootBoneInfo.Object;
        skeletonStructure = SkeletonBuildUtil.Build(target, state.GetSkeleton(), needsUpdateAvatar, out var topologyUpdated);
        if (formerRoot != skeletonStructure.RootBoneInfo.Object)
            formerRoot?.DestroyNow();

        if (topologyUpdated)
        {
            partsNeedBones = true;
            Animator?.Rebind();
        }

        return skeletonStructure;
    }

    private void OverrideBlendShapes(BlendShapeState state)
    {
        foreach (var part in buildCache.PartBuildCaches.Values)
        {
            if (part.CachedRenderer is not { Mesh: { } mesh } renderer)
                continue;

            part.BlendShapeWeights = [.. mesh.BlendShapes.Select(shape => state.Weights.GetValueOrDefault(shape.Name))];
            renderer.BlendShapeWeights = [.. part.BlendShapeWeights];
        }
    }

    /// <summary>Calls every attachment with the root bone and its part's object; one that fails does not stop the rest.</summary>
    private void Notify(Action<IAttachmentDelegate, SceneObject, SceneObject> call)
    {
        if (skeletonStructure?.RootBoneInfo.Object is not { } root)
            return;

        foreach (var (_, part) in buildCache.PartBuildCaches)
        {
            foreach (var attachment in part.AttachmentDelegates)
                Callback.Run(
                    (call, attachment, root, part), static it => it.call(it.attachment, it.root, it.part.CachedSceneObject));
        }
    }
}
