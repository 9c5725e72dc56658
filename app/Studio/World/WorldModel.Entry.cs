/*
 * Carries a world from the start of its scene load to its unloading, as a chain of callbacks. The
 * constructor clones the scene root and starts the load; OnSceneLoadEnded then asks for the
 * player's model, OnVrmArrived makes the new scene active and clears memory, and SetUp starts the
 * single or shared mode. Each stage is passed through Step, which drops it once isLeaving is set
 * and hands failures to Fail. UnloadWorld ends the chain from any point and raises onExit last.
 */
using Kelvo.Engine.Files;
using Kelvo.Engine.Scenes;
using Kelvo.Main.Character;
using Kelvo.Main.Studio.StageType.WorldType;
using Kelvo.Studio.Player;
using Kelvo.Studio.World;
using Kelvo.Studio.World.Common;
using Kelvo.Studio.World.Network;
using Kelvo.Util;
using KelvoCore.Editing;

namespace Kelvo.Main.Studio.Stage;

// The way in and out. The user may leave at any step, so each one that follows a wait looks whether they have.
public sealed partial class WorldModel
{
    /// <summary>
    /// Holds the arguments of Enter, because the later stages run from callbacks long after the
    /// constructor has returned.
    /// </summary>
    private readonly Entry entry;
    /// <summary>
    /// Taken by the field initializer, so before the constructor starts the load; UnloadWorld makes
    /// this scene active again.
    /// </summary>
    private readonly Scene mainScene = Scene.Active;
    private readonly LoadHandle<Scene> sceneLoad;
    /// <summary>
    /// Set once by UnloadWorld and never cleared, so an instance serves for one visit; another
    /// visit needs a new call of Enter.
    /// </summary>
    private bool isLeaving;

    /// <summary>
    /// The events are wired before the load starts, so OnExitRoom can already end the visit while
    /// the scene is still loading.
    /// </summary>
    private WorldModel(Entry entry)
    {
        this.entry = entry;
        var sceneRoot = entry.Common.SceneRoot.Clone(Scene.Find("/WorldSession") ?? new SceneObject("WorldSession"));
        sceneRoot.Name = "SceneRoot";
        sceneController = sceneRoot.GetComponent<SceneController>()
            ?? throw new InvalidDataException("The worlds' scene root has no controller.");
        sceneController.InitializeWorldEvents(RelayedEvents());
        sceneLoad = AddressLoader.LoadScene(entry.Type.address).OnCompleted(OnSceneLoadEnded);
    }

    /// <summary>Starts to load a world, and returns at once.</summary>
    /// <param name="onSceneLoaded">Runs first when the load has ended, however it has: listeners are attached there.</param>
    /// <param name="onVrmLoaded">Runs when the world is set up. The player's model, and the room, come later.</param>
    public static WorldModel Enter(
        WorldTypeModel type, bool multiplay, ConnectionTargetRoom? connectionTargetRoom, Action onSceneLoaded,
        Action<Action<byte[]>, Action<Exception>> getVrm, Action onVrmLoaded, CharacterModel character,
        AnimationData animationData, WorldCommon worldCommon, StateStore persistency, Context context) =>
        new(new Entry(
            type, multiplay, connectionTargetRoom, onSceneLoaded, getVrm, onVrmLoaded, character, animationData, worldCommon,
            persistency, context));

