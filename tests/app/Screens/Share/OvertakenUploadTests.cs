/*
 * Stops a publication at a chosen request, lets the user log out, delete or edit meanwhile, and
 * checks what is sent, shown and stored once the services answer. PublishUntil names the request
 * in heldRequest, and the handler from the constructor holds its answer until release is
 * completed. The tests then look at sent, at the program's state and at the services' records, and
 * often publish again to see which ids were kept.
 */
using System.Collections.Concurrent;
using System.Text.RegularExpressions;
using Kelvo.LocalServices.Rows;
using Kelvo.Main;
using Kelvo.Persistency;

namespace Kelvo.Tests;

/// <summary>The user publishes Hinata, and does something else before that is done.</summary>
public sealed class OvertakenUploadTests : ProgramTest
{
    private const string Create = "POST /api/character_models";

    /// <summary>
    /// Holds only requests with "character" in their name, written as method and path. The tests
    /// clear it just before the release, so that what it holds afterwards was sent in answer to
    /// that.
    /// </summary>
    private readonly ConcurrentQueue<string> sent = new();
    /// <summary>
    /// It can be completed once only, as a second SetResult throws. That is enough because xUnit
    /// makes a new instance of the class for each case.
    /// </summary>
    private readonly TaskCompletionSource release = new();
    private string? heldRequest;
    private bool isHeld;

    public OvertakenUploadTests()
    {
        StartAtHome();
        App.Services.Faults.Requested += request =>
        {
            // Ids differ from run to run, so 32 hexadecimal digits become "ID". That lets a test
            // name a request such as "PUT /api/character_models/ID" in advance.
            var name = $"{request.Method} {Regex.Replace(request.Path, "[0-9a-f]{32}", "ID")}";
            if (name.Contains("character"))
                sent.Enqueue(name);

            if (name != heldRequest)
                return;

            // Without this, a later request of the same name would be held as well.
            heldRequest = null;
            // The hold has to stand before isHeld is set, since the test goes on as soon as it
            // sees the flag.
            App.Services.Faults.Hold(request.Path, release.Task);
            isHeld = true;
        };
    }

    [Theory]
    [InlineData("POST /backend/title-data", "Ada")]
    [InlineData(Create, "nobody")]
    [InlineData(Create, "Ada")]
    [InlineData(Create, "Ben")]
    [InlineData("PUT /api/character_models/ID", "Ada")]
    [InlineData("POST /backend/catalog", "Ben")]
    [InlineData("POST /api/character_models/ID/versions", "Ben")]
    public void After_a_logout_nothing_more_is_sent_or_shown_and_the_ids_that_still_come_reach_their_character(
        string request, string next)
    {
        PublishUntil(request);
        Main.ReturnToWelcome();
        if (next != "nobody")
            App.SignIn(next);

        // Taken after the logout and the next login, because the late answer must not move the
        // user away from wherever they are by then.
        var screen = Main.Mode;
        sent.Clear();
        Release();
        Assert.Empty(sent);
        Assert.Equal((screen, Overlay.None, false), (Main.Mode, Main.ActiveOverlay, Main.Share.IsSending));

        // The second publication has to be Ada's, so she signs in again unless she is the one
        // already there.
        if (next != "Ada")
            App.SignIn();

        Publish();
        // Held at the title data, the first attempt had not created anything, so one Create is due
        // now. In the other cases Create had already reached the services, and its id must have
        // been kept, so a second one would make a duplicate.
        Assert.Equal(request.StartsWith("POST /backend/title") ? [Create] : [], sent.Where(name => name == Create));
        var character = App.Model.SelectedCharacter!;
        var owner = App.Services.Records.Accounts.Enter("Ada");
        // The id is looked up among Ada's own characters, which shows that it reached Hinata even
        // if someone else was logged in when it came.
        Assert.Equal("Hinata", App.Services.Records.Characters.GetOwn(character.kelvoHubId!, owner).Name);
    }

    [Fact]
    public void An_upload_for_a_room_ends_with_the_login_too_and_keeps_its_ids()
    {
        // Set by hand rather than through PublishUntil, because here entering a room starts the
        // upload, not the share screen.
        heldRequest = Create;
        App.BeginEntry(RunningProgram.Atelier, multiplay: true);
        Host.StepUntil(() => Volatile.Read(ref isHeld));
        App.SignIn();
        Assert.False(Main.VRMUploadingMessage.Animator!.GetBool("IsActive"));
        sent.Clear();
        Release();
        Assert.Empty(sent);

        Publish();
        Assert.DoesNotContain(Create, sent);
    }

