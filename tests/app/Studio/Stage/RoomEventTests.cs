/*
 * Runs the whole program from its home screen and checks how a stage answers the events of a room:
 * messages, a lost connection, and uploads that end late or fail. Each test enters a stage through
 * App, steps frames until the awaited state is there, and then raises an event on the scene
 * controller or acts on the view model. World casts the current stage to WorldModel, so a stage of
 * that kind has to be entered before World is read.
 */
using Kelvo.Main.Studio.Stage;
using Kelvo.Studio.World;
using static Kelvo.Testing.RunningProgram;

namespace Kelvo.Tests;

public sealed class RoomEventTests : ProgramTest
{
    public RoomEventTests() => StartAtHome();

    private StageViewModel Stage => App.Stage;

    private SceneController World => ((WorldModel)App.CurrentStage).sceneController;

    [Fact]
    public void A_message_is_logged_with_a_bubble_while_its_sender_is_there_and_without_one_after_that()
    {
        App.EnterStage(Atelier, multiplay: true);
        // Joining leaves an unread line of its own. It is awaited and marked as read first, so
        // that the unread mark checked below can come only from "Hello".
        Host.StepUntil(() => Stage.HasUnreadMessage && Lines().Contains("Hinata joined."));
        Stage.MarkMessagesAsRead();
        Say("Hello");
        Assert.Equal((true, true), (Stage.HasUnreadMessage, App.Texts.Contains("Hello")));

        // Removes the sender's object but not the connection: the next message still reaches the
        // log, which Say waits for, but has no speaker to put a bubble over.
        Stage.FindSendersNetworkView(World.Room.UserId)!.Owner.DestroyNow();
        Say("Gone");
        Assert.DoesNotContain("Gone", App.Texts);

        App.LeaveStage();
        Assert.Equal((false, "0 / 4"), (Stage.HasUnreadMessage, Stage.RoomPlayerCount));
        Assert.Empty(Lines());

        void Say(string message)
        {
            Stage.SendMessage(message);
            Host.StepUntil(() => Lines().Contains(message));
        }

        // Reads the log anew at each call. Inactive objects are searched too, and lines whose own
        // object is switched off are then dropped, which is why the log counts as empty after the
        // stage is left.
        string[] Lines() =>
        [
            .. Stage.Logs!.Owner.GetComponentsInTree<Studio.UI.Log>(includeInactive: true)
                .Where(line => line.Owner.IsActive).Select(line => line.MessageText),
        ];
    }

    [Fact]
    public void A_connection_lost_under_the_loading_overlay_is_an_error_above_it_and_later_an_offer_to_reconnect()
    {
        // BeginEntry is used here because the connection must be lost while the loading overlay is
        // still up; the second half raises the same event after a full entry and gets the offer to
        // reconnect.
        App.BeginEntry(Atelier, multiplay: true);
        Host.StepUntil(() => Stage.HasExportedVRM);
        World.WorldEvents.OnDisconnectedUnexpectedly.Invoke();
        Assert.True(Stage is { IsBeingLoaded: true, ShowCriticalError: true, CriticalErrorTitle: "Error" });
        App.LeaveStage();

        App.EnterStage(Atelier, multiplay: true);
        World.WorldEvents.OnDisconnectedUnexpectedly.Invoke();
        App.Settle();
        Assert.True(Stage is { ShowReconnectConfirmation: true, Room.InRoom: false });

        Stage.Reconnect();
        Host.StepUntil(() => Stage.Room!.InRoom && App.CurrentStage.currentVRM is not null);
        App.Settle();
        Assert.True(Stage is { ShowBackdrop: false, Players.Players: [.., { IsSelected: true }], Emotions.Items: [_, ..] });
    }

    [Fact]
    public void An_upload_that_ends_after_the_picker_was_filled_brings_its_model_there_with_a_picture()
    {
        var upload = new TaskCompletionSource();
        // The hold has to be in place before the stage is entered, or the upload could end before
        // the picker is first filled and found empty.
        App.Services.Faults.Hold("/api/character_models", upload.Task);
        App.EnterStage(Atelier, multiplay: true);
        Host.StepUntil(() => Stage.Models.HasNoModels);

        upload.SetResult();
        Host.StepUntil(() => Stage.Models.Models is [{ HasThumbnailImage: true }]);
    }

    [Fact]
    public void A_failed_upload_ends_its_own_stage_but_not_the_next()
    {
        App.EnterStage(Atelier);
        // Kept from the first stage on purpose. World would give the controller of the second
        // stage later, while the last call has to come from the one already left.
        var events = World.WorldEvents;
        events.OnVRMUploadFailed.Invoke(null);
        Host.StepUntil(() => Main.ModeIsStudioSelection);
        Assert.Equal(Kelvo.Main.Overlay.VrmUploadFailureMessage, Main.ActiveOverlay);

        Main.ActiveOverlay = Kelvo.Main.Overlay.None;
        App.EnterStage(Atelier);
        events.OnVRMUploadFailed.Invoke(null);
        Assert.Equal((false, false), (Stage.IsBeingLoaded, Main.ActiveBackdrop));
    }

    [Fact]
    public void Whoever_the_others_have_seen_stays_when_an_upload_for_newcomers_fails()
    {
        App.EnterStage(Atelier, multiplay: true);
        // This wait makes the case: the failure is raised only once the own model is shared, and
        // the player must then remain in the room.
        Host.StepUntil(() => World.IsOwnModelShared);
        World.WorldEvents.OnVRMUploadFailed.Invoke(null);
        App.Settle();

        Assert.True(Stage.Room is { InRoom: true });
    }
}
