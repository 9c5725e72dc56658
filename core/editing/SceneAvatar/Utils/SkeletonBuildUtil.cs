using Kelvo.Engine.Scenes;
using KelvoCore.Common.Types;

namespace KelvoCore.ModelIR.Builder.Scene.Utils;

/// <summary>Keeps one object for each bone of a skeleton, matched by name under its parent.</summary>
public static class SkeletonBuildUtil
{
    /// <param name="needsUpdateAvatar">Whether bones that are there already take their pose too; new ones always do.</param>
    /// <param name="topologyUpdated">Whether a bone has come or gone.</param>
    public static SkeletonStructure Build(SceneObject target, Skeleton skeleton, bool needsUpdateAvatar, out bool topologyUpdated)
    {
        var structure = new SkeletonStructure();
        var hasChanged = false;
        Visit(skeleton.RootBone, target);
        topologyUpdated = hasChanged;
        return structure;

        void Visit(Bone bone, SceneObject parent)
        {
            var found = parent.FindChild(bone.Id);
            var built = found ?? new SceneObject(bone.Id, parent) { Layer = parent.Layer };
            hasChanged |= DestroyStrangers(built, bone) || found is null;
            structure.AddBone(bone.Id, built);
            if (needsUpdateAvatar || found is null)
                BoneTransformApplyUtil.Place(built, bone.Transform);

            for (var i = 0; i < bone.Children.Count; i++)
                Visit(bone.Children.GetAt(i).Value, built);
        }
    }

    private static bool DestroyStrangers(SceneObject built, Bone bone)
    {
        var before = built.Children.Count;
        for (var i = before - 1; i >= 0; i--)
        {
            if (!bone.Contains(built.Children[i].Name))
                built.Children[i].DestroyNow();
        }

        return built.Children.Count < before;
    }
}