    /// <summary>An export and a world leave much behind. It is collected beside the frames, which must go on.</summary>
    private static void ReleaseMemory() => GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);

    /// <summary>
    /// Each lambda reads its event only when the signal is raised. Listeners that the stage
    /// attaches after the constructor, in OnSceneLoaded, are therefore reached too; passing the
    /// delegates themselves would fix them at their present null.
    /// </summary>
    private WorldEvents RelayedEvents()
    {
        var events = new WorldEvents();
        events.OnPlayerStateChangedEvent.AddListener(state => onPlayerStateChanged?.Invoke(state));
        events.OnModelLoadCompleted.AddListener(model => onModelLoadCompleted?.Invoke(model));
        events.OnModelDestroyed.AddListener(model => onModelDestroyed?.Invoke(model));
        events.OnModelInitialized.AddListener(model => onModelInitialized?.Invoke(model));
        events.OnInstantiateVRM.AddListener(model => onInstantiateVRM?.Invoke(model));
        events.OnInteractableChanged.AddListener(value => onInteractableChanged?.Invoke(value));
        events.OnCriticalError.AddListener(error => onCriticalError?.Invoke(error.Title, error.Message));
        events.OnModelLoadError.AddListener(message => onModelLoadError?.Invoke(message));
        events.OnInitializedEvent.AddListener(() => onLoad?.Invoke());
        events.OnExitRoom.AddListener(UnloadWorld);
        return events;
    }

    /// <summary>
    /// OnSceneLoaded must come first: it attaches the listeners, without which
    /// onAssetBundleLoadError and the onExit that follows a failed load would reach nobody.
    /// </summary>
    private void OnSceneLoadEnded(LoadOutcome<Scene> load)
    {
        Callback.Run(entry.OnSceneLoaded);
        if (load.Exception is { } fault)
        {
            Log.Exception(fault);
            Callback.Run(() => onAssetBundleLoadError?.Invoke(Texts.Current.Common.SomethingWentWrong));
            UnloadWorld();
            return;
        }

        // There are two guards because there are two waits: the outer Step covers leaving during
        // the scene load, the inner one leaving while the model is fetched, in which case the
        // bytes are dropped.
        Step(() => entry.GetVrm(vrm => Step(() => OnVrmArrived(load.Result!, vrm)), Fail));
    }

    /// <summary>
    /// SetUp runs from the callback of the asset sweep, so the sweep is over before the world's
    /// players are created. The user may leave during it, hence one more Step.
    /// </summary>
    private void OnVrmArrived(Scene scene, byte[] vrm)
    {
        Scene.Active = scene;
        ReleaseMemory();
        onExportedHostVRM?.Invoke();
        UnusedAssets.Unload(() => Step(() => SetUp(scene, vrm)));
    }

    /// <summary>
    /// Runs inside Step, so a missing setting or container ends in Fail and not in the caller.
    /// </summary>
    private void SetUp(Scene scene, byte[] vrm)
    {
        var setting = scene.Roots.FirstOrDefault(root => root.Name == WorldSetting.ObjectName)?.GetComponent<WorldSetting>()
            ?? throw new InvalidDataException($"The world {entry.Type.sceneName} has no root \"{WorldSetting.ObjectName}\".");
        var playerContainer = sceneController.Owner.FindChild(SceneRootTemplate.PlayerContainer)
            ?? throw new InvalidDataException("The worlds' scene root has no container for the players.");
        Cameras.SetCameraSettings(setting);
        SceneLoadNotice.SetUp(setting, () => setting.InitializeEntranceMovie(
            sceneController, Cameras.MainCamera.Owner, Cameras.ThirdPersonCamera.VirtualCamera.Owner));
        if (entry.IsMultiplay)
            StartTogether(vrm, setting, playerContainer);
        else
            StartAlone(vrm, setting, playerContainer);

        // The notices go out after the mode has been started, since receivers take the controller
        // from them and use it at once. The scene root is told separately because it is a clone
        // outside the loaded scene. The roots are copied first, so a receiver that adds or
        // destroys one does not disturb the loop.
        SceneLoadNotice.Send(sceneController.Owner, sceneController);
        foreach (var root in scene.Roots.ToArray())
            SceneLoadNotice.Send(root, sceneController);

        entry.OnVrmLoaded();
    }

    private void StartAlone(byte[] vrm, WorldSetting setting, SceneObject playerContainer)
    {
        sceneController.InitializeSinglePlayMode(
            entry.Type.sceneName, vrm, entry.Character, entry.Common.SinglePlayModePlayer, setting, playerContainer,
            entry.AnimationData);
        AnalyticsUtil.LogEnterStudioEvent(entry.Type.sceneName);
    }

    /// <summary>
    /// The invitation goes to the controller even when it is null; here it only decides which event
    /// is logged. It has no effect when IsMultiplay is false, as StartAlone does not read it.
    /// </summary>
    private void StartTogether(byte[] vrm, WorldSetting setting, SceneObject playerContainer)
    {
        sceneController.InitializeMultiplayMode(
            entry.Type.sceneName, vrm, entry.Character, entry.Common.MultiPlayModePlayer, entry.Persistency, entry.Context,
            entry.Invitation, setting, playerContainer, entry.AnimationData);
        if (entry.Invitation is { } room)
            AnalyticsUtil.LogEnterInvitedStudioEvent(entry.Type.sceneName, room.RegionCode, room.RoomId, room.RoomVersion);
        else
            AnalyticsUtil.LogEnterMultiplayStudioEvent(entry.Type.sceneName);
    }

    /// <summary>
    /// Looks at isLeaving only before the step begins. A step that waits must wrap its continuation
    /// in another Step.
    /// </summary>
    private void Step(Action step)
    {
        if (!isLeaving)
            Callback.Report(step, static () => { }, Fail);
    }

    /// <summary>
    /// A fault that arrives after leaving is still logged, but the controller is left alone, as it
    /// may already be destroyed. This does not call UnloadWorld itself.
    /// </summary>
    private void Fail(Exception fault)
    {
        Log.Exception(fault);
        if (!isLeaving)
            sceneController.ReportCriticalError();
    }

    /// <summary>A load that is still running ends first, so that the stage listens by the time of <see cref="onExit"/>.</summary>
    private void UnloadWorld()
    {
        if (isLeaving)
            return;

        // Set before the unloading starts, so a second OnExitRoom returns above and onExit is
        // raised at most once.
        isLeaving = true;
        AddressLoader.UnloadScene(sceneLoad, () =>
        {
            // The order matters: the scene root is destroyed at once, so that what only it held is
            // free for the collection and the asset sweep. onExit waits for the sweep.
            Scene.Active = mainScene;
            sceneController.Owner.DestroyNow();
            ReleaseMemory();
            UnusedAssets.Unload(() => onExit?.Invoke());
        });
    }

    /// <summary>
    /// GetVrm takes two continuations, one for the model's bytes and one for the failure.
    /// Invitation is null when the user was not invited to a particular room.
    /// </summary>
    private sealed record Entry(
        WorldTypeModel Type, bool IsMultiplay, ConnectionTargetRoom? Invitation, Action OnSceneLoaded,
        Action<Action<byte[]>, Action<Exception>> GetVrm, Action OnVrmLoaded, CharacterModel Character,
        AnimationData AnimationData, WorldCommon Common, StateStore Persistency, Context Context);
}
