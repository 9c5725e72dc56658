/*
 * Uploads a character's model to the hub through local services and checks which changing requests
 * went out, which message a failure gave and what the service's records then hold. The constructor
 * starts at Home and listens to the services; its handler fills `changes`, which `Upload` clears
 * before a run and joins into one string after it. Failures are prepared with `Faults.Answer`
 * before the call that is to meet them, or within `onCreated` when the path needs an id that
 * exists only by then.
 */
using System.Collections.Concurrent;
using System.Text.RegularExpressions;
using Kelvo.Main.Character.Model;
using Kelvo.Util;
using KelvoSDK;
using CharacterModel = Kelvo.Main.Character.CharacterModel;

namespace Kelvo.Tests;

public sealed class UploadTests : ProgramTest
{
    /// <summary>
    /// What a complete upload sends when the service already knows the model; any request that
    /// creates something comes before these two.
    /// </summary>
    private const string Version = "PUT character_models/ID, POST character_models/ID/versions";

    /// <summary>
    /// Concurrent, so that the handler may enqueue from whichever thread the services raise it on.
    /// </summary>
    private readonly ConcurrentQueue<string> changes = new();
    private readonly CharacterModel character;
    private readonly ModelModel model;

    public UploadTests()
    {
        StartAtHome();
        // Taken once, so the tests go on referring to this first model even when another one
        // becomes the selected one.
        character = App.Model.SelectedCharacter!;
        model = character.SelectedModel!;
        App.Services.Faults.Requested += request =>
        {
            // Reads and paths outside /api, such as /backend/catalog, are not listed. For a path
            // /api/character_models/<32 hex digits>/versions the remainder loses its first slash
            // and its id, which gives "POST character_models/ID/versions" and lets the expected
            // strings stay constant.
            if (request.Method != "GET" && request.Path.StartsWithSegments("/api", out var path))
                changes.Enqueue($"{request.Method} {Regex.Replace(path.Value![1..], "[0-9a-f]{32}", "ID")}");
        };
    }

    private LocalServices.Records Records => App.Services.Records;

    [Fact]
    public void What_the_service_has_lost_is_made_again_once_and_its_ids_are_known_before_the_file_is_sent()
    {
        // The service knows neither id, while the stored version equals the running one, so a
        // differing version cannot be what makes the upload necessary.
        character.kelvoHubId = "lost";
        model.kelvoHubId = "lost";
        model.lastKelvoHubUploadedApplicationVersion = AppInfo.Version;
        Assert.True(NeedsUpload());
        // The prepared answer's path is built inside `onCreated`, when `model.kelvoHubId` already
        // holds the new id instead of "lost". The versions request thus meets the 507, and the
        // code, message and details of its JSON end up in the text.
        Assert.Matches(
            $"^POST character_models, {Version}, PostCharacterModelVersionの呼び出しに失敗しました, code:FULL, message:No room, details:a:1$",
            Upload(onCreated: () => App.Services.Faults.Answer(
                $"/api/character_models/{model.kelvoHubId}/versions", 507,
                [.. """{"error":{"code":"FULL","message":"No room","details":{"a":1}}}"""u8])));
        Assert.True(NeedsUpload());

        var file = Uploads.Vrm();
        // No creating request this time: the id from the failed attempt was kept, so a retry makes
        // no second model.
        Assert.Equal(Version, Upload(file));
        Assert.False(NeedsUpload());
        var stored = Records.Models.Get(model.kelvoHubId, Records.Accounts.Enter("Ada"));
        Assert.Equal(file, File.ReadAllBytes(Records.Versions.FileOf(stored.VersionId!)));
        Assert.True(stored is { Name: "Hinata", PortraitId: not null, FullBodyId: not null });
        Assert.Equal(("disallow", "disallow"), (stored.Terms["modification"], stored.Terms["redistribution"]));

        // Only the model is lost now, so it is made under the character that the service still
        // has, and the character's id must not change.
        model.kelvoHubId = "lost";
        Assert.Equal($"POST characters/ID/models, {Version}", Upload());
        Assert.Equal(stored.CharacterId, character.kelvoHubId);
    }

    [Fact]
    public void An_upload_keeps_to_its_model_and_an_edit_that_is_confirmed_meanwhile_is_still_to_be_uploaded()
    {
        // The callback runs in the middle of the upload. It marks the model as changed and then
        // adds another model, which becomes the selected one.
        Upload(onCreated: () =>
        {
            model.MarkChanged();
            character.CreateModelWithId("other", "Other");
        });

        // The other model has received neither id nor version, so the results did not go to
        // whatever was selected at the end.
        Assert.True(character.SelectedModel is { kelvoHubId: null, lastKelvoHubUploadedApplicationVersion: "" });
        // Leaves the first model in the character, so that the check below asks about the one that
        // was changed during its upload.
        character.DeleteSelectedModel();
        Assert.True(NeedsUpload());
    }

