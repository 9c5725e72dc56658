/*
 * Follows models, licences, hearts, photos and contests through the API as several accounts, from
 * upload to deletion. A test usually signs in, adds models through a caller and changes their
 * terms with Publish, which writes straight to the host's records. It then reads the result back
 * through the API or looks at the files in the records folder. Time moves when a test sets the
 * clock, which is how licences and unposted photos grow old. After Stop, the next use of the host
 * starts it again on the same folder.
 */
using SkiaSharp;

namespace Kelvo.LocalServices.Tests;

public sealed class SharingTests : ServicesTest
{
    /// <summary>
    /// Two requests go to the same path while one answer is held. WhenAny returns once the other is
    /// through, and exactly one is finished then, whichever came first. After the release each task
    /// must still carry the answer to its own prefix: cat for c, dog for d.
    /// </summary>
    [Fact]
    public async Task An_answer_that_is_held_back_is_overtaken_and_still_true()
    {
        var ada = SignIn("Ada");
        Host.Records.Tags.Add("cat", "dog");
        var release = new TaskCompletionSource();
        Host.Faults.Hold("/api/tags/complete", release.Task);
        Task<Answer> Ask(string prefix) => Task.Run(() => ada.Get($"/api/tags/complete?prefix={prefix}"));
        Task<Answer>[] both = [Ask("c"), Ask("d")];

        await Task.WhenAny(both);
        Assert.Equal(1, both.Count(answer => answer.IsCompleted));
        release.SetResult();
        Assert.Equal(["cat", "dog"], (await Task.WhenAll(both)).SelectMany(answer => answer.Each("name")));
    }

    [Fact]
    public void An_upload_becomes_the_latest_version_and_survives_a_restart_while_a_licence_keeps_to_its_own()
    {
        var ada = SignIn("Ada");
        byte[][] files = [Uploads.Vrm(), Uploads.Vrm(1 << 20)];
        var id = ada.AddModel("Mio", files[0]);
        // Taken before the second upload, so it belongs to the first version and must still
        // deliver that file at the end.
        var earlier = ada.License(id).Id;
        ada.Post(
            $"/api/character_models/{id}/versions", ("model_file", files[1]), ("vendor_specified_modification", "disallow"),
            ("vendor_specified_credit", "default"), ("is_vendor_protected_download", "true"));
        Publish(id, "Ada", avatarUse: "everyone");

        // The next use of Host starts a new one, whose address may differ, so the caller is made
        // anew. It keeps the old token, which therefore has to outlive the restart too.
        Stop();
        ada = new Caller(Host.Address, ada.Token);
        var answer = ada.Get($"/api/character_models/{id}");
        var model = answer.Data["character_model"]!;
        Assert.DoesNotContain("null", answer.Text);
        Assert.Equal(files[1].Length, (int)model["latest_character_model_version"]!["original_file_size"]!);
        // Publish set modification to allow on the model, yet disallow is expected: what was sent
        // with the version wins. Avatar use was not sent with it and comes from the model.
        Assert.Equal(
            ["disallow", "default", "everyone"],
            new[] { "modification", "credit", TermsOfUse.AvatarUse }.Select(term => $"{model["license"]![term]}"));
        Assert.Equal("false true", $"{model["is_downloadable"]} {model["is_other_users_available"]}");
        Assert.Equal(files[0], ada.Download(earlier).Bytes);
        Assert.Equal(files[1], ada.Download(ada.License(id).Id).Bytes);

        // The unknown id is asked for first, and the model is still expected at index 0: an id
        // that isn't found is left out and takes no place in the answer.
        var property = ada.Post("/api/character_models/properties/batch", ("ids[]", "gone"), ("ids[]", id)).Data[0]!;
        Assert.Equal("2 2 3", $"{property["triangle_count"]} {property["mesh_primitive_morph_count"]} {property["joint_count"]}");
        var materials = property["character_model_version_material"]!;
        Assert.NotNull(materials["materials"]![0]!["extensions"]!["KHR_materials_unlit"]);
        Assert.Equal("VRM/MToon", $"{materials["extensions_vrm_materialproperties"]![0]!["shader"]}");
    }

    /// <summary>
    /// Each upload signs in afresh, so no token has to last through the jump of two days. After
    /// three uploads the second file is gone, while the first is held by its licence and the third
    /// is the latest, which makes 2. Two days later the licence holds nothing any more, and the
    /// fourth upload leaves its own file alone.
    /// </summary>
    [Fact]
    public void A_version_goes_with_the_next_upload_unless_a_licence_holds_it()
    {
        var id = SignIn("Ada").AddModel("Mio");
        byte[][] files = [Uploads.Vrm(), Uploads.Vrm(), Uploads.Vrm()];
        void Upload(byte[] file) => Assert.NotNull(
            SignIn("Ada").Post($"/api/character_models/{id}/versions", ("model_file", file)).Data);

        Upload(files[0]);
        var license = SignIn("Ada").License(id).Id;
        Upload(files[1]);
        Upload(files[2]);
        Assert.Equal(files[0], SignIn("Ada").Download(license).Bytes);
        Assert.Equal(2, StoredFiles().Length);

        Clock.Now += TimeSpan.FromDays(2);
        Upload(files[1]);
        Assert.Equal(files[1], File.ReadAllBytes(Assert.Single(StoredFiles())));
    }

