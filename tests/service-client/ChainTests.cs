/*
 * Runs sign-in, upload, download, licence and artwork calls against a ServiceHost that the
 * constructor starts before it points the client there and signs in. The clock is handed to the
 * services alone, so moving it ahead makes tokens and licences expire for them while the client's
 * own time stays put. Each request path lands in a shared queue, from which tests read how often
 * and in what order the client asked. SignIn plays the browser, and Upload supplies the model that
 * most scenarios begin with.
 */
using System.Collections.Concurrent;
using Kelvo.Engine.Files;
using Kelvo.LocalServices;
using KelvoSDK.Extension.Backend;
using KelvoSDK.Extension.KelvoApp;
using KelvoSDK.Extension.Multiplay;
using KelvoSDK.Extension.Upload;

namespace KelvoSDK.Tests;

/// <summary>Takes the client from end to end through the real services.</summary>
public sealed class ChainTests : ClientTest
{
    private readonly MovableClock clock = new();
    /// <summary>
    /// Setup requests land here too, so a test clears the queue right before the calls it wants to
    /// count.
    /// </summary>
    private readonly ConcurrentQueue<string> paths = new();
    private ServiceHost services;

    public ChainTests() : base("kelvo-desktop", "kelvo-desktop-public")
    {
        services = StartServices();
        // The address is read through the field at each use, so the client follows when a test
        // replaces the services with a restarted host.
        EnvironmentConfig.Use(() => services.Address.AbsoluteUri, "private");
        SignIn("Ada");
    }

    public override void Dispose()
    {
        // The services stop first because they were started on paths below the folders that the
        // base class then disposes of.
        services.Dispose();
        base.Dispose();
    }

    [Fact]
    public void A_stored_login_outlasts_its_access_token_and_a_restart_of_the_services()
    {
        services.Dispose();
        services = StartServices();
        // One second past the token's lifetime, as the services see it. The introspection must
        // therefore reject the token and the login must refresh it.
        clock.Ahead = TimeSpan.FromSeconds(Stored.ExpiresIn + 1);
        paths.Clear();

        Assert.True(LogInWithStoredToken());
        Assert.NotEmpty(Call<BackendUser>(HubBackendApi.PostBackendUser).custom_id!);
        var account = Call<KelvoAccount>(HubKelvoAppApi.GetAccount);

        // Checked before the last call below, which would add a fifth path. Just one introspection
        // and one refresh come first; the two calls after them reuse the new token.
        Assert.Equal(["/oauth/introspect", "/oauth/token", "/api/playfab/user", "/api/account"], paths);
        Assert.Equal("Ada", account.user_detail.user.name);
        Assert.NotNull(account.user_detail.user.icon.sq170.url);
        Assert.True(Call<KelvoAccount>(HubKelvoAppApi.PostOrvanePrivacyPolicyAgreementAccept).is_user_privacy_policy_accepted);
    }

    [Fact]
    public void Calls_that_meet_a_stale_token_together_all_succeed()
    {
        var id = Upload().id;
        // Moved only after the upload above, which still needs a valid token.
        clock.Ahead = TimeSpan.FromSeconds(Stored.ExpiresIn + 1);
        List<string?> outcomes = [];
        HubUploadApi.PostCharacterModelVersion(id, Uploads.Vrm(8 << 20), _ => outcomes.Add("ok"), null, Note);
        for (var i = 0; i < 5; i++)
            HubApi.GetAccount(_ => outcomes.Add("ok"), Note);

        // One upload and five account calls make six. All are started before the host is stepped,
        // and errors are noted as well, so a failed call ends the wait and shows its message in
        // the assertion.
        Host.StepUntil(() => outcomes.Count == 6);
        Assert.All(outcomes, outcome => Assert.Equal("ok", outcome));

        void Note(ApiErrorFormat error) => outcomes.Add(error.message);
    }

    [Fact]
    public void An_upload_becomes_the_latest_version_and_lists_come_in_pages()
    {
        var first = Upload();
        var second = Upload(first.character.id);
        var change = new PutCharacterModelParams { name = "夏 & <b>", portrait_image = Uploads.Png() };
        Call<CharacterModelDetail>((ok, fail) => HubUploadApi.PutCharacterModel(second.id, change, ok, fail));

        var seen = Call<CharacterModelDetail>((ok, fail) => HubApi.GetCharacterModel(second.id, ok, fail)).character_model;
        Assert.Equal(change.name, seen.name);
        Assert.Equal(second.latest_character_model_version.id!, seen.latest_character_model_version.id);
        Assert.Equal(150, seen.portrait_image.sq150.width);
        var property = Call<CharacterModelProperty>((ok, fail) => HubApi.GetCharacterModelsProperty(second.id, ok, fail));
        Assert.NotEmpty(property.character_model_version_material!.materials!);

        // With one model to a page, the first page holds the newer model, and only its link is
        // passed on. Following that link must give the older one alone, which also shows that
        // lists run from new to old.
        var next = Call<ApiLink?>((ok, fail) => HubApi.GetAccountCharacterModels(1, (_, links) => ok(links.next), fail));
        var last = Call<List<CharacterModel>>((ok, fail) =>
            next!.Value.RequestLink<List<CharacterModel>>((page, _) => ok(page), fail));
        Assert.Equal(first.id, last.Single().id);
    }

