/*
 * Presents the shared ARManager as an IStageModel for the length of one visit. Enter hooks the
 * relay methods to the manager's signals and activates it; from then on stage calls are forwarded
 * to the manager, with gestures converted to its units, and its signals come back out as this
 * class's events. Exit undoes this and must follow Enter, or the manager would go on calling the
 * relays of a finished visit.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Main.Studio.Logo;
using Kelvo.Studio.AR;
using Kelvo.Studio.Player;
using Kelvo.Studio.PostProcessing;

namespace Kelvo.Main.Studio.Stage;

/// <summary>One visit to the stage that puts the user's avatar, and no other, into the camera's picture.</summary>
public sealed class ARModel(ARManager manager) : IStageModel
{
    /// <summary>
    /// A swipe over the full width is one whole turn: 480 of 1920 gives -90 degrees.
    /// </summary>
    private const float DegreesPerScreenWidth = -360;
    /// <summary>
    /// A pan over the full height is five metres: 216 of 1080 lifts the avatar by 1.
    /// </summary>
    private const float MetresPerScreenHeight = 5;

    private readonly CameraTargetTextureManager targets = new();

    public event Action? onLoad;

    public event Action? onExit;

    public event Action? onExportedHostVRM;

    public event Action<string>? onModelLoadError;

    public event Action<SceneObject>? onModelLoadCompleted;

    public event Action<SceneObject>? onInstantiateVRM;

    public event Action<bool>? onInteractableChanged;

    // These belong to worlds, and are never raised here.
    public event Action<string>? onAssetBundleLoadError { add { } remove { } }

    public event Action<SceneObject>? onModelInitialized { add { } remove { } }

    public event Action<SceneObject>? onModelDestroyed { add { } remove { } }

    public event Action<string, string>? onCriticalError { add { } remove { } }

    public event Action<PlayerState>? onPlayerStateChanged { add { } remove { } }

    public Camera camera => manager.Camera;

    public SceneObject? currentVRM => manager.CurrentVRM;

    public Mode homeMode => Mode.PhotoNormal;

    public PhotoViewModel.AspectRatio defaultAspectRatio => PhotoViewModel.AspectRatio.Full;

    public PostProcessProfileManager postProcessProfileManager => manager.PostProcessProfileManager;

    public bool isInteractable => manager.ModelIsPlaced;

    public LogoModel? selectedLogo { get; private set; }

    /// <summary>Starts the visit. Only those who listen to <see cref="onLoad"/> by now will hear it.</summary>
    /// <param name="vrm">Exports the edited model.</param>
    /// <param name="onLoadVrm">Runs once before <see cref="onLoad"/>: when the export has ended, or was not needed.</param>
    /// <param name="loadInDeviceCharacter">False leaves the placeholder on the stage, for a model that a link names.</param>
    public void Enter(
        Action<Action<byte[]>, Action<Exception>> vrm, Action? onLoadVrm, Character.CharacterModel character,
        AnimationData animationData, bool loadInDeviceCharacter)
    {
        // The relays are hooked up before activation, so that no signal of the new visit is
        // missed.
        manager.OnInstantiateVRM.AddListener(RelayInstantiated);
        manager.OnModelLoadCompleted.AddListener(RelayLoadCompleted);
        manager.OnModelIsPlacedChangeEvent.AddListener(RelayPlaced);
        manager.OnModelLoadError.AddListener(RelayLoadError);
        // Delegates are immutable, so this copy keeps the listeners of this moment; adding or
        // removing one later does not alter who is called.
        var loaded = onLoad;
        manager.ActivateAR(
            vrm, new InDeviceCharacterModel(character), () => loaded?.Invoke(), animationData, loadInDeviceCharacter,
            onExportEnded: succeeded =>
            {
                // Success is false both when the export failed and when none was asked for, so
                // onExportedHostVRM stays silent in both cases, though the visit goes on with the
                // placeholder. If the visit ends before the export does, the manager drops the
                // result and neither callback runs.
                onLoadVrm?.Invoke();
                if (succeeded)
                    onExportedHostVRM?.Invoke();
            });
    }

    public void Exit()
    {
        // The relays are removed first, so nothing that the teardown raises reaches this visit's
        // listeners.
        manager.OnInstantiateVRM.RemoveListener(RelayInstantiated);
        manager.OnModelLoadCompleted.RemoveListener(RelayLoadCompleted);
        manager.OnModelIsPlacedChangeEvent.RemoveListener(RelayPlaced);
        manager.OnModelLoadError.RemoveListener(RelayLoadError);
        manager.DeactivateAR();
        // The camera belongs to the manager and outlives the visit, so it must let go of the
        // texture before that is disposed.
        camera.Target = null;
        targets.DisposeTargetTexture();
        UnusedAssets.Unload();
        // Raised last: listeners find the stage already switched off and currentVRM null.
        onExit?.Invoke();
    }

    public void ResetAR() => manager.ResetAR();

    public RenderTexture? ChangeCameraTargetTexture(Vector2Int size)
    {
        targets.ChangeTargetTexture(camera, size);
        return camera.Target;
    }

    public RenderTexture Capture(Vector2Int size, bool allowMSAA) => targets.Capture(camera, size, allowMSAA, isAR: true);

    public void FocusScreenSpace(Vector2 coord) => manager.FocusScreenSpace(coord);

    public void RevertFocusCoord() => manager.RevertFocusCoord();

    public void Jump(bool value) => manager.Jump(value);

    public void Move(Vector3 value) => manager.Move(value);

    /// <summary>
    /// The lower bound of 1 keeps a window without width from turning the division into an infinite
    /// or undefined angle; SetPan does the same for height.
    /// </summary>
    public void SetSwipe(Vector2 delta) => manager.Rotate(delta.X * DegreesPerScreenWidth / Math.Max(Screen.Width, 1));

    /// <summary>
    /// The manager multiplies the size by e to the power of this value, so a pinch of -0.69 about
    /// doubles the avatar, and pinches in a row add up to the same size as one pinch of their sum.
    /// </summary>
    public void SetPinch(float pinch) => manager.ScaleOrigin(-pinch);

    public void SetPan(Vector2 delta) => manager.TweakYLevel(delta.Y * MetresPerScreenHeight / Math.Max(Screen.Height, 1));

    public void ReplaceModel(byte[] vrm, InDeviceCharacterModel character) => manager.ReplaceModel(vrm, character);

    public void ReplaceModel(string characterModelId) => manager.ReplaceModel(characterModelId);

    public void PlaceModel(byte[] vrm, InDeviceCharacterModel character) => throw OnlyOneAvatar();

    public void PlaceModel(string characterModelId) => throw OnlyOneAvatar();

    public void SelectModel(SceneObject vrmObject) => throw OnlyOneAvatar();

    public void DeleteModel(SceneObject vrmObject) => throw OnlyOneAvatar();

    /// <summary>
    /// Only logs, where the other multiple-avatar calls throw, because a tap on the model still
    /// arrives here.
    /// </summary>
    public void SelectPlacedVRM(Vector2 normalizedPosition) =>
        Log.Information("複数配置がARに対応するまで未実装。モデルタップ時に呼び出しはされますが意図した挙動です");

    public void SelectLogo(LogoModel? logo) => selectedLogo = logo;

    /// <summary>
    /// The pattern fails on a null as well as an empty ID, so the list is empty without an avatar,
    /// without ModelInfo, or without an ID.
    /// </summary>
    public List<string> GetPresentingModelIDList() =>
        currentVRM?.GetComponent<ModelInfo>()?.KelvoHubID is { Length: > 0 } id ? [id] : [];

    private static InvalidOperationException OnlyOneAvatar() => new("The AR stage holds the user's avatar and no other.");

    private void RelayInstantiated(SceneObject model) => onInstantiateVRM?.Invoke(model);

    private void RelayLoadCompleted(SceneObject model) => onModelLoadCompleted?.Invoke(model);

    /// <summary>
    /// The signal carries no value, so the state is read here; the manager sets it before raising.
    /// A reset raises it too, so listeners can hear false twice in a row.
    /// </summary>
    private void RelayPlaced() => onInteractableChanged?.Invoke(manager.ModelIsPlaced);

    private void RelayLoadError(string message) => onModelLoadError?.Invoke(message);
}