    [Fact]
    public void An_update_changes_only_what_it_names_and_every_picture_has_the_size_that_its_record_says()
    {
        var ada = SignIn("Ada");
        var path = $"/api/character_models/{ada.AddModel("Mio")}";
        ada.Send("PUT", path, Caller.Form(("description", "See https://a.example/#x #夏"), ("portrait_image", Uploads.Png(9, 9))));
        var portrait = Uploads.Png(400, 800);
        // Names no description, yet the fragments checked below come from the one sent before. The
        // character's name becomes Rin while the model stays Mio, and the new portrait takes the
        // place of the 9 by 9 one, which leaves a single stored file.
        var detail = ada.Send("PUT", path, Caller.Form(("character_name", "Rin"), ("portrait_image", portrait))).Data;
        var model = detail["character_model"]!;
        Assert.Equal("Mio Rin", $"{model["name"]} {model["character"]!["name"]}");
        Assert.Equal(
            ["plain", "url", "plain", "tag"], detail["description_fragments"]!.AsArray().Select(part => $"{part!["type"]}"));
        Assert.Single(StoredFiles());

        // Pictures are fetched without a token, though the model was never published, and decoded
        // so that the recorded width and height are compared with real pixels.
        foreach (var sizes in new[] { model["portrait_image"], model["full_body_image"], model["character"]!["user"]!["icon"] })
        {
            foreach (var (_, image) in sizes!.AsObject())
            {
                using var picture = SKBitmap.Decode(Nobody.Get($"{image!["url"]}").Bytes);
                Assert.Equal(((int)image["width"]!, (int)image["height"]!), (picture.Width, picture.Height));
            }
        }

        Assert.Equal(NotFound, Nobody.Get("/icons/x/sq600@2x").Status);
        // The double size of sq150 is 150 × 2 = 300 pixels, made from a portrait of 400 by 800. A
        // blank border at the top would fail the colour check at the middle column.
        using var square = SKBitmap.Decode(Nobody.Get($"{model["portrait_image"]!["sq150"]!["url2x"]}").Bytes);
        Assert.Equal((300, SKColors.Red), (square.Width, square.GetPixel(150, 5)));
    }

    /// <summary>
    /// An unpublished model answers 404 even when its terms allow everyone, so others don't learn
    /// that it exists. Once it is published, the terms decide on multiplay alone: 403 for author,
    /// 200 for everyone, while the plain licence is given either way.
    /// </summary>
    [Theory]
    [InlineData(false, "everyone", "", 404)]
    [InlineData(false, "everyone", "/multiplay", 404)]
    [InlineData(true, "author", "", 200)]
    [InlineData(true, "author", "/multiplay", 403)]
    [InlineData(true, "everyone", "/multiplay", 200)]
    public void Others_get_a_licence_only_as_far_as_the_author_allows(bool isPublished, string avatarUse, string kind, int status)
    {
        var id = SignIn("Ada").AddModel("Mio", Uploads.Vrm());
        Publish(id, "Ada", isPublished, avatarUse);
        Assert.Equal(status, (int)SignIn("Bob").License(id, kind).Status);
    }

    [Fact]
    public void A_multiplay_licence_opens_a_private_model_until_it_is_revoked_or_stale()
    {
        var ada = SignIn("Ada");
        var file = Uploads.Vrm();
        var id = ada.AddModel("Mio", file);
        // Two licences, because one is revoked and the other is left to run out. Either opens the
        // private file without a token, by its id.
        string[] licenses = [ada.License(id, "/multiplay").Id, ada.License(id, "/multiplay").Id];
        Assert.Equal(file, Nobody.Download(licenses[0]).Bytes);
        // Bob gets 404 and Ada's own request then succeeds, so his attempt has left the licence in
        // place.
        Assert.Equal(NotFound, SignIn("Bob").Send("DELETE", $"/api/download_licenses/{licenses[0]}?").Status);
        Assert.Equal(OK, ada.Send("DELETE", $"/api/download_licenses/{licenses[0]}?").Status);
        Assert.Equal(NotFound, Nobody.Download(licenses[0]).Status);

        // Sets the clock to the very moment in expires_at. The licence is already stale then, so
        // that moment no longer counts as valid.
        Clock.Now = DateTimeOffset.Parse($"{Nobody.Get($"/api/download_licenses/{licenses[1]}?").Data["expires_at"]}");
        Assert.Equal(NotFound, Nobody.Download(licenses[1]).Status);
    }

