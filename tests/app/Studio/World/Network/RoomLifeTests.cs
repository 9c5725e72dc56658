/*
 * Plays through the life of a shared room from entering to leaving, including lost connections,
 * refused requests and late answers. The main test is a table of scripts: Do turns each phrase
 * into an action, and the reports gathered in Events must match the words behind the colon. Faults
 * of the local services hold or refuse a request, and have to be set up by a step before the one
 * that sends it. The other tests follow what outlasts a reconnection: the room's name, the chat,
 * the view and the picked model.
 */
using Kelvo.Engine.Vrm;
using Kelvo.LocalServices;
using Kelvo.Studio.Player;
using Kelvo.Studio.World.Camera;
using KelvoSDK.OAuth;

namespace Kelvo.Tests;

public sealed class RoomLifeTests : WorldRoomTest
{
    private static readonly byte[] NotNow = [.. """{"error":{"code":"DOWN","message":"Not now."}}"""u8];

    /// <summary>
    /// Other visitors are kept by name so that a later step can make the same one leave or kick.
    /// </summary>
    private readonly Dictionary<string, ScriptedMember> members = [];
    /// <summary>
    /// One source serves whichever request is held. It can be completed only once, so a script may
    /// contain a single "answer".
    /// </summary>
    private readonly TaskCompletionSource heldAnswer = new();

    /// <summary>
    /// The pattern is false for null as well as for an empty text, so both count as not uploaded.
    /// </summary>
    private bool IsUploaded => Character.SelectedModel!.lastKelvoHubUploadedApplicationVersion is { Length: > 0 };

    /// <summary>After each step exactly the reports behind its colon have come, in that order.</summary>
    [Theory]
    [InlineData(
        1, "Bob comes", "enter: 2 in the room, load", "licensed", "Cy comes: 3 in the room", "Bob goes: 2 in the room",
        "exit: exit")]
    [InlineData(0, "Bob comes", "Cy comes", "Di comes", "Ed comes", "enter: This room is full.", "exit: exit")]
    [InlineData(1, "Bob comes", "enter: 2 in the room, load", "licensed", "Bob kicks: Error", "exit: exit")]
    [InlineData(0, "refuse the connection", "enter: Failed to join", "exit: exit")]
    [InlineData(1, "hold the connection", "enter", "uploaded", "answer: 1 in the room, load", "licensed")]
    [InlineData(1, "hold the upload", "enter: 1 in the room, load", "answer", "licensed")]
    [InlineData(0, "hold the upload", "enter: 1 in the room, load", "exit: exit", "answer", "uploaded")]
    [InlineData(0, "hold the connection", "enter", "uploaded", "exit: exit", "answer")]
    [InlineData(0, "hold the connection", "refuse the upload", "enter: upload failed", "exit: exit")]
    [InlineData(0, "hold the connection", "enter", "uploaded", "logout", "answer: 1 in the room, upload failed, load")]
    [InlineData(1, "hold the upload", "refuse the licence", "enter: 1 in the room, load", "answer: upload failed")]
    [InlineData(
        2, "Bob comes", "enter: 2 in the room, load", "licensed", "drop: Error, disconnected",
        "refuse the connection", "reconnect: disconnected", "reconnect: 2 in the room, load", "licensed", "exit: exit")]
    [InlineData(
        1, "enter: 1 in the room, load", "licensed", "drop: Error, disconnected",
        "Bob comes", "Cy comes", "Di comes", "Ed comes", "reconnect: This room is full.")]
    [InlineData(3, "enter: 1 in the room, load", "licensed", "delete", "Bob comes: 2 in the room", "licensed")]
    [InlineData(
        4, "enter: 1 in the room, load", "licensed", "delete", "hold the licence", "Bob comes: 2 in the room",
        "Cy comes: 3 in the room", "licensed", "answer", "Bob goes: 2 in the room")]
    [InlineData(
        4, "enter: 1 in the room, load", "licensed", "delete", "refuse the upload", "Bob comes: 2 in the room, upload failed",
        "Cy comes: 3 in the room", "licensed")]
    [InlineData(
        3, "enter: 1 in the room, load", "licensed", "delete", "drop: Error, disconnected",
        "reconnect: 1 in the room, load", "licensed")]
    public void The_room_reports_each_turn_once_and_one_licence_is_asked_for_each_join(int licenses, params string[] steps)
    {
        foreach (var step in steps)
        {
            // Earlier reports are dropped so that the comparison covers this step alone.
            Events.Clear();
            var parts = step.Split(": ");
            Do(parts[0]);
            // "enter: 2 in the room, load" runs "enter" and expects two reports. A step without a
            // colon expects none, so a surprise report fails it.
            string[] expected = parts is [_, var reports] ? reports.Split(", ") : [];
            Until(() => Reports().Count >= expected.Length);
            // Until returns as soon as enough reports are there. The further frames give surplus
            // ones the time to show up, which matters most when none is expected.
            Host.Step(20);
            Assert.Equal(expected, Reports());
        }

        // Requests are counted, not licences granted: the script that refuses the licence still
        // expects 1, and those that leave before the upload is done expect 0.
        Assert.Equal(licenses, Requests(LicensePath));
    }

