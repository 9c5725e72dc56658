/*
 * Plays both sides of a room in one process: the program is the host, and a scripted member with
 * its own chat client is the guest. The constructor brings both into the room and the chat, so
 * each test starts with two players and two join lines. Messages travel over the room's services,
 * which is why tests wait with Until, which also drives the guest's chat client. What the guest
 * receives gathers in heard, and what the host sees is read from Lines.
 */
using Kelvo.Engine.Hosting;
using Kelvo.Studio.UI;
using Kelvo.Studio.World.Network;
using StageOverlay = Kelvo.Main.Studio.Overlay;

namespace Kelvo.Tests;

/// <summary>Hinata is the host of a room, and a guest whose name looks like markup has joined her.</summary>
public sealed class StageRoomTests : StageScreenTest
{
    /// <summary>
    /// Text in angle brackets must be shown as typed; if it were taken as markup, the name would be
    /// drawn large and lose its beginning.
    /// </summary>
    private const string GuestName = "<size=90>Ren";

    private readonly ScriptedMember guest;
    private readonly KelvoMobileChatClient guestChat;
    private readonly List<string?> heard = [];

    public StageRoomTests()
    {
        StartAtHome();
        Resize(1100, 800);
        App.EnterStage(RunningProgram.Atelier, multiplay: true);
        var controller = App.Model.studio.AnimationData!.MaleAnimation.controller;
        guest = new ScriptedMember(App.Services, "Ren", Stage.Room!.RoomName!, controller);
        guest.Room.NickName = GuestName;
        guestChat = new KelvoMobileChatClient(guest.Room);
        // The channel can be joined only once the chat server has answered, so this handler has to
        // be attached before Connect is called.
        guestChat.OnChatServerConnected += chat => chat.JoinChannel(guest.Room.RoomName!);
        guestChat.OnChatMessagesReceived += (_, data) => heard.Add(data.message);
        // The host has to be in the chat before the guest connects, so that the guest's join line
        // reaches the host's log.
        Until(() => Stage.Room.Views.Count == 2 && Lines.Contains("Hinata joined."));
        guestChat.Connect();
        Until(() => Lines.Contains($"{GuestName} joined."));
    }

    private List<string> Lines =>
        [.. Stage.Logs!.Owner.GetComponentsInTree<Kelvo.Studio.UI.Log>(includeInactive: true).Select(line => line.MessageText)];

    /// <summary>
    /// Relies on exactly one view that is not the host's own; Single throws if the guest is not
    /// there yet or there are more.
    /// </summary>
    private Vector3 GuestPosition => Stage.Room!.Views.Single(view => !view.IsMine).Transform.Position;

    [Fact]
    public void Enter_sends_a_message_as_typed_and_it_is_shown_and_read_once_the_room_has_sent_it_back()
    {
        Assert.Equal((true, true, false), (App.Texts.Contains("2 / 4"), IsShown("Unread"), IsShown("PlaceModel")));
        App.Keep("stage/room");
        Click("Chat");
        // The field must have the focus before each text, so sending keeps it ready for the next.
        // The third text is only blanks: it is not sent, and Enter then empties the field and
        // gives up the focus.
        foreach (var text in (string[])[" hi <b> ", "again", "  "])
        {
            Assert.IsType<TextField>(Focus.Current);
            Host.Type(text);
            Host.Press(Key.Enter);
        }

        Assert.Equal((null, ""), (Focus.Current, App.Find("Stage/Field").Owner.GetComponent<TextField>()!.Text));
        // Both ends are awaited, since the guest's copy and the host's own line arrive separately.
        // Exactly two messages may be heard, with blanks and brackets untouched.
        Until(() => heard.Count == 2 && Lines.Contains("again"));
        Assert.Equal([" hi <b> ", "again"], heard);
        Assert.Equal([$"{GuestName} joined.", " hi <b> ", "again"], Lines.Where(line => line != "").TakeLast(3));

        Click("LogsDrawerTransform/DrawerCloserButtonTransform");
        Assert.False(IsShown("Unread"));
    }

    [Fact]
    public void A_message_that_is_half_written_or_too_long_stays_in_the_field_and_is_forgotten_with_its_room()
    {
        Click("Chat");
        Click("Field");
        Host.Type("Wait ");
        // The draft has to survive both Escape and the closing of the drawer, so the two parts
        // come out as one message, "Wait for me".
        Host.Press(Key.Escape);
        Click("Field");
        Host.Type("for me");
        Click("LogsDrawerTransform/DrawerCloserButtonTransform");
        Click("Chat");
        Click("Field");
        Host.Press(Key.Enter);
        Until(() => heard.Count > 0);
        Assert.Equal("Wait for me", Assert.Single(heard));

        // One character over the limit: the text is refused and kept whole. A single Backspace
        // brings it to 500, which is still allowed and sent.
        Host.Type(new string('a', 501));
        Host.Press(Key.Enter);
        App.Keep("stage/chat-too-long");
        Assert.Equal((501, "A message can have up to 500 characters."), (Stage.MessageDraft.Length, Main.Toast.Message));
        Host.Press(Key.Backspace);
        Host.Press(Key.Enter);
        Until(() => heard.Count > 1);
        Assert.Equal(500, heard[1]!.Length);

        Host.Type("Bye");
        App.LeaveStage();
        Assert.Equal("", Stage.MessageDraft);
    }

