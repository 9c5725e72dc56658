/*
 * Gives the studio one object through which to watch and steer a world. Most commands go straight
 * on to the scene controller or its camera manager, and what happens in the world comes back
 * through the events, which the other half of the class relays from WorldEvents. Picking on the
 * picture is done here: CapsulesAt casts a ray through the camera and yields the capsules hit, or
 * nothing while the camera has no target. The logo choice is also kept here.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Network;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Main.Studio.Logo;
using Kelvo.Studio;
using Kelvo.Studio.Player;
using Kelvo.Studio.PostProcessing;
using Kelvo.Studio.World;
using Kelvo.Studio.World.Camera;

namespace Kelvo.Main.Studio.Stage;

/// <summary>A world as a stage: it loads and unloads the world, and between the two is the studio's way into it.</summary>
public sealed partial class WorldModel : IStageModel
{
    /// <summary>
    /// Raised whenever the local player gets a model, so again after each replacement; listeners
    /// must bear repeated calls.
    /// </summary>
    public event Action? onLoad;
    public event Action? onExit;
    /// <summary>
    /// Raised when the model's bytes have arrived and the new scene is active, but before the world
    /// is set up.
    /// </summary>
    public event Action? onExportedHostVRM;
    /// <summary>
    /// The world unloads itself right after this, so onExit follows without a call of Exit.
    /// </summary>
    public event Action<string>? onAssetBundleLoadError;
    public event Action<string>? onModelLoadError;
    public event Action<SceneObject>? onModelLoadCompleted;
    public event Action<SceneObject>? onModelInitialized;
    public event Action<SceneObject>? onModelDestroyed;
    /// <summary>
    /// The title comes first, then the message.
    /// </summary>
    public event Action<string, string>? onCriticalError;
    public event Action<PlayerState>? onPlayerStateChanged;
    public event Action<SceneObject>? onInstantiateVRM;
    public event Action<bool>? onInteractableChanged;

    /// <summary>It is there from the entry on, and has been destroyed when <see cref="onExit"/> is raised.</summary>
    public SceneController sceneController { get; }

    /// <summary>
    /// A destroyed camera reads as null here, so callers need only the null check.
    /// </summary>
    public Camera? camera => Cameras.MainCamera.OrNull();

    public SceneObject? currentVRM => sceneController.CurrentVRM;

    public Mode homeMode => Mode.Normal;

    public PhotoViewModel.AspectRatio defaultAspectRatio => PhotoViewModel.AspectRatio.Standard;

    public PostProcessProfileManager? postProcessProfileManager => Cameras.PostProcessProfileManager.OrNull();

    /// <summary>
    /// IsAlive is matched first, so once the controller has been destroyed the answer is false and
    /// its state is not read. isMultiplayMode works in the same way.
    /// </summary>
    public bool isInteractable => sceneController is { IsAlive: true, IsInteractable: true };

    public bool isMultiplayMode => sceneController is { IsAlive: true, IsMultiplayMode: true };

    public LogoModel? selectedLogo { get; set; }

    private CameraManager Cameras => sceneController.CameraManager;

    /// <summary>
    /// Without a camera nothing is changed and the result is null. Capture has no such check, so it
    /// needs the camera manager to be ready.
    /// </summary>
    public RenderTexture? ChangeCameraTargetTexture(Vector2Int size) => camera is null ? null : Cameras.ChangeTargetTexture(size);

    public RenderTexture Capture(Vector2Int size, bool allowMSAA) => Cameras.Capture(size, allowMSAA);

    public void ChangeCameraMode(CameraMode mode) => Cameras.ModeChange(mode);

    /// <summary>
    /// Asks the controller and does not unload here. UnloadWorld runs when OnExitRoom is raised,
    /// and onExit tells when all is done.
    /// </summary>
    public void Exit() => sceneController.Exit();

    public void Reconnect() => sceneController.Reconnect();

    public void SendMessage(string? message) => sceneController.ChatClient.SendMessage(message);

    public void FocusScreenSpace(Vector2 coord) => Cameras.FocusScreenSpace(coord);

    public void RevertFocusCoord() => Cameras.RevertFocusCoord();

    public void Jump(bool value) => sceneController.Jump(value);

    public void Move(Vector3 value) => sceneController.Move(value);

    public void SetSwipe(Vector2 delta) => Cameras.SetSwipe(delta);

    public void SetPinch(float pinch) => Cameras.SetPinch(pinch);

    public void SetPan(Vector2 delta) => Cameras.SetPan(delta);

    /// <summary>
    /// This overload takes a model as bytes together with its character on the device; the other
    /// takes an id from the sharing service. PlaceModel is split in the same way.
    /// </summary>
    public void ReplaceModel(byte[] vrm, InDeviceCharacterModel character) => sceneController.ReplaceModelByBytes(vrm, character);

    public void ReplaceModel(string characterModelId) => sceneController.ReplaceModelByKelvoHubCharacterModelId(characterModelId);

    public void PlaceModel(byte[] vrm, InDeviceCharacterModel character) => sceneController.PlaceModelByBytes(vrm, character);

    public void PlaceModel(string characterModelId) => sceneController.PlaceModelByKelvoHubCharacterModelId(characterModelId);

    public void SelectModel(SceneObject vrmObject) => sceneController.SelectModel(vrmObject);

    public void DeleteModel(SceneObject vrmObject) => sceneController.DeleteModel(vrmObject);

    /// <summary>
    /// Only stores the choice, where null clears it; the controller is not told.
    /// </summary>
    public void SelectLogo(LogoModel? logo) => selectedLogo = logo;

    /// <summary>The model that waits for its place can be fixed through others, inside or behind whom it may stand.</summary>
    public void SelectPlacedVRM(Vector2 normalizedPosition)
    {
        // Null when there is no player core or no model is waiting; the search below then finds no
        // match and the nearest model is taken.
        var waiting = sceneController.PlayerCore?.PlacementController.PlaceObject;
        var models = CapsulesAt(normalizedPosition, StageLayers.PlacedPlayer)
            .Select(capsule => capsule.Body?.Owner ?? capsule.Owner).ToList();
        // If the ray meets A, then B, then C and B is waiting, B is chosen; if none of them is
        // waiting, A is. If the ray meets no model, the selection stays as it was.
        if ((models.Find(model => model == waiting) ?? models.FirstOrDefault()) is { } chosen)
            SelectModel(chosen);
    }

    /// <summary>The member of the room who is seen at a point of the picture.</summary>
    public RoomPlayer? SelectPlayer(Vector2 normalizedPosition) =>
        CapsulesAt(normalizedPosition, StageLayers.PlayerRaycastTarget)
            .FirstOrDefault()?.Owner.GetComponent<NetworkView>()?.Player;

    /// <summary>
    /// Looks only below the scene root, where the players' container lies. A model without an id is
    /// left out and a shared id is listed once: the ids a, null, a, b give a, b.
    /// </summary>
    public List<string> GetPresentingModelIDList() =>
    [
        .. sceneController.Owner.GetComponentsInTree<ModelInfo>()
            .Select(info => info.KelvoHubID ?? "").Where(id => id != "").Distinct(),
    ];

    /// <summary>The nearest comes first.</summary>
    private IEnumerable<CapsuleCollider> CapsulesAt(Vector2 point, string layer) => camera is { Target: not null } viewer
        ? PhysicsWorld.RaycastAll(viewer.ViewportToRay(point), layers: Layers.Mask(layer))
            .Select(hit => hit.Collider).OfType<CapsuleCollider>()
        : [];
}
