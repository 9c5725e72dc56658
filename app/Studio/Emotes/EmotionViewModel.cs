using Kelvo.Engine.Drawing;
using Kelvo.Studio.Player;

namespace Kelvo.Main.Studio.Emotion;

/// <summary>The tile of an emote or a pose.</summary>
public sealed class EmotionViewModel(
    MainViewModel main, StudioModel studioModel, Resources resources, EmotionController controller, AnimationClipModel clipModel,
    Texture2D preview) : ViewModel(resources)
{
    private const float FadeSeconds = 0.25f;

    public string ClipName { get; } = clipModel.clip.Name;

    /// <summary>Null once the stage has been left, or another avatar has been loaded.</summary>
    public Texture2D? Preview => preview.OrNull();

    /// <summary>Whether the tile has the mark of a new clip that was never played.</summary>
    public bool IsNewClip { get; private set; } =
        clipModel.isNewClip && !studioModel.worldCommon.usedNewClips.Contains(clipModel.clip.Name);

    public void Play()
    {
        // A lost connection takes the player out of the room's world, and leaves the tiles.
        if (!controller.IsAlive)
            return;

        controller.PlayEmote(ClipName, AnimationLayers.Emote, FadeSeconds);
        if (IsNewClip)
            DisableNewMark();
    }

    public void DisableNewMark()
    {
        IsNewClip = false;
        studioModel.worldCommon.usedNewClips.Add(ClipName);
        main.SaveState(skipThumbnails: true);
        OnPropertyChanged(nameof(IsNewClip));
    }
}