    [Fact]
    public void An_open_log_follows_new_lines_until_the_wheel_has_turned_it_back()
    {
        Click("Chat");
        var view = Stage.Logs!.Owner.GetComponent<ScrollView>()!;
        Say(20);
        App.Keep("stage/chat");
        // Position 0 is the end with the newest line, and 1 the beginning of the log. After the
        // wheel has gone back to 1, one more line must not move the view.
        Assert.Equal(0, view.NormalizedPosition.Y, 0.001f);

        Host.Do(new WheelTurned(new(0, 30), view.Rect.WorldArea.Center));
        App.Settle();
        Say(1);
        Assert.Equal(1, view.NormalizedPosition.Y, 0.001f);

        void Say(int lines)
        {
            for (var i = 0; i < lines; i++)
            {
                Stage.Logs!.Add(i % 3 == 0 ? "Shall we take one together by the window? The light is lovely." : "いいね！", "Ren");
                // A frame after each line lets the view follow step by step, not just once at the
                // end.
                Host.Step();
            }
        }
    }

    [Fact]
    public void A_long_message_with_markup_gets_a_small_bubble_that_leaves_the_screen_with_its_speaker()
    {
        // Forty times 12 characters and the tag of 10 make 490, just within the limit of 500.
        guestChat.SendMessage($"<size=200>{string.Concat(Enumerable.Repeat("Look at me! ", 40))}");
        Until(() => IsShown("Bubble"));
        var camera = App.CurrentStage.camera!.Transform;
        MoveGuestTo(App.Avatar.Transform.Position + camera.Right);
        App.Keep("stage/bubble");
        var bubble = App.Find("Stage/Bubble");
        Assert.StartsWith("<size=200>Look", bubble.Owner.GetComponent<SpeechBubble>()!.ChatMessage!.Layout.VisibleText);
        Assert.True(bubble.Size is { X: <= 134, Y: <= 46 }, $"It is {bubble.Size} large.");
        Assert.True(IsOnScreen());

        // Puts the guest five units behind the camera and two lower. A plain projection could
        // bring such a point back into the window, so the bubble's middle is checked to be
        // outside.
        MoveGuestTo(camera.Position - camera.Forward * 5 - Vector3.UnitY * 2);
        Assert.False(IsOnScreen());

        bool IsOnScreen() => new Rect(Vector2.Zero, Screen.Size).Contains(bubble.WorldArea.Center);
    }

    [Fact]
    public void A_tap_on_a_guest_offers_the_host_to_put_them_out_in_place_of_the_other_drawers()
    {
        MoveGuestTo(App.Avatar.Transform.Position + App.CurrentStage.camera!.Transform.Right * 0.8f);
        // Two drawers are opened first, so that the check below shows that the guest's drawer
        // replaces both.
        Click("Pose");
        Click("Chat");
        TapGuest();
        App.Keep("stage/player-info");
        Assert.Equal(("PlayerInfo", GuestName, true), (OpenDrawers, SeenTextOf(GuestName), IsOnTop("Stick")));

        Host.Click(Screen.Size * new Vector2(0.3f, 0.8f));
        App.Settle();
        Assert.Equal("", OpenDrawers);

        TapGuest();
        Click("Kick");
        Until(() => !guest.Room.InRoom && App.Texts.Contains("1 / 4"));
        Assert.Equal("", OpenDrawers);

        void TapGuest()
        {
            // Aims 0.8 above the guest's position to hit the body. The viewport gives shares of
            // the screen, and multiplying by its size gives pixels.
            Host.Click(App.CurrentStage.camera!.WorldToViewport(GuestPosition + Vector3.UnitY * 0.8f).AsVector2() * Screen.Size);
            App.Settle();
        }
    }

    [Theory]
    [InlineData(StageOverlay.Share, StageOverlay.None)]
    [InlineData(StageOverlay.Reconnect, StageOverlay.Reconnect)]
    public void The_invitation_is_copied_and_closes_no_dialog_but_its_own(StageOverlay meanwhile, StageOverlay after)
    {
        Clipboard.Text = "";
        Click("Invite");
        App.Keep("stage/invite");
        // Pressed directly and not by a settled click, so that the overlay can be set while the
        // invitation is still being made. If Share is still open when the copy is done, it closes;
        // a Reconnect dialog that came up meanwhile must stay.
        App.Find("Stage/ShareDialog/Confirm").Owner.GetComponent<ButtonControl>()!.Activate();
        Stage.Overlay = meanwhile;
        Until(() => Clipboard.Text != "");

        Assert.Contains($"roomId={guest.Room.RoomName}", Clipboard.Text);
        Assert.Equal(after, Stage.Overlay);
    }

    [Fact]
    public void An_invitation_that_cannot_be_made_says_so()
    {
        Click("Invite");
        // With the connection gone no invitation can be made, so confirming must show a message
        // and close the dialog.
        Stage.Room!.Disconnect();
        Click("ShareDialog/Confirm");

        Assert.Equal(("失敗しました。", false), (Main.Toast.Message, Stage.ShowShareConfirmation));
    }

    /// <summary>Takes only two frames of scene time, since a bubble goes after some seconds.</summary>
    private void MoveGuestTo(Vector3 position)
    {
        guest.Own!.Transform.Position = position;
        // Scene time stands still while the network brings the new position across in real time,
        // up to 10 milliseconds a try. The guest's own object moves at once, but the host's copy
        // of it has to be awaited.
        Host.StandStillUntil(() => SpinWait.SpinUntil(() => Vector3.Distance(GuestPosition, position) < 0.05f, 10));
        Host.Step(2);
    }

    private void Until(Func<bool> condition) => Host.StepUntil(() =>
    {
        // Nothing in the program drives the guest's chat client, so its events come only while
        // this is called. The short spin then gives the network real time in each frame.
        guestChat.Update();
        return SpinWait.SpinUntil(condition, 10);
    });
}