    [Fact]
    public void A_deleted_character_is_not_published()
    {
        App.MakeCharacter("Ren");
        PublishUntil(Create);
        Main.Escape();
        Main.PushMode(Mode.CharacterSelection);
        Main.DeleteSelectedCharacter();
        sent.Clear();
        Release();
        Assert.Empty(sent);
        Assert.Equal((Overlay.None, false), (Main.ActiveOverlay, Main.Share.IsSending));

        Main.ReturnToHome();
        App.Settle();
        Publish();
        // The character now selected needs a Create of its own. None would be sent if the deleted
        // one's late id had ended up with it.
        Assert.Equal([Create], sent.Where(name => name == Create));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_edit_that_is_open_during_the_export_is_neither_published_nor_kept_for_the_stages(bool isOpenedBefore)
    {
        // The model as confirmed, measured before the edit, is what must come out at the end. It
        // is cleared again so that the publication does not simply find this one ready.
        var confirmed = Host.Await<byte[]>(Main.ModelEditor!.GetVrm);
        Main.ModelEditor.ClearVrm();
        var worn = Main.ModelEditor.Context.GetActiveLeafTransferableGroups().Count;

        PublishUntil("POST /backend/title-data");
        Main.Escape();
        // In one case the shoes come off before the held answer lets the export begin. In the
        // other they come off once a "vrm-" root in the scene shows that the export is running.
        if (isOpenedBefore)
            TakeShoesOff();

        release.SetResult();
        if (!isOpenedBefore)
        {
            Host.StepUntil(() => Engine.Scenes.Scene.Active.Roots.Any(root => root.Name.StartsWith("vrm-")));
            TakeShoesOff();
        }

        Host.StepUntil(() => !Main.Share.IsSending);
        Main.ModelEditor.CancelEditions();
        App.Settle();

        Assert.Equal((Mode.Home, Overlay.None), (Main.Mode, Main.ActiveOverlay));
        Assert.Equal(
            (worn, confirmed.Length),
            (PublishedVersion().AttachedItems.Count, Host.Await<byte[]>(Main.ModelEditor.GetVrm).Length));
    }

    [Fact]
    public void An_edit_that_the_disk_has_refused_and_that_is_discarded_during_its_export_does_not_stay_published()
    {
        PublishUntil("POST /backend/title-data");
        Main.Escape();
        TakeShoesOff();
        App.Settle();
        // The order matters from here on: the disk must refuse the confirmed edit, the export must
        // have begun with it, and only then may the disk work again and the edit be discarded.
        App.Model.persistency.Disk = new FailingDisk(0, crashes: true);
        Main.ConfirmEditionsAndReturnToHome(default);
        release.SetResult();
        Host.StepUntil(() => Engine.Scenes.Scene.Active.Roots.Any(root => root.Name.StartsWith("vrm-")));
        App.Model.persistency.Disk = new Disk();
        Main.ModelEditor!.CancelEditions();
        Host.StepUntil(() => !Main.Share.IsSending);
        App.Settle();
        // The refused write is expected to leave errors, so they are taken away here.
        App.TakeErrors();

        Main.ActiveOverlay = Overlay.None;
        Publish();
        // Had the program taken the discarded edit for the published state, the services would
        // still hold a version of another size.
        Assert.Equal(Host.Await<byte[]>(Main.ModelEditor.GetVrm).Length, PublishedVersion().Size);
    }

    private ModelVersion PublishedVersion()
    {
        var records = App.Services.Records;
        // Works only after a publication by Ada, as the selected model has no id before that.
        var model = records.Models.Get(App.Model.SelectedCharacter!.SelectedModel!.kelvoHubId!, records.Accounts.Enter("Ada"));
        return records.Versions.Find(model.VersionId)!;
    }

    private void PublishUntil(string request)
    {
        heldRequest = request;
        Main.Share.CharacterShare.Send();
        Host.StepUntil(() => Volatile.Read(ref isHeld));
    }

    private void Publish()
    {
        Main.Share.CharacterShare.Send();
        // Sending also ends when it fails, so the overlay is checked too: none may be left open.
        Host.StepUntil(() => !Main.Share.IsSending);
        Assert.Equal(Overlay.None, Main.ActiveOverlay);
    }

    /// <summary>Lets the services answer, and gives the program time to act on that.</summary>
    private void Release()
    {
        release.SetResult();
        // Each call is a full round trip to the same services, which gives the released answer,
        // and requests that might wrongly follow it, time to arrive.
        for (var call = 0; call < 3; call++)
            Host.Await<BackendTitleData>((done, fail) => BackendUserModel.GetBackendTitleData(done, fail));

        App.Settle();
    }

    private void TakeShoesOff()
    {
        Main.EditSelectedClothing();
        // The removal ends through a callback, so the test must wait for it before it goes on with
        // the changed clothes.
        Host.Await((done, fail) =>
            Main.ModelEditor!.Context.RemoveTransferablesWithType(["TransferableType.F00.Shoes"], done, fail));
    }
}
