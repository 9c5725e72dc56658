using Kelvo.Engine;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Scenes;
using KelvoCore.Common.Engine;

namespace KelvoCore.ModelIR.Attachment.Scene;

/// <summary>
/// Keeps a spring bone on the avatar's root, and its colliders on their bones, for as long as its part is worn.
/// </summary>
public sealed class VRMSpringBoneAttachmentDelegate(SerializableVRMSpringBoneAttachmentSettings settings) : IAttachmentDelegate
{
    private const int SettlingSteps = 5;

    private readonly List<(SerializableVRMSpringBoneColliderGroup Setting, SpringColliderGroup Group)> colliderGroups = [];

    public SerializableVRMSpringBoneAttachmentSettings Settings => settings;

    private SpringBone? SpringBoneObject { get => field.OrNull(); set; }

    /// <summary>The chains go back to their rest before the builder touches the bones.</summary>
    public void PreBuild(PreBuildEventArgs e) => SpringBoneObject?.ShowRest();

    public void PostBuild(PostBuildEventArgs e)
    {
        if (SpringBoneObject is not { } spring)
        {
            Create(e.AvatarRoot, e.RootBone);
            return;
        }

        // A new pose becomes the new rest, and may have scaled the colliders' bones. The swing goes on, so that hair and
        // skirts neither freeze nor twitch while a slider is dragged.
        spring.Rebase();
        if (!e.BoneUpdating)
            return;

        foreach (var (setting, group) in colliderGroups)
            setting.ToComponent(group);
    }

    public void Detached(DetachedEventArgs e) => Dispose();

    public void Dispose()
    {
        if (SpringBoneObject is { } spring)
        {
            SerializableVRMSpringBoneAttachmentSettings.Cleanup(spring);
            spring.DestroyNow();
        }

        SpringBoneObject = null;
        colliderGroups.Clear();
    }

    private void Create(SceneObject avatarRoot, SceneObject? rootBone)
    {
        colliderGroups.Clear();
        foreach (var setting in settings.ColliderGroups)
        {
            if (TransformUtil.FindRecursive(rootBone, setting.AttachedBoneName)?.AddComponent<SpringColliderGroup>()
                is not { } group)
                continue;

            setting.ToComponent(group);
            colliderGroups.Add((setting, group));
        }

        var spring = SpringBoneObject = avatarRoot.AddComponent(new SpringBone
        {
            Comment = settings.Comment,
            Stiffness = settings.StiffnessForce,
            GravityPower = settings.GravityPower,
            GravityDirection = settings.GravityDir,
            Drag = settings.DragForce,
            HitRadius = settings.HitRadius,
            Center = TransformUtil.FindRecursive(rootBone, "Root"),
            RootBones = Array.ConvertAll(settings.RootBonesId, name => TransformUtil.FindRecursive(rootBone, name)),
            ColliderGroups = [.. colliderGroups.Select(entry => entry.Group)],
        });
        spring.Setup(force: true);
        for (var i = 0; i < SettlingSteps; i++)
            spring.Step(1f / 60);
    }
}
