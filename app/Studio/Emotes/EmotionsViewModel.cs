using System.Collections.Immutable;
using Kelvo.Engine.Scenes;
using Kelvo.Main.Studio.Emotion;
using Kelvo.Studio;
using Kelvo.Studio.Player;
using Kelvo.Studio.UI;
using Kelvo.Studio.UI.Drawer.View;

namespace Kelvo.Main.Studio.Stage;

/// <summary>The emotes and the poses, each on a tile that shows the player's avatar in the middle of it.</summary>
public sealed class EmotionsViewModel(MainViewModel main, StageViewModel stage, StudioModel studioModel)
    : ViewModel(stage.Resources)
{
    private const float ShownAt = 0.5f;

    private ImmutableArray<EmotionViewModel> emoteItems = [], poseItems = [];
    private TabType currentTabType;

    public enum TabType
    {
        Emote,
        Pose,
    }

    public ImmutableArray<EmotionViewModel> Items => IsEmoteSelected ? emoteItems : poseItems;

    /// <summary>A tab cannot be switched off, only left for the other.</summary>
    public bool IsEmoteSelected
    {
        get => currentTabType == TabType.Emote;
        set
        {
            currentTabType = value ? TabType.Emote : currentTabType;
            Announce(nameof(IsEmoteSelected), nameof(IsPoseSelected), nameof(Items));
        }
    }

    /// <inheritdoc cref="IsEmoteSelected"/>
    public bool IsPoseSelected
    {
        get => currentTabType == TabType.Pose;
        set
        {
            currentTabType = value ? TabType.Pose : currentTabType;
            Announce(nameof(IsPoseSelected), nameof(IsEmoteSelected), nameof(Items));
        }
    }

    /// <summary>The side from which this drawer and those of the model picker come in.</summary>
    public LayoutMode DrawerMode => main.SafeAreaIsTall ? LayoutMode.Bottom : LayoutMode.Right;

    public void UpdateSafeArea() => OnPropertyChanged(nameof(DrawerMode));

    /// <summary>Draws all tiles anew, from one copy of the avatar that is gone when this returns.</summary>
    public void UpdateItems()
    {
        if (studioModel is not { stage.currentVRM: { } avatar, AnimationData: { } animations }
            || avatar.Parent?.GetComponent<EmotionController>() is not { } controller)
            return;

        Release();
        List<EmotionViewModel> tiles = [];
        var model = controller.CreateEmotionPreviewAnimator(avatar, Layers.Named(StageLayers.UI));
        try
        {
            using var snapshots = ObjectToTexture.Initialize(model.Transform, Layers.Mask(StageLayers.UI));
            foreach (var clip in animations.EmotionClips.Concat(animations.PoseClips))
            {
                model.Preview(clip.clip.Name, AnimationLayers.Emote.index, ShownAt);
                tiles.Add(new EmotionViewModel(main, studioModel, Resources, controller, clip, snapshots.TakeObjectSnapshot()));
            }
        }
        catch
        {
            Release(tiles);
            throw;
        }
        finally
        {
            model.Owner.DestroyNow();
        }

        emoteItems = [.. tiles.Take(animations.EmotionClips.Length)];
        poseItems = [.. tiles.Skip(animations.EmotionClips.Length)];
        OnPropertyChanged(nameof(Items));
    }

    /// <summary>Destroys the tiles' pictures; the tiles stay until the next avatar has been loaded.</summary>
    public void Release() => Release(emoteItems.Concat(poseItems));

    /// <summary>With new animation data, the marks of its new clips show again.</summary>
    public void MigrateAnimationVersion()
    {
        var progress = studioModel.worldCommon;
        if (studioModel.AnimationData is not { } animations || progress.animationDataVersion >= animations.AnimationDataVersion)
            return;

        progress.animationDataVersion = animations.AnimationDataVersion;
        progress.usedNewClips.Clear();
        main.SaveState(skipThumbnails: true);
    }

    private static void Release(IEnumerable<EmotionViewModel> tiles)
    {
        foreach (var tile in tiles)
            tile.Preview?.Destroy();
    }
}
