using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Main.Character;
using Kelvo.Studio.Player;

namespace Kelvo.Studio.World;

// The local player: its making, its events, and what the stage asks of it. Nothing is done before it exists.
public sealed partial class SceneController
{
    private const float EmoteFadeSeconds = 0.25f;

    /// <summary>The last model of the player; it may have been destroyed.</summary>
    private SceneObject? lastModel;

    /// <summary>The model that the user picked last. Who comes back into a lost room gets it once more.</summary>
    private string? pickedModelId;

    /// <summary>Null until it is spawned, and again from the loss of a room until the next join.</summary>
    public PlayerCore? PlayerCore { get => field.OrNull(); private set; }

    public SceneObject? CurrentVRM => lastModel.OrNull();

    public void InitializeSinglePlayMode(
        string sceneName, byte[] vrm, CharacterModel character, SceneObject playerTemplate, WorldSetting worldSetting,
        SceneObject playerContainer, AnimationData animationData)
    {
        this.sceneName = sceneName;
        this.worldSetting = worldSetting;
        IsMultiplayMode = false;
        var player = playerTemplate
            .Clone(worldSetting.CharacterSpawnPoint, worldSetting.InitialCharacterRotation, playerContainer)
            .GetComponent<PlayerCore>()!;
        player.PlayerAnimator.InitializeAnimationData(animationData);
        TakeControlOf(player, vrm, new InDeviceCharacterModel(character));
    }

    /// <param name="value">The stick, in x and y; up is where the camera looks.</param>
    public void Move(Vector3 value)
    {
        if (PlayerCore?.PlayerController is not { } controller)
            return;

        controller.Steer(value, CameraManager.MainCamera.Transform);
        StopPosing();
    }

    public void Jump(bool value)
    {
        if (PlayerCore?.PlayerController is not { } controller)
            return;

        controller.Jump = value;
        StopPosing();
    }

    public void ReplaceModelByBytes(byte[] vrm, InDeviceCharacterModel character) =>
        PlayerCore?.ReplaceByModelBytes(vrm, character);

    public void ReplaceModelByKelvoHubCharacterModelId(string characterModelId)
    {
        pickedModelId = characterModelId;
        if (CurrentVRM is not null)
            PlayerCore?.ReplaceModel(characterModelId);
    }

    public void PlaceModelByBytes(byte[] vrm, InDeviceCharacterModel character) => PlayerCore?.PlaceModelByBytes(vrm, character);

    public void PlaceModelByKelvoHubCharacterModelId(string characterModelId) => PlayerCore?.PlaceModel(characterModelId);

    public void SelectModel(SceneObject vrmObject) => PlayerCore?.SelectModel(vrmObject);

    public void DeleteModel(SceneObject vrmObject) => PlayerCore?.DeleteModel(vrmObject);

    private void TakeControlOf(PlayerCore player, byte[] vrm, InDeviceCharacterModel character)
    {
        PlayerCore = player;
        player.OnPlayerStateChanged.AddListener(WorldEvents.OnPlayerStateChangedEvent.Invoke);
        player.OnModelInitialized.AddListener(WorldEvents.OnModelInitialized.Invoke);
        player.OnModelLoadCompleted.AddListener(WorldEvents.OnModelLoadCompleted.Invoke);
        player.OnModelDestroyed.AddListener(WorldEvents.OnModelDestroyed.Invoke);
        player.OnModelReplaced.AddListener(OnModelReplaced);
        player.OnModelLoadError.AddListener(OnOwnModelLoadError);

        // The other members may have the model before it has been loaded here.
        player.PlayerAnimator.ReplacePlayerAnimation(character.type);
        player.ReplaceByModelBytes(vrm, character);
    }

    private void OnModelReplaced(SceneObject model)
    {
        if (exited)
            return;

        var picked = CurrentVRM is null ? pickedModelId : null;
        if (lastModel is not null)
            CurrentInteraction?.SuspendInteraction(lastModel);

        lastModel = model;
        WorldEvents.OnInstantiateVRM.Invoke(model);
        WorldEvents.OnInitializedEvent.Invoke();
        if (picked is not null)
            PlayerCore?.ReplaceModel(picked);
    }

    private void OnOwnModelLoadError(string message)
    {
        if (exited)
            return;

        // Without a first model the stage would wait behind its loading overlay for ever.
        if (CurrentVRM is null)
            ReportCriticalError();
        else
            WorldEvents.OnModelLoadError.Invoke(message);
    }

    /// <summary>Ends an emote and leaves a chair; other spots go on.</summary>
    private void StopPosing()
    {
        CurrentVRM?.Parent?.GetComponent<EmotionController>()?.Cancel(EmoteFadeSeconds);
        if (CurrentInteraction is { playerState: PlayerState.Chair } chair)
            chair.CancelInteraction();
    }

    private void BringBackFallenPlayer()
    {
        if (PlayerCore is not { } player || player.Transform.Position.Y >= worldSetting!.FallHeight)
            return;

        // The camera comes along, or it would glide back through the ground.
        var leap = worldSetting.CharacterSpawnPoint - player.Transform.Position;
        player.Transform.Position += leap;
        player.Transform.Rotation = worldSetting.InitialCharacterRotation;
        CameraManager.ThirdPersonCamera.Transform.Position += leap;
        player.Owner.GetComponent<RigidBody>()!.Velocity = Vector3.Zero;
    }
}