    [Fact]
    public void Withdrawing_a_model_ends_the_licences_hearts_and_picks_of_others()
    {
        var id = SignIn("Ada").AddModel("Mio", Uploads.Vrm());
        Publish(id, "Ada");
        Host.Records.Models.Pick(Host.Records.Models.Get(id, null));
        var bob = SignIn("Bob");
        bob.Post("/api/hearts", ("character_model_id", id));
        var license = bob.License(id).Id;
        // Seen while the model is still public, so the empty lists below can be put down to the
        // withdrawal.
        Assert.Equal("true", $"{bob.Get("/api/staff_picks").Data[0]!["character_model"]!["is_hearted"]}");

        Publish(id, "Ada", isPublished: false);
        Assert.Equal(NotFound, bob.Download(license).Status);
        Assert.Empty(bob.Get("/api/hearts").Each("id"));
        Assert.Empty(bob.Get("/api/staff_picks").Data.AsArray());
    }

    [Fact]
    public void Pages_keep_their_filter_and_order_while_the_list_changes()
    {
        var ada = SignIn("Ada");
        var ids = Enumerable.Range(0, 6).Select(number => ada.AddModel($"{number}")).ToList();
        // Hearts are given in the order 5, 0, 3, 1, 4, 2 and listed newest first: 2, 4, 1, 3, 0,
        // 5. Model 3 allows its author alone and falls to the filter, which leaves 24, 10 and 5 as
        // pages of two.
        foreach (var number in new[] { 5, 0, 3, 1, 4, 2 })
        {
            Publish(ids[number], "Ada", avatarUse: number == 3 ? "author" : "everyone");
            ada.Post("/api/hearts", ("character_model_id", ids[number]));
        }

        var pages = new List<string>();
        for (var next = "/api/hearts?count=2&characterization_allowed_user=everyone"; next != "";)
        {
            var page = ada.Get(next);
            pages.Add(string.Concat(page.Each("name")));
            // Removes the last heart of the page just read, the place from which the next page
            // goes on. Paging by offset would fail here: with 4 gone, skipping two of 2, 1, 0, 5
            // would give 05 and lose 1.
            ada.Send("DELETE", $"/api/hearts/{page.Each("id")[^1]}?");
            // A missing link turns into an empty text, which ends the loop. The link has to carry
            // the count and the filter itself, as nothing is added to it here.
            next = $"{page.Json["_links"]!["next"]?["href"]}";
        }

        Assert.Equal(["24", "10", "5"], pages);
    }

    [Fact]
    public void A_new_account_has_the_official_models_hearted_and_may_take_that_back_for_good()
    {
        var official = Host.Records.Accounts.Find(AccountName.OfficialId)!;
        foreach (var name in new[] { "One", "Two" })
            Host.Records.Models.Add(official, null, new ModelChange { Character = new(name), IsPublished = true });

        var hearts = SignIn("Ada").Get("/api/hearts");
        Assert.Equal(["Two", "One"], hearts.Each("name"));
        // Takes back the heart on Two, the first in the list. The next line signs in again to show
        // that a later sign-in doesn't give it back.
        SignIn("Ada").Send("DELETE", $"/api/hearts/{hearts.Each("id")[0]}");
        Assert.Equal(["One"], SignIn("Ada").Get("/api/hearts").Each("name"));
    }

    [Fact]
    public void A_photo_is_posted_once_to_an_open_contest_and_names_no_private_model_to_others()
    {
        Host.Records.Contests.Add("past", "Past", Clock.Now.AddDays(-9), Clock.Now.AddDays(-1));
        Host.Records.Contests.Add("now", "Now", Clock.Now.AddDays(-1), Clock.Now.AddDays(1));
        var ada = SignIn("Ada");
        var model = ada.AddModel("Mio");
        var medium = ada.Post("/api/artwork_media/images", ("file", Uploads.Png()), ("character_model_ids[]", model)).Id;
        Answer PostTo(string slug) =>
            ada.Post("/api/artworks", ("caption", "Hi #Summer"), ("contest_slug", slug), ("medium_ids[]", medium));

        Assert.Equal(["open", "closed"], ada.Get("/api/contests").Each("status"));
        // A refusal must not use up the photo, as the same medium is posted to the open contest
        // next. The second post there fails because the medium already belongs to an artwork.
        Assert.Equal(BadRequest, PostTo("past").Status);
        var posted = PostTo("now").Data;
        Assert.Equal("Mio", $"{posted["media"]![0]!["character_models"]![0]!["character_name"]}");
        Assert.Equal(BadRequest, PostTo("now").Status);

        var bob = SignIn("Bob");
        var list = $"/api/users/{AccountName.IdOf("Ada")}/artworks";
        var id = Assert.Single(bob.Get(list).Each("id"));

        // A hundred photos would name ten thousand.
        Assert.DoesNotContain("Mio", ada.Get(list).Text);
        // The model was never published, so Bob sees the photo without the name that Ada got in
        // her own answer.
        Assert.DoesNotContain("Mio", bob.Get($"/api/artworks/{id}").Text);
        // Small letters find Summer, so case doesn't matter. On the next line %25 is a percent
        // sign, which has to be matched as a character: taken as a database wildcard, it would
        // bring back Summer.
        Assert.Equal(["Summer"], bob.Get("/api/tags/complete?prefix=su&count=5").Each("name"));
        Assert.Empty(bob.Get("/api/tags/complete?prefix=%25").Each("name"));
    }