    [Fact]
    public void Without_an_invitation_a_new_room_is_opened_whose_chat_and_name_outlast_a_lost_connection()
    {
        var heard = new List<string?>();
        // The furnishing has to be set before Enter, which builds the scene with it.
        Furnish = setting => AddChair(setting);
        Enter(multiplay: true);
        Controller.ChatClient.OnChatMessagesReceived += (_, line) => heard.Add($"{line.senderName}: {line.message}");
        var name = Controller.Room.RoomName!;
        Assert.Matches("^[0-9a-f]{32}$", name);
        var chair = Controller.CurrentInteraction!;
        var states = new List<PlayerState>();
        World.onPlayerStateChanged += states.Add;
        chair.ExecuteInteraction();
        // A chair that is taken is no longer valid for interaction, so this shows that the player
        // has sat down. The same check below shows that it is free again.
        Until(() => !chair.IsValid);

        DropLastConnection();
        WaitFor("disconnected");
        Host.Step(5);
        Assert.Equal([PlayerState.Chair, PlayerState.Normal], states);
        Assert.Null(World.currentVRM);
        // Input without an avatar must do no harm; the test would fail here if the call threw.
        World.Move(Vector3.UnitY);

        // The line is sent from the handler because a message needs the channel to be joined
        // again. It is subscribed before Reconnect so that the event cannot be missed.
        Controller.ChatClient.OnChannelJoined += _ => World.SendMessage("ただいま");
        World.Reconnect();
        Until(() => heard.Count > 0 && chair.IsValid && World.currentVRM is not null);
        Assert.Equal(["Hinata: ただいま"], heard);
        Assert.Equal(name, Controller.Room.RoomName);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void Who_comes_back_in_photo_mode_is_in_the_picture_and_gets_the_model_that_was_picked_last(bool wasPickedBefore)
    {
        Enter(multiplay: true);
        // The model's hub id is used below to pick it again, so the upload and the licence have to
        // be finished first.
        Until(() => IsUploaded && OwnLicense is not null);
        // The player goes far from the entrance, so a photo camera that stayed behind on the
        // return would not have the face in view.
        Player.Position = new Vector3(9, 0, 20);
        Host.Step(90);
        World.ChangeCameraMode(CameraMode.Photo);
        Host.Step();
        if (wasPickedBefore)
            World.ReplaceModel(Character.SelectedModel!.kelvoHubId!);

        DropLastConnection();
        WaitFor("disconnected");
        Host.Step(5);

        // Counting starts after the loss, so that only models loaded from here on are counted.
        var arrivals = 0;
        World.onModelLoadCompleted += _ => arrivals++;
        if (!wasPickedBefore)
            World.ReplaceModel(Character.SelectedModel!.kelvoHubId!);

        World.Reconnect();
        Until(() => arrivals > 0);
        Host.Step(2);
        var face = World.camera!.WorldToViewport(World.currentVRM!.GetComponent<FirstPerson>()!.EyePoint);
        // Viewport coordinates run from 0 to 1 across the picture, and Z is the distance from the
        // camera. The face must be well inside the frame and neither too close nor too far.
        Assert.True(face is { X: > 0.2f and < 0.8f, Y: > 0.2f and < 0.9f, Z: > 1 and < 4 }, $"The face is at {face}.");
        // Both cases pick the model that is already selected, so the second load is the only sign
        // that the pick was carried out.
        Until(() => arrivals == 2);
    }

    /// <summary>Without the steps of every entry, and with one "disconnected" where room and chat both say so.</summary>
    private List<string> Reports() =>
    [
        .. Events.Where((report, i) => report != "disconnected" || Events.IndexOf(report) == i)
            .Where(report => report is not ("scene" or "exported" or "set up")),
    ];

    /// <summary>A licence ends with its model.</summary>
    private bool IsLicensed()
    {
        try
        {
            // OwnLicense may still hold the id of a licence whose model was deleted, so the
            // records are asked. Their refusal counts as no licence, which lets Until go on
            // polling until a new one is there.
            return OwnLicense is { } id && App.Services.Records.Licenses.Get(id, viewer: null) is not null;
        }
        catch (Refusal)
        {
            return false;
        }
    }

    /// <summary>
    /// Matches a phrase word by word and runs the action it stands for. The middle word of "hold
    /// the upload" is ignored, and names must be a single word. "goes" and "kicks" need an earlier
    /// "comes" of the same name, or the lookup throws.
    /// </summary>
    private void Do(string step)
    {
        // A refusal is used up by the request it meets: after "refuse the connection" the first
        // "reconnect" fails and the next one succeeds.
        var faults = App.Services.Faults;
        Action action = step.Split(' ') switch
        {
            ["enter"] => () => BeginEntry(multiplay: true, Invitation),
            ["exit"] => World.Exit,
            ["reconnect"] => World.Reconnect,
            ["drop"] => DropLastConnection,
            ["answer"] => heldAnswer.SetResult,
            ["logout"] => Authentication.Instance.Logout,
            ["licensed"] => () => Until(IsLicensed),
            ["delete"] => () => App.Services.Records.Models.Delete(
                Character.SelectedModel!.kelvoHubId!, App.Services.Records.Accounts.Enter("Ada")),
            ["uploaded"] => () => Until(() => IsUploaded),
            ["hold", _, "connection"] => () => faults.Hold("/api/rooms", heldAnswer.Task),
            ["hold", _, "upload"] => () => faults.Hold("/api/character_models", heldAnswer.Task),
            ["hold", _, "licence"] => () => faults.Hold(LicensePath, heldAnswer.Task),
            ["refuse", _, "connection"] => () => faults.Answer("/api/rooms", 503),
            ["refuse", _, "upload"] => () => faults.Answer("/api/character_models", 500, NotNow),
            ["refuse", _, "licence"] => () => faults.Answer(LicensePath, 500, NotNow),
            [var name, "comes"] => () => members[name] = Join(name),
            [var name, "goes"] => members[name].Room.Disconnect,
            [var name, "kicks"] => () => members[name].Room.Kick(members[name].Room.Players[^1]),
            _ => throw new ArgumentException($"There is no step \"{step}\"."),
        };
        action();
    }
}