    [Fact]
    public void A_new_name_reaches_the_service_with_the_next_upload_that_succeeds()
    {
        Upload();
        Assert.False(NeedsUpload());
        Main.RenameSelectedCharacter("Ran");
        // The failed catalog request makes this upload fail, and the new name must then still
        // count as not uploaded.
        App.Services.Faults.Answer("/backend/catalog", 500, [.. "{}"u8]);
        Upload();
        Assert.True(NeedsUpload());

        Upload();
        Assert.False(NeedsUpload());
        Assert.Equal(("Ran", "Ran", "Ran"), (NamesOnService().Character, NamesOnService().Model, App.Model.modelEditor!.Name));

        // Until here the model's name followed the character's. Once it has a name of its own,
        // renaming the character leaves it alone, hence ("Rin", "Summer").
        Main.SelectedCharacter!.RenameSelectedModel("Summer");
        Main.RenameSelectedCharacter("Rin");
        Upload();
        Assert.Equal(("Rin", "Summer"), NamesOnService());
    }

    [Fact]
    public void A_model_whose_file_the_service_has_lost_is_uploaded_again()
    {
        Upload();
        // The answer describes the model without any version. It serves a single request: the
        // first check sees it and gives true, the second reaches the real record and gives false.
        App.Services.Faults.Answer(
            $"/api/character_models/{model.kelvoHubId}", 200, [.. """{"data":{"character_model":{"id":"1"}}}"""u8]);
        Assert.True(NeedsUpload());
        Assert.False(NeedsUpload());
    }

    [Fact]
    public void A_failed_look_up_makes_no_second_character_and_an_unknown_item_sends_no_file()
    {
        Upload();
        // A 500 does not mean that the character is gone, so the result is the message alone,
        // without a POST that would create a duplicate.
        App.Services.Faults.Answer($"/api/characters/{character.kelvoHubId}", 500, [.. "{}"u8]);
        Assert.Equal("キャラクタ詳細の取得に失敗しました", Upload());

        // With an empty catalog the PUT still goes out, but the upload ends before the versions
        // request.
        App.Services.Faults.Answer("/backend/catalog", 200, [.. "[]"u8]);
        Assert.Equal("PUT character_models/ID, VRMのアップロードに失敗しました", Upload());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_damaged_or_missing_picture_is_left_out(bool isMissing)
    {
        var store = App.Model.persistency;
        var portrait = store.GetKelvoHubPortraitThumbnailFullPathForModelId(model.id)!;
        var picture = File.ReadAllBytes(portrait);
        File.Delete(portrait);
        // The damaged case keeps the first 2000 bytes, so the picture must be at least that long
        // or the slice throws.
        if (!isMissing)
            File.WriteAllBytes(portrait, picture[..2000]);

        // The upload succeeds all the same: only the portrait is missing from the record, and one
        // error is logged.
        Assert.Equal($"POST character_models, {Version}", Upload());
        var stored = Records.Models.Get(model.kelvoHubId!, Records.Accounts.Enter("Ada"));
        Assert.True(stored is { PortraitId: null, FullBodyId: not null });
        Assert.Single(App.TakeErrors());
    }

    [Fact]
    public void A_photo_is_posted_with_the_models_in_it_and_a_refused_image_makes_no_artwork()
    {
        // Gives the model the hub id that is linked to the photo below; its own requests are then
        // cleared from the list.
        Upload();
        changes.Clear();
        Assert.StartsWith("PostArtworkMediaの呼び出しに失敗しました", Assert.Throws<HubRefusalException>(() => Post([1, 2, 3])).Message);
        // The three bytes are no image. The chain stops at the image request, so no request for an
        // artwork follows.
        Assert.Equal(["POST artwork_media/images"], changes);

        var alone = Post(Uploads.Png());
        var together = Post(Uploads.Png(), model.kelvoHubId!);
        Assert.Empty(alone.media!.Single().character_models!);
        Assert.Equal(model.kelvoHubId, together.media!.Single().character_models!.Single().id);
        Assert.True(
            Records.Artworks.Get(together.artwork!.id!)
                is { Caption: "Hello", AgeLimit: "r15", ContestSlug: null, CaptureApplicationId: "1" });

        ArtworkDetail Post(byte[] image, params string[] models) => Host.Await<ArtworkDetail>((done, fail) =>
            KelvoHubUploadArtworkUtil.PostImage(models, image, "Hello", null, EnumAgeLimit.r15, done, fail));
    }

    /// <summary>
    /// Reads the service's records and not the program's state. Both ids must be set, so an upload
    /// has to come first.
    /// </summary>
    private (string Character, string Model) NamesOnService()
    {
        var owner = Records.Accounts.Enter("Ada");
        return (Records.Characters.GetOwn(character.kelvoHubId!, owner).Name, Records.Models.Get(model.kelvoHubId!, owner).Name);
    }

    /// <summary>
    /// `Host.Await` turns the two callbacks into a return value or an exception.
    /// </summary>
    private bool NeedsUpload() => Host.Await<bool>((done, fail) => KelvoHubUploadUtil.CheckNeedsVRMUpload(character, done, fail));

    /// <summary>Lists the requests that change something, and then the message of a failure.</summary>
    private string Upload(byte[]? file = null, Action? onCreated = null)
    {
        changes.Clear();
        // `fail` is passed for the creating step as well as for the whole upload, so a failure in
        // either ends the wait. On success the exception is null and `OfType` drops it, which
        // leaves only the requests in the result.
        var error = Record.Exception(() => Host.Await((done, fail) => KelvoHubUploadUtil.UploadVRM(
            character, file ?? Uploads.Vrm(), App.Model.persistency, App.Model.modelEditor!.Context,
            _ => onCreated?.Invoke(), fail, done, fail)));
        return string.Join(", ", changes.Append(error?.Message).OfType<string>());
    }
}
