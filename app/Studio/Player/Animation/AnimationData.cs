using Kelvo.Engine.Animation;
using Kelvo.Engine.Files;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.Player;

/// <summary>How players of one character type move.</summary>
public sealed class AnimatorControllerModel
{
    [Setting]
    public required AnimatorController controller { get; init; }

    /// <summary>How high the hips of the body are whose feet hold the floor in these gaits; shorter legs step faster.</summary>
    [Setting]
    public float HipsHeight { get; init; } = 0.865f;
}

/// <summary>An emote or a pose; its clip's name is also that of the state that plays it.</summary>
public sealed class AnimationClipModel
{
    [Setting]
    public required AnimationClip clip { get; init; }

    /// <summary>Its tile has a mark until it has been played.</summary>
    [Setting]
    public bool isNewClip { get; init; }
}

/// <summary>The players' controllers, and the emotes and poses that the drawer offers.</summary>
public sealed class AnimationData : DataAsset
{
    public const string Address = "studio/animations";

    /// <summary>When it rises, the marks of new clips show again.</summary>
    [Setting]
    public int AnimationDataVersion { get; init; }

    [Setting]
    public required AnimatorControllerModel MaleAnimation { get; init; }

    [Setting]
    public required AnimatorControllerModel FemaleAnimation { get; init; }

    [Setting]
    public AnimationClipModel[] EmotionClips { get; init; } = [];

    [Setting]
    public AnimationClipModel[] PoseClips { get; init; } = [];
}
