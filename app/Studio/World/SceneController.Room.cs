using Kelvo.Engine.Network;
using Kelvo.Engine.Scenes;
using Kelvo.Main.Character;
using Kelvo.Studio.Player;
using Kelvo.Studio.World.Network;
using Kelvo.Util;
using KelvoCore.Editing;

namespace Kelvo.Studio.World;

// The way into a room and out of it, and the other members' players.
public sealed partial class SceneController : IRoomListener
{
    public const int MaxPlayers = 4;

    private readonly HashSet<RoomPlayer> membersWithPlayer = [];
    private (string TemplateName, byte[] Vrm, InDeviceCharacterModel Character) ownPlayer;
    private string? roomId;
    private bool kicked;

    /// <summary>There is one in single play too, where it never connects.</summary>
    public RoomClient Room { get; } = new(WorldRooms.Settings);

    /// <inheritdoc cref="Room"/>
    public KelvoMobileChatClient ChatClient { get; }

    public bool IsMultiplayMode { get; set; }

    /// <summary>Starts to connect, and beside that to upload the model for the others. The player comes with the join.</summary>
    public void InitializeMultiplayMode(
        string sceneName, byte[]? vrmFile, CharacterModel character, SceneObject playerTemplate, StateStore persistency,
        Context context, ConnectionTargetRoom? connectionTargetRoom, WorldSetting worldSetting, SceneObject playerContainer,
        AnimationData animationData)
    {
        this.worldSetting = worldSetting;
        this.playerContainer = playerContainer;
        if (vrmFile is null)
        {
            WorldEvents.OnVRMUploadFailed.Invoke(new InvalidOperationException("プレイヤーキャラクターのVRMがnullです"));
            return;
        }

        this.sceneName = sceneName;
        ownPlayer = (playerTemplate.Name, vrmFile, new InDeviceCharacterModel(character));
        var pool = new RegisteredTemplatePool(animationData);
        pool.Register(playerTemplate);
        Room.Pool = pool;
        Room.NickName = character.name;
        Room.FixedRegion = connectionTargetRoom?.RegionCode;
        roomId = connectionTargetRoom?.RoomId;
        IsMultiplayMode = true;
        if (!Room.Connect())
            ReportCriticalError();

        UploadIfNeeded(character, persistency, context);
    }

    public void Disconnect()
    {
        ChatClient.Disconnect();
        Room.Disconnect();
        OnRoomGone();
    }

    /// <summary>Connects anew, and so joins the same room again.</summary>
    public void Reconnect()
    {
        if (!exited)
            Room.Connect();
    }

    /// <summary>Shows another member's player with the placeholder. False for their second since they joined.</summary>
    public bool SetupOtherClientPlayerCore(PlayerCore player)
    {
        if (!membersWithPlayer.Add(player.Owner.GetComponent<NetworkView>()!.Player!))
            return false;

        player.Owner.Tag = StageTags.MultiPlayer;
        player.Owner.SetParent(playerContainer, keepWorldPose: true);
        player.PlayerAnimator.ReplacePlayerAnimation(CharacterType.Male);
        player.ReplaceByTemplate(PlaceholderTemplate!);

        // One warning for each member, so that nobody can fill the others' screens by naming bad models.
        player.OnModelLoadError.AddListener(WarnOnce);
        return true;

        void WarnOnce(string message)
        {
            player.OnModelLoadError.RemoveListener(WarnOnce);
            WorldEvents.OnModelLoadError.Invoke(message);
        }
    }

    void IRoomListener.OnReadyToJoin()
    {
        if (!kicked)
            Room.JoinOrCreate(roomId ??= Guid.NewGuid().ToString("N"), MaxPlayers);
    }

    void IRoomListener.OnJoinFailed(int code, string message)
    {
        Log.Warning($"The room could not be joined ({code}): {message}");

        // The user is asked at the very moment of the loss, so their first try may well come too early.
        if (code == JoinFailure.NoConnection && lastModel is not null)
        {
            WorldEvents.OnDisconnectedUnexpectedly.Invoke();
            return;
        }

        var texts = Texts.Current.Studio.World.SceneController;
        WorldEvents.OnCriticalError.Invoke(
            (texts.JoinRoomFailed, code == JoinFailure.RoomFull ? texts.ErrorGameFull : texts.ErrorDefault));
    }

    void IRoomListener.OnJoined()
    {
        ReportPlayerCount();
        SpawnNetworkedPlayer();
        ChatClient.Connect();
        AnalyticsUtil.LogJoinMultiplayRoomEvent(sceneName, Room.Region!, Room.RoomName!, Room.Settings.AppVersion);
    }

    void IRoomListener.OnPlayerEntered(RoomPlayer player)
    {
        ReportPlayerCount();
        RenewLostLicense();
    }

    void IRoomListener.OnPlayerLeft(RoomPlayer player)
    {
        membersWithPlayer.Remove(player);
        ReportPlayerCount();
    }

    void IRoomListener.OnLeftRoom()
    {
        kicked = true;
        OnRoomGone();
        ReportCriticalError();
    }

    void IRoomListener.OnDisconnected(DisconnectCause cause)
    {
        if (!kicked)
            return;

        kicked = false;
        WorldEvents.OnDisconnectedUnexpectedly.Invoke();
    }

    protected override void OnEnabled() => Room.AddListener(this);

    protected override void OnDisabled() => Room.RemoveListener(this);

    private void SpawnNetworkedPlayer()
    {
        // Somebody may stand there. Two players at exactly one point would make way in the same direction, again and again.
        var aside = Vector3.Transform(Vector3.UnitZ * 0.02f, MathUtil.Euler(0, Random.Shared.Next(360), 0));
        var arrival = FreeArrival();
        var place = worldSetting!.SpawnPointAfter(arrival) + aside;
        var rotation = worldSetting.InitialCharacterRotation;
        if (worldSetting.GuestYawAfter(arrival) is { } yaw)
        {
            rotation = MathUtil.Euler(0, yaw, 0);
            worldSetting.LookTarget?.SetRotation(yaw, worldSetting.LookTarget.Rotation.Y);
        }

        var player = Room.Instantiate(ownPlayer.TemplateName, place, rotation);
        player.SetParent(playerContainer, keepWorldPose: true);
        TakeControlOf(player.GetComponent<PlayerCore>()!, ownPlayer.Vrm, ownPlayer.Character);
        RequestLicenseWhenReady(mayBeDeleted: true);
    }

    /// <summary>
    /// Those who have stayed may still stand where they arrived, which only their numbers tell. In a room that nobody has left,
    /// it is the number of the others.
    /// </summary>
    private int FreeArrival()
    {
        var others = Room.Players.Where(static player => !player.IsLocal)
            .Select(static player => player.Number % MaxPlayers).ToList();
        var number = Room.LocalPlayer!.Number;
        while (others.Remove(number % MaxPlayers))
            number += MaxPlayers - 1;

        return (number - 1) % MaxPlayers;
    }

    /// <summary>The player lasts until the end of the frame, which lets its spot give back the camera and the seat.</summary>
    private void OnRoomGone()
    {
        membersWithPlayer.Clear();
        CurrentInteraction?.CancelInteraction();
    }

    private void ReportPlayerCount() => WorldEvents.OnRoomPlayerCountChanged.Invoke(Room.Players.Count);

    private void OnJoinChannel(KelvoMobileChatClient client) => client.JoinChannel(roomId!);

    private void OnChatServerDisconnected()
    {
        if (!exited)
            WorldEvents.OnDisconnectedUnexpectedly.Invoke();
    }
}
