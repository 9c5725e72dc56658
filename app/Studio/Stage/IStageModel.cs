using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;
using Kelvo.Main.Studio.Logo;
using Kelvo.Studio.Player;
using Kelvo.Studio.PostProcessing;

namespace Kelvo.Main.Studio.Stage;

/// <summary>A stage that has been entered: a world, or the camera's picture. One is made for each entry.</summary>
public interface IStageModel
{
    /// <summary>The player is ready, and the loading overlay can go.</summary>
    event Action? onLoad;

    /// <summary>The stage has been left and has released what it held.</summary>
    event Action? onExit;

    event Action? onExportedHostVRM;

    /// <summary>Carries a text for the user, as the other two errors do.</summary>
    event Action<string>? onAssetBundleLoadError;

    event Action<string>? onModelLoadError;

    /// <summary>An avatar has been loaded, the player's or one that is still to be placed.</summary>
    event Action<SceneObject>? onModelLoadCompleted;

    /// <summary>An avatar has become a member of the stage.</summary>
    event Action<SceneObject>? onModelInitialized;

    /// <summary>An avatar is about to go; it is still alive.</summary>
    event Action<SceneObject>? onModelDestroyed;

    /// <summary>The stage cannot go on. Carries a title and a message.</summary>
    event Action<string, string>? onCriticalError;

    event Action<PlayerState>? onPlayerStateChanged;

    /// <summary>The user now controls this avatar.</summary>
    event Action<SceneObject>? onInstantiateVRM;

    event Action<bool>? onInteractableChanged;

    Camera? camera { get; }

    /// <summary>The avatar that the user controls.</summary>
    SceneObject? currentVRM { get; }

    /// <summary>The mode in which the stage starts.</summary>
    Mode homeMode { get; }

    PhotoViewModel.AspectRatio defaultAspectRatio { get; }

    PostProcessProfileManager? postProcessProfileManager { get; }

    /// <summary>Whether the stage takes input; the controls are hidden while it does not.</summary>
    bool isInteractable { get; }

    LogoModel? selectedLogo { get; }

    /// <summary>Has the camera draw into a new texture of <paramref name="size"/> pixels, which the stage owns.</summary>
    RenderTexture? ChangeCameraTargetTexture(Vector2Int size);

    /// <summary>Draws one photo into a new texture, which the caller owns.</summary>
    RenderTexture Capture(Vector2Int size, bool allowMSAA);

    /// <summary>Starts to leave; <see cref="onExit"/> follows, within the call or later.</summary>
    void Exit();

    /// <param name="coord">From (0, 0) at the lower left of the picture to (1, 1).</param>
    void FocusScreenSpace(Vector2 coord);

    void RevertFocusCoord();

    /// <param name="value">True when the button is pressed, false when it is released.</param>
    void Jump(bool value);

    /// <param name="value">The stick, in x and y.</param>
    void Move(Vector3 value);

    /// <param name="delta">In pixels of the screen.</param>
    void SetSwipe(Vector2 delta);

    void SetPinch(float pinch);

    /// <param name="delta">In pixels of the screen.</param>
    void SetPan(Vector2 delta);

    void ReplaceModel(byte[] vrm, InDeviceCharacterModel character);

    void ReplaceModel(string characterModelId);

    /// <summary>Adds a further avatar. Like selecting and deleting one, it is only for a world that is visited alone.</summary>
    void PlaceModel(byte[] vrm, InDeviceCharacterModel character);

    void PlaceModel(string characterModelId);

    /// <summary>Hands control to a placed avatar, or confirms the place of the one that waits for it.</summary>
    void SelectModel(SceneObject vrmObject);

    void DeleteModel(SceneObject vrmObject);

    /// <summary>Selects the placed avatar that is seen at a point of the picture.</summary>
    void SelectPlacedVRM(Vector2 normalizedPosition);

    void SelectLogo(LogoModel? logo);

    /// <summary>The sharing service's ids of the avatars on the stage, each once.</summary>
    List<string> GetPresentingModelIDList();
}
