using KelvoCore.ModelIR.Context.State;

namespace KelvoCore.ModelIR.Builder;

/// <summary>Turns avatar states into something that can be seen; disposing it takes that away again.</summary>
public interface IAvatarBuilder : IDisposable
{
    /// <summary>
    /// With <paramref name="needsUpdateAvatar"/>, the bones' pose, the humanoid rig and the animator are rebuilt too.
    /// </summary>
    void Build(AvatarState avatarState, BlendShapeState? blendShapeState, bool needsUpdateAvatar);
}
