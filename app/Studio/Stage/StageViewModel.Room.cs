using System.Globalization;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Network;
using Kelvo.Studio.UI;
using Kelvo.Studio.World;
using Kelvo.Studio.World.Network;

namespace Kelvo.Main.Studio.Stage;

// A world's room: the upload that comes before it, its members and its chat.
public sealed partial class StageViewModel
{
    private int roomPlayerCount;

    /// <summary>The stage screen puts its banner here, as it does its log and its bubbles.</summary>
    public Announcement? Announcement { get => field.OrNull(); set => Set(ref field, value); }

    public Logs? Logs { get => field.OrNull(); set => Set(ref field, value); }

    public SpeechBubbles? SpeechBubbles { get => field.OrNull(); set => Set(ref field, value); }

    public bool HasUnreadMessage { get; private set; }

    /// <summary>What the user is writing to the room.</summary>
    public string MessageDraft { get; set => Set(ref field, value); } = "";

    public PlayerViewModel? LastSelectedPlayer { get; set => Set(ref field, value); }

    public bool IsMultiplayMode => studioModel.stage is WorldModel { isMultiplayMode: true };

    public string RoomPlayerCount => $"{roomPlayerCount} / 4";

    /// <summary>The client of the current world, which never connects when it is visited alone.</summary>
    public RoomClient? Room => OpenWorld?.sceneController?.Room;

    public void Reconnect()
    {
        CloseDialogs();
        OpenWorld?.Reconnect();
    }

    /// <summary>Remembers the member at a point of the picture, and returns whether the user may put them out.</summary>
    public bool SelectPlayer(Vector2 normalizedPosition)
    {
        if (!IsMultiplayMode || OpenWorld?.SelectPlayer(normalizedPosition) is not { } member)
            return false;

        LastSelectedPlayer = new PlayerViewModel(member, Room!, Resources);
        return LastSelectedPlayer.CanKick;
    }

    public void SendMessage(string message) => OpenWorld?.SendMessage(message);

    public void MarkMessagesAsRead()
    {
        HasUnreadMessage = false;
        OnPropertyChanged(nameof(HasUnreadMessage));
    }

    public NetworkView? FindSendersNetworkView(string? userId) =>
        Room?.Views.FirstOrDefault(view => view.Player?.UserId == userId);

    /// <summary>An upload outlasts its stage, and the ids that it brings must be saved all the same.</summary>
    private void ListenToUpload(SceneController controller, StageVisit visit)
    {
        var events = controller.WorldEvents;
        events.OnVRMUploadStarted.AddListener(visit.Guard(Main.VRMUploadingMessage.Show));
        events.OnKelvoHubIdUpdated.AddListener(() => Main.SaveHubIds(controller.Upload.Character, controller.Upload.Model));
        events.OnVRMUploadSucceeded.AddListener(() =>
        {
            Main.SaveState(skipThumbnails: true);
            Main.VRMUploadingMessage.Hide();
            visit.Run(Models.RenewOwnModels);
        });
        events.OnVRMUploadFailed.AddListener(error =>
        {
            if (error is not null)
                Engine.Log.Exception(error);

            Main.VRMUploadingMessage.Hide();

            // One for newcomers only is tried again when the next comes.
            if (!visit.IsOver && !controller.IsOwnModelShared)
                LeaveAfterFailedUpload(error);
        });
    }

    private void LeaveAfterFailedUpload(Exception? error)
    {
        try
        {
            Exit(preserveAnimationAndLogo: false, null);
        }
        finally
        {
            Main.ShowUploadFailure(error);
        }
    }

    private void ListenToRoom(SceneController controller, StageVisit visit)
    {
        var events = controller.WorldEvents;
        events.OnInitializedEvent.AddListener(
            visit.Guard(() => Announce(nameof(IsMultiplayMode), nameof(ShowShareButton), nameof(ShowModelPlaceButton))));
        events.OnRoomPlayerCountChanged.AddListener(visit.Guard<int>(count =>
        {
            roomPlayerCount = count;
            OnPropertyChanged(nameof(RoomPlayerCount));
        }));
        events.OnDisconnectedUnexpectedly.AddListener(visit.Guard(() => OnDisconnected(controller)));

        var chat = controller.ChatClient;
        var texts = Messages.Main.Studio.Stage.StageViewModel;
        chat.OnChannelJoined += visit.Guard<string>(_ => AddLine(texts.ChannelJoined, texts.Notification));
        chat.OnChatMessagesReceived += visit.Guard<string, ChatMessageData>((_, data) => OnChatMessage(data));
        chat.OnUserJoinReceived += visit.Guard<string, UserJoinData>((_, data) =>
        {
            var text = string.Format(CultureInfo.CurrentCulture, texts.UserJoined, data.chatUserName);
            AddLine(text, texts.Notification);
            Announcement?.Show(text);
        });
    }

    private void OnDisconnected(SceneController controller)
    {
        controller.Disconnect();

        // The offer to reconnect would lie under the loading overlay, where nobody can answer it.
        if (IsBeingLoaded)
            OnCriticalError(Messages.Studio.World.SceneController.Error, Messages.Studio.World.SceneController.ErrorDefault);
        else
            Overlay = Overlay.Reconnect;
    }

    private void OnChatMessage(ChatMessageData data)
    {
        var message = data.message ?? "";
        AddLine(message, data.senderName ?? "");

        // The sender may have left, or their model may be on its way still.
        var head = FindSendersNetworkView(data.senderUserId)?.Owner.GetComponent<Animator>()?.GetBone(HumanBone.Head);
        if (head is not null && OpenStage?.camera is { } camera)
            SpeechBubbles?.Add(new SpeechBubbleData(camera, ResolutionScaleDenominator, head, message));
    }

    private void AddLine(string message, string sender)
    {
        // Whoever has the log open reads along.
        HasUnreadMessage = Logs is not { IsActiveAndEnabled: true };
        Logs?.Add(message, sender);
        OnPropertyChanged(nameof(HasUnreadMessage));
    }
}