    [Fact]
    public void A_photo_that_was_never_posted_goes_after_a_day_with_its_picture_and_no_other()
    {
        string Upload() => SignIn("Ada").Post("/api/artwork_media/images", ("file", Uploads.Png())).Id;
        SignIn("Ada").Send(
            "PUT", $"/api/character_models/{SignIn("Ada").AddModel("Mio")}", Caller.Form(("portrait_image", Uploads.Png())));
        Assert.Equal(OK, SignIn("Ada").Post("/api/artworks", ("medium_ids[]", Upload())).Status);
        var kept = StoredFiles();
        Upload();

        // Counted from the computer's own time, at which the files were written, and not from the
        // fixed start of the clock. At 23 hours the unposted picture is still kept, so with the
        // new one there are two more than before.
        Clock.Now = DateTimeOffset.UtcNow.AddHours(23);
        Upload();
        Assert.Equal(kept.Length + 2, StoredFiles().Length);
        // Now 23 + 2 = 25 hours from the real time. Both unposted pictures were written to disk at
        // about that time and are gone, and the newest upload is the one file beyond those kept.
        Clock.Now += TimeSpan.FromHours(2);
        Upload();
        Assert.Equal(kept.Length + 1, StoredFiles().Length);
        Assert.Empty(kept.Except(StoredFiles()));
    }

    [Fact]
    public void A_file_with_endless_names_is_taken_and_its_record_stays_short()
    {
        var skin = "\"name\":\"Skin\"";
        var materials = string.Concat(Enumerable.Repeat($"{{{skin}}},", 600));
        // The order matters: 600 materials are put in first, and then the long name replaces Skin
        // in each of them, about 5.4 million characters in all. The added x value has no comma
        // after it, so the JSON stays valid just as long as the unlit object is empty.
        var file = Uploads.Vrm(json: Uploads.VrmJson
            .Replace("\"materials\":[", $"\"materials\":[{materials}")
            .Replace("Skin", new string('é', 9000))
            .Replace("unlit\":{", $"unlit\":{{\"x\":\"{new string('x', 1 << 20)}\""));
        var ada = SignIn("Ada");
        var id = ada.AddModel("Mio", file);
        // The lower bound shows that the materials are still listed, the upper one that their
        // names and extensions were cut. The download below is compared byte for byte, so the file
        // itself stays untouched.
        Assert.InRange(ada.Get($"/api/character_models/{id}/property").Bytes.Length, 100_000, 500_000);
        Assert.Equal(file, ada.Download(ada.License(id).Id).Bytes);
    }

    [Theory]
    [InlineData(true, 413)]
    [InlineData(false, 200)]
    public async Task An_account_of_shared_services_can_store_only_so_much_until_it_deletes_something(bool isShared, int status)
    {
        // Has to come before the first use of the host, which takes the options as it starts.
        Options = Options with { IsShared = isShared, AccountMegabytes = 3 };
        var ada = SignIn("Ada");
        var first = ada.AddModel("Mio", Uploads.Vrm(2 << 20));
        var path = $"/api/character_models/{ada.AddModel("Rin")}/versions";
        Answer Upload(Caller caller) => caller.Post(path, ("model_file", Uploads.Vrm(2 << 20)));

        // Ada holds 2 MB and asks for 2 more, over the 3 that shared services allow. Bob's upload
        // then succeeds, since each account is counted by itself.
        Assert.Equal(status, (int)Upload(ada).Status);
        Assert.NotEmpty(SignIn("Bob").AddModel("Ken", Uploads.Vrm(2 << 20)));
        Host.Records.Models.Delete(first, Host.Records.Accounts.Find(AccountName.IdOf("Ada"))!);
        Task<int> UploadBeside() => Task.Run(() => (int)Upload(ada).Status);
        // After the deletion there is room for one of the two uploads sent side by side, so
        // checking the space and taking it must not let both through. Either may win, hence the
        // sorting.
        Assert.Equal([200, status], (await Task.WhenAll(UploadBeside(), UploadBeside())).Order());
    }
}
