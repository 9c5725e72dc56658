using Kelvo.Engine.Scenes;

namespace KelvoCore.ModelIR.Attachment;

/// <summary>Behaviour that a part brings into the built avatar; it adds, refreshes and removes its own components.</summary>
public interface IAttachmentDelegate : IDisposable
{
    void PreBuild(PreBuildEventArgs e);

    void PostBuild(PostBuildEventArgs e);

    /// <summary>The part has left the avatar.</summary>
    void Detached(DetachedEventArgs e);
}

/// <param name="TargetObject">The part's own object.</param>
/// <param name="BoneUpdating">Whether this build gives the bones their pose anew.</param>
public sealed record PreBuildEventArgs(SceneObject AvatarRoot, SceneObject RootBone, SceneObject TargetObject, bool BoneUpdating);

/// <inheritdoc cref="PreBuildEventArgs"/>
public sealed record PostBuildEventArgs(
    SceneObject AvatarRoot, SceneObject RootBone, SceneObject TargetObject, bool BoneUpdating);

public sealed record DetachedEventArgs(SceneObject AvatarRoot, SceneObject RootBone);
