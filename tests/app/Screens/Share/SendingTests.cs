/*
 * Sends a character to share receivers in the running program and judges each send by the
 * requests, opened addresses and overlay that it leaves. The constructor starts at Home and hooks
 * the faked services, so that POSTs to the character model path go into one queue, which the tests
 * compare as a whole list. Faults and title data are set before a send to make it fail at a chosen
 * step. The private Send steps the host until sending is over, while tests that look at the middle
 * of an upload call the receiver directly.
 */
using System.Collections.Concurrent;
using Kelvo.Main;
using Kelvo.Main.Share.Receiver;

namespace Kelvo.Tests;

public sealed class SendingTests : ProgramTest
{
    /// <summary>
    /// Holds the last path segment of the matching POSTs in order of arrival: "character_models"
    /// when a model is created, "versions" when the path ends in that. The handler goes on filling
    /// it after App.Restart, so lists grow over a whole test.
    /// </summary>
    private readonly ConcurrentQueue<string> posts = new();

    public SendingTests()
    {
        StartAtHome();
        App.Services.Faults.Requested += request =>
        {
            if (request.Method == "POST" && request.Path.StartsWithSegments("/api/character_models"))
                posts.Enqueue(request.Path.Value!.Split('/')[^1]);
        };
    }

    private ReceiverViewModel Publish => Main.Share.CharacterShare;

    [Fact]
    public void Publishing_uploads_the_model_and_opens_its_page_and_only_an_edit_makes_it_upload_again()
    {
        List<float> progress = [];
        // Notes the progress at a change of any property, so equal neighbours are normal; the
        // check against the sorted list still passes with them and fails only if the bar steps
        // back.
        Publish.PropertyChanged += (_, _) => progress.Add(Publish.VRMUploadProgress);
        Main.ActiveOverlay = Overlay.Share;
        Publish.Send();
        Assert.Equal((Mode.ShareVRMUpload, Overlay.None), (Main.Mode, Main.ActiveOverlay));
        // Errors count too, so a failed upload ends the wait and shows up in the asserts below.
        Host.StepUntil(() => App.Device.OpenedAddresses.Count + App.Errors.Count > 0);

        var character = App.Model.SelectedCharacter!;
        var page = $"/characters/{character.kelvoHubId}/models/{character.SelectedModel!.kelvoHubId}/edit?ticket=";
        Assert.Contains(page, App.Device.OpenedAddresses.Single());
        Assert.Equal((Mode.Home, 0, 1), (Main.Mode, progress[0], progress[^1]));
        Assert.Equal(progress.Order(), progress);

        App.Restart();
        Send(Main.Share.Consumers[0]);
        Assert.EndsWith("/apps/video-calls?locale=en", App.Device.OpenedAddresses.Single());
        // The list is still the one from before the restart: the consumer's page opened without a
        // new upload, so what was uploaded is remembered across program runs.
        Assert.Equal(["character_models", "versions"], posts);

        Main.EditSelectedClothing();
        Main.ConfirmEditionsAndReturnToHome(default);
        Send(Publish);
        // After an edit only a version is added; a second "character_models" would mean that a new
        // model had been created in place of the known one.
        Assert.Equal(["character_models", "versions", "versions"], posts);
    }

    [Fact]
    public void A_send_that_cannot_be_finished_returns_with_its_reason_and_keeps_the_ids_that_it_got()
    {
        Send(Main.Share.Broadcasters[0]);
        Assert.EndsWith("/apps/streaming?locale=en", App.Device.OpenedAddresses.Single());

        App.Services.TitleData["MaintenanceMode"] = "Share";
        Assert.Equal(Overlay.MaintenanceMessage, Send(Publish));
        // Maintenance of Share is still set here, so this also shows that the demand for an update
        // goes before it.
        App.Services.TitleData["UpdateRequired"] = "999.0.0";
        Assert.Equal(Overlay.UpdateRequiredMessage, Send(Publish));
        App.Services.TitleData["UpdateRequired"] = "0.0.0";
        // Maintenance of another area must not hold up a share; it stays set for all sends that
        // follow.
        App.Services.TitleData["MaintenanceMode"] = "MultiPlay";
        // The next send is expected to leave no overlay, as a full account is told by a toast, so
        // the message of the previous send is closed first.
        Main.ActiveOverlay = Overlay.None;
        App.Services.Faults.Answer("/api/character_models", 413, """{"error":{"code":"COMMON_ACCOUNT_FULL"}}"""u8.ToArray());
        Assert.Equal(Overlay.None, Send(Publish));
        Assert.StartsWith("Your account is full.", Main.Toast.Message);
        Assert.NotEmpty(App.TakeErrors());

        // The order matters: in the last round the model request is answered normally and only the
        // catalog fails, so the character has its id by then. That is why the send after the
        // restart posts nothing but "versions".
        foreach (var step in new[] { "/backend/title-data", "/api/character_models", "/backend/catalog" })
        {
            App.Services.Faults.Answer(step, 500);
            Assert.Equal(Overlay.VrmUploadFailureMessage, Send(Publish));
            Assert.NotEmpty(App.TakeErrors());
        }

        Assert.Equal(Mode.Home, Main.Mode);
        App.Restart();
        // Drops the posts of the failed rounds, so that the list below shows the last send alone.
        posts.Clear();
        Assert.Equal(Overlay.None, Send(Publish));
        Assert.Equal(["versions"], posts);
    }

    [Fact]
    public void An_upload_goes_on_when_its_screen_is_left_starts_no_second_and_takes_no_other_screen_away()
    {
        Publish.Send();
        Main.Escape();
        // A send during a running upload leads back to the upload screen with the first receiver
        // still selected.
        Main.Share.Consumers[0].Send();
        Assert.Equal((Mode.ShareVRMUpload, Publish), (Main.Mode, Main.Share.SelectedReceiver));

        Main.Escape();
        // Settings is in front when the upload ends; the end of an upload may return to Home only
        // from its own screen.
        Main.PushMode(Mode.Settings);
        Host.StepUntil(() => !Main.Share.IsSending);
        Assert.Equal((Mode.Settings, Overlay.None), (Main.Mode, Main.ActiveOverlay));
        Assert.Equal(["character_models", "versions"], posts);
    }

    [Fact]
    public void A_file_is_not_uploaded_for_a_character_that_was_selected_after_its_export_began()
    {
        App.MakeCharacter("Ren");
        Publish.Send();
        // The root named "vrm-" shows that the export has begun. Only from then on does a change
        // of character test the mismatch.
        Host.StepUntil(() => Engine.Scenes.Scene.Active.Roots.Any(root => root.Name.StartsWith("vrm-")));
        Main.SelectedCharacterIndex = 0;
        Host.StepUntil(() => !Main.Share.IsSending);

        Assert.Equal((Overlay.VrmUploadFailureMessage, 0), (Main.ActiveOverlay, posts.Count));
        Assert.Single(App.TakeErrors());
    }

    /// <summary>
    /// Gives the overlay after the send has ended, well or badly. None alone is no proof of
    /// success, since the full account also ends with it. The receiver must raise IsSending before
    /// its Send returns if work is left, or the wait would end too early.
    /// </summary>
    private Overlay Send(ReceiverViewModel receiver)
    {
        receiver.Send();
        Host.StepUntil(() => !Main.Share.IsSending);
        return Main.ActiveOverlay;
    }
}