    [Fact]
    public void A_published_model_is_downloaded_once_and_then_comes_from_the_cache()
    {
        var model = Upload();
        var owner = services.Records.Accounts.Find(model.character.user.id!)!;
        SignIn("Ben");
        // To another user an unpublished model looks as if it did not exist.
        var hidden = ErrorOf<CharacterModelDetail>((ok, fail) => HubApi.GetCharacterModel(model.id, ok, fail));
        Assert.Equal("COMMON_NOT_FOUND", hidden.code);
        services.Records.Models.Update(model.id!, owner, new() { IsPublished = true });

        // Loading by id first asks for the model, then for a licence and the file, which makes
        // three requests. The second load still asks for the model, to learn its latest version,
        // and takes the rest from the cache.
        foreach (var requests in new[] { 3, 1 })
        {
            paths.Clear();
            Host.Await<SceneObject>((ok, fail) => HubModelDeserializer.Instance.LoadCharacterAsync(model.id, ok, null, fail));
            Assert.Equal(requests, paths.Count);
        }
    }

    [Fact]
    public void Other_players_load_a_model_by_its_licence_without_a_login_until_it_expires()
    {
        var id = Upload().id;
        var license = Call<DownloadLicense>((ok, fail) => HubMultiplayApi.PostDownloadLicenseMultiplay(id, ok, fail));
        Login.Logout();

        Assert.True(Load().IsAlive);
        // Puts the services two hours past the expiry. The same load then fails although its file
        // was cached a moment ago, because the licence is asked for each time.
        clock.Ahead = license.ExpiresAtDateTime() - DateTime.Now + TimeSpan.FromHours(2);
        Assert.Equal("COMMON_NOT_FOUND", Assert.Throws<ApiRequestFailException>(Load).Error.code);

        SceneObject Load() => Host.Await<SceneObject>((ok, fail) =>
            HubMultiplayModelDeserializer.Instance.LoadCharacterAsync(license.id, ok, null, fail));
    }

    [Fact]
    public void A_photo_is_posted_with_its_model_and_its_event()
    {
        var id = Upload().id!;
        // Opened yesterday and closing tomorrow, so the contest reads as open below.
        services.Records.Contests.Add("test", "Test", DateTimeOffset.Now.AddDays(-1), DateTimeOffset.Now.AddDays(1));
        var medium = Call<ArtworkMedium>((ok, fail) => HubUploadApi.PostArtworkMedia(Uploads.Png(), [id], ok, fail));
        var post = new PostArtworkParams("Hello #snow", "1", "test", EnumAgeLimit.r15, [medium.id!]);
        var posted = Call<ArtworkDetail>((ok, fail) => HubUploadApi.PostArtwork(post, ok, fail));

        var seen = Call<ArtworkDetail>((ok, fail) => HubApi.GetArtwork(posted.artwork!.id, ok, fail));
        Assert.Equal(id, seen.media!.Single().character_models!.Single().id);
        Assert.Equal(EnumContestStatusType.open, seen.contest!.status);
        Assert.Equal(EnumDescriptionFragmentType.tag, seen.caption_fragments![^1].type);
        Assert.True(seen.artwork!.age_limit.is_r15);
    }

    private ServiceHost StartServices()
    {
        // The records path is the same at each start, which is how accounts and tokens survive a
        // restart. The request handler belongs to one host and has to be attached anew.
        var options = new ServiceOptions(Folders.Cache, Path.Combine(Folders.Root, "records")) { Clock = clock };
        var started = ServiceHost.Start(options);
        started.Faults.Requested += request => paths.Enqueue(request.Path);
        return started;
    }

    /// <summary>
    /// OpenBrowser puts the address into Pages and keeps the callback; the services then answer for
    /// the named user, and their redirect completes the sign-in. The last page is taken because a
    /// test may sign in twice.
    /// </summary>
    private void SignIn(string name) => Assert.True(Host.Await<bool>((done, _) =>
    {
        BrowserAuthorize.GenerateInstance(Configuration).OpenBrowser(done);
        BrowserAuthorize.Current!.OnRedirect(services.Authorize(Pages[^1], name));
    }));

    /// <summary>
    /// Creates the model first, under a new character or the given one, then posts a file as its
    /// version. The result comes from the second answer, so it already names the latest version.
    /// </summary>
    private CharacterModel Upload(string? characterId = null)
    {
        var id = Call<CharacterModelDetail>((ok, fail) =>
        {
            if (characterId is null)
                HubUploadApi.PostCharacterModel(new("Mio", EnumAgeLimit.normal), ok, fail);
            else
                HubUploadApi.PostCharactersModel(characterId, new("Summer", EnumAgeLimit.normal), ok, fail);
        }).character_model.id;
        var file = ForeignFile.Create().ToBytes();
        return Call<CharacterModelDetail>((ok, fail) => HubUploadApi.PostCharacterModelVersion(id, file, ok, null, fail))
            .character_model;
    }

    /// <summary>
    /// Local time from a TimeProvider derives from GetUtcNow and shifts along, but timers made
    /// through it still run at real speed.
    /// </summary>
    private sealed class MovableClock : TimeProvider
    {
        public TimeSpan Ahead { get; set; }

        public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + Ahead;
    }
}
