using Kelvo.Engine.Files;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.LocalServices;
using Kelvo.Main.Studio.Stage;
using Kelvo.Main.Studio.StageType.WorldType;
using Kelvo.ResourceProviders;
using Kelvo.Studio.Player;
using Kelvo.Studio.World;
using Kelvo.Studio.World.Common;
using Kelvo.Studio.World.Network;
using Kelvo.Studio.World.WorldActions;

namespace Kelvo.Tests;

/// <summary>
/// Enters a world that is only a floor, with the packed scene root and players and the user's real character, but without the
/// stage's view model: what the world reports is written down instead.
/// </summary>
public abstract class SmallWorldTest : ProgramTest, IDisposable
{
    protected const string Address = "worlds/small";

    private static byte[]? exported;

    private readonly ServiceHost content;
    private readonly WorldCommon common;

    protected SmallWorldTest()
    {
        StartAtHome();
        exported ??= Host.Await<byte[]>(Main.ModelEditor!.GetVrm);
        common = Load<WorldCommon>(WorldCommon.Address);
        Animations = Load<AnimationData>(AnimationData.Address);
        content = ServeWorld(Path.Combine(App.DataFolder, "small-world"));
        AddressableAssets.Use(() => content.Address.ToString());
    }

    protected static byte[] Vrm => exported!;

    protected AnimationData Animations { get; }

    protected Kelvo.Main.Character.CharacterModel Character => App.Model.SelectedCharacter!;

    protected WorldModel World { get; private set; } = null!;

    protected SceneController Controller => World.sceneController;

    protected SceneTransform Player => Controller.PlayerCore!.Transform;

    protected SceneTransform View => World.camera!.Transform;

    protected List<string> Events { get; } = [];

    /// <summary>Runs when the world's scene has been loaded, and gets its setting.</summary>
    protected Action<WorldSetting>? Furnish { get; set; }

    protected Action<Action<byte[]>, Action<Exception>> GetVrm { get; set; } = (give, _) => give(Vrm);

    void IDisposable.Dispose()
    {
        content.Dispose();
        GC.SuppressFinalize(this);
        Dispose();
    }

    /// <summary>A seat at the place where one arrives, unless another is given.</summary>
    protected static InteractionSpot AddChair(WorldSetting setting, Vector3 position = default)
    {
        var chair = new SceneObject("Chair", setting.Owner);
        chair.Transform.Position = position;
        chair.AddComponent(new BoxCollider { IsTrigger = true, Size = Vector3.One });
        chair.AddComponent(new EmoteAction { ExcuteClipName = "sit" });
        return chair.AddComponent(new InteractionSpot { playerState = PlayerState.Chair });
    }

    protected void BeginEntry(bool multiplay = false, ConnectionTargetRoom? invitation = null, string address = Address)
    {
        World = WorldModel.Enter(
            new WorldTypeModel { sceneName = "Small", address = address }, multiplay, invitation, OnSceneLoaded,
            (give, fail) => GetVrm(give, fail), () => Events.Add("set up"), Character, Animations, common,
            App.Model.persistency, App.Model.modelEditor!.Context);
    }

    /// <summary>Ends when the player stands in the world, and forgets what was reported on the way.</summary>
    protected void Enter(bool multiplay = false, ConnectionTargetRoom? invitation = null)
    {
        BeginEntry(multiplay, invitation);
        WaitFor("load");
        World.ChangeCameraTargetTexture(new Vector2Int(480, 270));
        Host.Step(90);
        Events.Clear();
    }

    /// <summary>Ends the idle motions and the breath, which move the head, and with it the camera, by up to 10 cm.</summary>
    protected void HoldStill() => Controller.PlayerCore!.PlayerAnimator.Animator.Enabled = false;

    /// <summary>Gives other threads time, so that the clock of the frames does not run far ahead of the room's.</summary>
    protected void Until(Func<bool> condition) => Host.StepUntil(() => SpinWait.SpinUntil(condition, 4));

    protected void WaitFor(string report) => Until(() => Events.Contains(report));

    private static ServiceHost ServeWorld(string folder)
    {
        var setting = new SceneObject(WorldSetting.ObjectName);
        setting.AddComponent(new WorldSetting { FallHeight = -5, GuestSpawnPoints = [new(-2, 0, 0)] });
        var floor = Solids.Floor().Owner;
        var table = new AddressTableWriter();
        table.Bundle("small").AddScene("Small", [setting, floor]);
        table.Add(Address, "small", "Small");
        table.WriteTo(Path.Combine(folder, AddressTable.Folder));
        setting.DestroyNow();
        floor.DestroyNow();
        return ServiceHost.Start(folder, Path.Combine(folder, "records"));
    }

    private T Load<T>(string address) where T : class
    {
        var handle = AddressLoader.LoadAsset<T>(address);
        Host.StepUntil(() => handle.Status != LoadStatus.InProgress);
        return handle.Result ?? throw handle.Exception!;
    }

    private void OnSceneLoaded()
    {
        Events.Add("scene");
        World.onExportedHostVRM += () => Events.Add("exported");
        World.onLoad += () => Events.Add("load");
        World.onExit += () => Events.Add("exit");
        World.onAssetBundleLoadError += text => Events.Add($"no scene: {text}");
        World.onModelLoadError += text => Events.Add($"no model: {text}");
        World.onCriticalError += (title, text) =>
            Events.Add(text.StartsWith("An error", StringComparison.Ordinal) ? title : text);
        var events = Controller.WorldEvents;
        events.OnRoomPlayerCountChanged.AddListener(count => Events.Add($"{count} in the room"));
        events.OnVRMUploadFailed.AddListener(_ => Events.Add("upload failed"));
        events.OnDisconnectedUnexpectedly.AddListener(() =>
        {
            Events.Add("disconnected");
            Controller.Disconnect();
        });
        if (Scene.FindComponent<WorldSetting>() is { } setting)
            Furnish?.Invoke(setting);
    }
}
