/*
 * Walks through the panels of the stage screen in two languages and has a ScreenWalk look at each,
 * under a name of its own. Two long tests share the work: one visits a world alone, with spots,
 * dialogs and photo mode, the other the camera's picture and a room with a guest. Start has to
 * come first, because it starts the program and creates the walk. Each step builds on the state
 * the last one left, so panels are closed again before the next is opened, and faults are asserted
 * at the end of each test.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Main.Studio.Stage;
using Kelvo.Main.Studio.Stage.KelvoHubUpload;
using Kelvo.Studio.UI;
using Kelvo.Studio.World;
using Kelvo.Studio.World.PopUp;
using StageOverlay = Kelvo.Main.Studio.Overlay;

namespace Kelvo.Tests;

/// <summary>All that the stage screen can show: alone in a world, before the camera's picture, and in a room.</summary>
public sealed class StageWalkTests : StageScreenTest
{
    /// <summary>
    /// Long enough to put cards, bubbles and log lines under strain in narrow windows.
    /// </summary>
    private const string LongLine =
        "Shall we take one together by the window? The light is lovely over there, and it will be gone soon.";

    private ScreenWalk walk = null!;

    [Theory]
    [InlineData("en")]
    [InlineData("ja")]
    public void Every_panel_of_a_world_can_be_read_and_used_in_every_window(string language)
    {
        Start(language);
        // The scripted stage sends no load event, so the loading screen stands still to be looked
        // at. Raising the export event then moves it on to the tips.
        var stage = EnterWhiteStage(loads: false);
        walk.Look("stage-loading", "Stage/ProgressTransform");
        stage.RaiseExported();
        walk.Look("stage-tips", "Stage/ProgressTransform");
        // Undoes the mode that EnterWhiteStage pushed, before a real stage is entered.
        Main.PopMode();
        App.LeaveStage();

        App.EnterStage(RunningProgram.Atelier);
        walk.Look("stage");
        Click("Pose");
        walk.Look("stage-poses");
        Click("Emotions");
        walk.Look("stage-emotions");
        Click("ReplaceModel");
        // The picker loads its list from the service, so the empty state appears only after an
        // answer and has to be awaited.
        Host.StepUntil(() => Stage.Models.HasNoModels);
        walk.Look("stage-picker-empty");
        Click("HeartedTab");
        Host.StepUntil(() => Stage.Models.HasNoModels);
        walk.Look("stage-picker-no-hearts");
        // Makes the request for hearts fail, to reach the picker's error panel. The errors this
        // leaves behind are expected and are taken away once the panel shows.
        App.Services.Faults.Cut("/api/hearts");
        Stage.Models.ReloadModels();
        Host.StepUntil(() => Stage.Models.HasModelListLoadError);
        App.TakeErrors();
        walk.Look("stage-picker-error");
        App.PublishSamples();
        Stage.Models.ReloadModels();
        // ShowModels is asked first because All is also true for an empty list, and the wait would
        // end before a single model had come.
        Host.StepUntil(() => Stage.Models.ShowModels && Stage.Models.Models.All(model => model.HasThumbnailImage));
        walk.Look("stage-picker-hearts");
        App.Click(App.FindAll("List/Models")[0].Owner.Children[1].GetComponent<UIRect>()!);
        walk.Look("stage-terms", "Stage/TermsOfUseDialogTransform");
        Click("Cancel");
        Click("PlaceModel");
        Click("Players");
        walk.Look("stage-players", "Stage/PlayersDrawerTransform");
        Click("PlayersDrawerTransform/DrawerCloserButtonTransform");
        Click("PlaceModelsDrawerTransform/DrawerCloserButtonTransform");

        Stage.Tutorial.Show();
        Stage.UpdateUIVisibility();
        // There are six pages, 0 to 5. ShowNext after the last one ends the tutorial, which leaves
        // the screen free for the spots.
        for (var page = 0; page < 6; page++)
        {
            App.Settle();
            walk.Look($"stage-tutorial-{page}");
            Stage.Tutorial.ShowNext();
        }

        LookAtSpots();
        LookAtDialogs();
        LookAtPhotoMode();
        App.LeaveStage();
        // Asked once after the whole walk, when every panel above has been looked at.
        walk.AssertNoFaults();
    }

    [Theory]
    [InlineData("en")]
    [InlineData("ja")]
    public void Every_panel_of_a_room_and_of_the_cameras_picture_can_be_read_and_used_in_every_window(string language)
    {
        Start(language);
        App.EnterStage();
        walk.Look("stage-ar");
        Host.Click(App.Find("Stage/Controls/Reload"));
        // Reload has to bring up the prompt to scan, which is the next panel to be looked at.
        Assert.True(Stage.PromptScan);
        walk.Look("stage-ar-scan");
        App.LeaveStage();

        App.EnterStage(RunningProgram.Atelier, multiplay: true);
        var controller = App.Model.studio.AnimationData!.MaleAnimation.controller;
        var guest = new ScriptedMember(App.Services, "Ren", Stage.Room!.RoomName!, controller);
        // A long name, to try the notice, the member's drawer and the log lines with little room.
        guest.Room.NickName = "Ren the Magnificent of the Western Isles";
        Host.StepUntil(() => Stage.Room.Views.Count == 2);
        var beside = App.Avatar.Transform.Position + App.CurrentStage.camera!.Transform.Right * 0.6f;
        guest.Own!.Transform.Position = beside;
        var seen = Stage.Room.Views.Single(view => !view.IsMine).Transform;
        // The guest's object moves at once, but the program shows its own copy, which follows over
        // the network. The click below needs that copy in place.
        Host.StepUntil(() => Vector3.Distance(seen.Position, beside) < 0.05f);
        App.Settle();
        // Shown after settling, since a notice lasts only some seconds and could be gone before
        // the look.
        Stage.Announcement!.Show("Ren the Magnificent of the Western Isles joined.");
        walk.Look("stage-room");
        var camera = App.CurrentStage.camera!;
        Host.Click(camera.WorldToViewport(beside + Vector3.UnitY * 0.8f).AsVector2() * Screen.Size);
        App.Settle();
        walk.Look("stage-member", "Stage/PlayerInfoDrawerTransform");
        // A tap on the bare stage closes the member's drawer, so that it does not cover the
        // bubble.
        Host.Click(Screen.Size * new Vector2(0.3f, 0.8f));
        App.Settle();
        var head = App.Avatar.GetComponent<Animator>()!.GetBone(HumanBone.Head)!;
        // Added directly, without a message sent through the room, and tied to the avatar's head,
        // which the bubble follows.
        Stage.SpeechBubbles!.Add(new SpeechBubbleData(camera, Stage.ResolutionScaleDenominator, head, LongLine));
        walk.Look("stage-bubble", "Stage/Bubble");
        Click("Chat");
        walk.Look("stage-chat-new", "Stage/LogsDrawerTransform");
        // The two remainders mix long and short lines with both senders: 0 is long from Ren, 1
        // short from the guest, 2 short from Ren, 3 long from the guest.
        for (var i = 0; i < 20; i++)
            Stage.Logs!.Add(i % 3 == 0 ? LongLine : "いいね！", i % 2 == 0 ? "Ren" : guest.Room.NickName);

        App.Settle();
        walk.Look("stage-chat", "Stage/LogsDrawerTransform");
        walk.AssertNoFaults();
    }

    private void Start(string language)
    {
        StartAtHome(language);
        App.ClearHome();
        walk = new ScreenWalk(App, language);
    }

    /// <summary>
    /// Needs a world as the current stage, with an avatar, and leaves the player at the sofa. The
    /// three kinds of card come up in different ways: by an event, by a trigger, and by walking to
    /// a spot of the scene.
    /// </summary>
    private void LookAtSpots()
    {
        var controller = ((WorldModel)App.CurrentStage).sceneController!;
        var entry = new PopupData
        {
            Title = "The telescope", Description = LongLine, Links = [new Link { Name = "More" }, new Link { Name = "Map" }],
        };
        var board = Stand();
        var popup = board.AddComponent(
            new PopupSpot { PopupsData = new PopupsData { Entries = [entry] }, DisplayTarget = board.Transform });
        // The scene was loaded long before this spot was added, so the spot is told of it by hand.
        // It has no collider either, so entering and leaving are raised as events.
        popup.SceneLoadCompleted(controller);
        controller.WorldEvents.OnEnterPopupSpotEvent.Invoke(popup);
        App.Settle();
        walk.Look("stage-spot-card", "Stage/PopupTransform");
        controller.WorldEvents.OnExitPopupSpotEvent.Invoke(popup);

        var stand = Stand();
        // The stand is at most 2 units from the avatar, within the radius of 2.5, so the trigger
        // itself brings up the card and no event has to be raised.
        stand.AddComponent(new SphereCollider { IsTrigger = true, Radius = 2.5f });
        var creator = new FactoryUserData
        {
            Name = "Aoi of the Workshop by the Old Harbour", Url = "https://example.org/hat", Icon = Main.Resources.Circle,
        };
        stand.AddComponent(new FactorySpot { UserData = creator, DisplayTarget = stand.Transform })
            .SceneLoadCompleted(controller);
        Host.StepUntil(() => IsShown("FactoryCardTransform"));
        walk.Look("stage-item-card", "Stage/FactoryCardTransform");

        var player = App.Avatar.Parent!.Transform;
        // Moves the avatar's parent, which carries it along, and keeps the height so that the
        // player is not sunk into the floor or lifted off it. The wait also asks for the item card
        // to be gone, as the player has left its trigger.
        player.Position = Scene.Find("/Spots/Sofa")!.Transform.Position with { Y = player.Position.Y };
        Host.StepUntil(() => IsShown("InteractionButtonTransform") && !IsShown("FactoryCardTransform"));
        walk.Look("stage-spot-button", "Stage/InteractionButtonTransform");

        SceneObject Stand()
        {
            // Worked out at each call from where the avatar and the camera are then.
            var place = App.Avatar.Transform.Position + Vector3.UnitY + App.CurrentStage.camera!.Transform.Right;
            var stand = new SceneObject("Stand", Scene.Find("/Spots"));
            stand.Transform.Position = place;
            return stand;
        }
    }

    private void LookAtDialogs()
    {
        var texts = Main.Messages.Studio.World.SceneController;
        // None has no dialog to show, and the terms of use were already looked at with a model
        // chosen. The error's title and text are set before each overlay, so that the critical
        // error does not come up without words.
        foreach (var overlay in Enum.GetValues<StageOverlay>().Except([StageOverlay.None, StageOverlay.TermsOfUseConfirmation]))
        {
            (Stage.CriticalErrorTitle, Stage.CriticalErrorMessage) = (texts.Error, texts.ErrorDefault);
            Stage.Overlay = overlay;
            App.Settle();
            walk.Look($"stage-dialog-{overlay}");
            Stage.CloseDialogs();
            App.Settle();
        }
    }

    private void LookAtPhotoMode()
    {
        // The tags all begin with "ca", so that typing "#ca" later brings up a full list of
        // suggestions. The contest runs from yesterday to tomorrow and is therefore open now. Both
        // must exist before the upload form asks for them.
        App.Services.Records.Tags.Add("cat", "castle", "category", "cats", "catwalk");
        App.Services.Records.Contests.Add(
            "spring", "A spring contest with a long name", DateTimeOffset.Now.AddDays(-1), DateTimeOffset.Now.AddDays(1));
        Click("Photo");
        walk.Look("photo");
        Click("Filters");
        Host.Step(60);
        walk.Look("photo-filters");
        Click("Custom");
        walk.Look("photo-parameters");
        App.Click(Stage.Photo.PostProcessParameters[0].Label);
        walk.Look("photo-slider");
        // Two steps back: the first leaves the slider, the second the list of parameters.
        Click("Bar/Discard");
        Click("Bar/Discard");
        Click("Shutter");
        walk.Look("photo-preview");
        Click("PhotoPreview/Mark");
        walk.Look("photo-logos");
        Click("LogoPicker/Confirm");
        Click("PhotoPreview/Upload");
        var upload = Stage.KelvoHubUpload;
        // The events come from the service, so the form is looked at only once there is more than
        // one entry to choose from.
        Host.StepUntil(() => upload.Events.Length > 1);
        walk.Look("photo-upload");
        Click("UploadKelvoHub/Caption");
        Host.Type("Hello #ca");
        Host.StepUntil(() => upload.ExistTagSuggestions);
        walk.Look("photo-upload-tags");
        Click("UploadKelvoHub/Event");
        walk.Look("photo-upload-events");
        App.ClickText(upload.Events[^1].Name);
        Click("UploadKelvoHub/AgeLimit");
        walk.Look("photo-upload-ages");
        App.ClickText(KelvoHubUploadAgeLimit.Presets[0].Name);
        // Makes the first post fail, to look at the failure panel. The expected errors are taken
        // away before the walk goes on.
        App.Services.Faults.Cut("/api/artwork_media/images");
        Click("UploadKelvoHub/Post");
        Host.StepUntil(() => !upload.IsUploading);
        App.Settle();
        App.TakeErrors();
        walk.Look("photo-upload-failed");
        Click("Failure/OK");
        var release = new TaskCompletionSource();
        // Holds the second post open, so that the uploading panel stays for the look. After the
        // release its end is awaited, so that the caller does not leave the stage in the middle of
        // an upload.
        App.Services.Faults.Hold("/api/artwork_media/images", release.Task);
        Click("UploadKelvoHub/Post");
        walk.Look("photo-uploading");
        release.SetResult();
        Host.StepUntil(() => !upload.IsUploading);
    }
}
