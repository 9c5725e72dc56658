/*
 * Plays through the MVC samples for character models, multiplay licences, artworks and uploads,
 * and through the states of their login panel. Tests find their way by the texts on the screen, in
 * Japanese until English has been clicked. Models and artworks that a test needs are made directly
 * through the API, after signing in because they go to the current account, and before the list
 * that should show them is opened. Failures, held answers and request counts come from Services
 * and Requests in SampleTest.
 */
using Kelvo.Engine;
using Kelvo.Engine.Drawing;
using KelvoSDK.Examples.CharacterModelExample;

namespace KelvoSDK.Samples.Tests;

public sealed class MvcSampleTests : SampleTest
{
    /// <summary>
    /// Stands on the screen only where terms have to be accepted, so its absence shows that a model
    /// is treated as the user's own.
    /// </summary>
    private const string Agree = "I agree to use the model according to the conditions of use";

    [Fact]
    public void The_model_app_asks_for_the_terms_of_others_only_and_describes_what_it_loaded()
    {
        Services.PublishSamples();
        Click("MVC: character models", "English", "License", "Model Property");
        Assert.Contains("Mesh Count：", Texts);
        Click("Close", "Select Model");
        WaitFor("Sign in");
        Keep("mvc-models-login");
        SignIn();
        WaitFor("Picks");
        Failing("/api/staff_picks", () => Click("Picks"));
        Keep("mvc-models-failure");
        Click("Picks");
        WaitForPictures(6);
        ClickThumbnail(2);
        // The first Download brings up the terms. Only the second, after agreeing, fetches the
        // model.
        Click("Download");
        Assert.Contains(Agree, Texts);
        Click(Agree);
        Keep("mvc-models-terms");
        Click("Download");
        var first = WaitForModel();
        Click("License");
        Assert.Contains("Conditions of use for this model", Texts);
        Assert.DoesNotContain(Agree, Texts);

        // One more than a page of ten, so that See more has exactly one model to add.
        Upload(11);
        Click("CANCEL", "Select Model", "Yours");
        WaitForPictures(10);
        Click("See more");
        WaitForPictures(11);
        Keep("mvc-models-list");
        ClickThumbnail();
        Assert.DoesNotContain("Conditions of use for this model", Texts);
        Keep("mvc-models-own");
        Click("Download");
        // The pick that was loaded before is still there until the new model replaces it, and must
        // not end the wait.
        WaitForModel(first);
        Keep("mvc-models-model");

        var loadedId = $"Model Id：{OwnModels()[0].id}";
        // The model can be in the scene before the app has taken over its description. The panel
        // is therefore closed and opened again until it names the right id.
        Host.StepUntil(() =>
        {
            Click("Model Property");
            if (Texts.Contains(loadedId))
                return true;

            Click("Close");
            return false;
        });
        Keep("mvc-models-property");
    }

    [Fact]
    public void The_model_app_reports_the_model_that_it_loaded_though_another_was_chosen_meanwhile()
    {
        Services.PublishSamples();
        Click("MVC: character models", "English", "Select Model");
        SignIn();
        Click("Picks");
        ClickThumbnail();
        // Remembered while the list is showing, as both models are needed after it has gone.
        var models = Thumbnails.ConvertAll(tile => tile.GetComponent<CharacterModelThumbnail>()!.CharacterModel);
        var release = new TaskCompletionSource();
        Services.Faults.Hold("/api/download_licenses", release.Task);
        Click(Agree, "Download");
        // Chooses the second model through Routes while the licence for the first is held, so that
        // the choice and the download no longer agree.
        Scene.Find("Sample")!.GetComponent<Routes>()!.ShowCharacterModel(models[1]);
        release.SetResult();
        WaitForModel();

        Click("CANCEL", "License");
        // The licence panel has to name the model that was loaded, models[0], and not the one
        // chosen last.
        Assert.Contains(models[0].name, Texts);
    }

    [Fact]
    public void The_multiplay_app_loads_by_the_licence_that_it_has_just_made()
    {
        Services.PublishSamples();
        Click("MVC: multiplay", "モデル選択");
        SignIn();
        WaitFor("Liked");
        Click("Liked");
        ClickThumbnail(3);
        Click("利用条件に従って利用する");
        Keep("mvc-multiplay-terms");
        Click("ダウンロードライセンスの新規発行");
        // The new licence's id arrives in the field with the answer. Until then the path below
        // could not be built.
        Host.StepUntil(() => Field("Licence id").Text != "");

        Failing($"/api/download_licenses/{Field("Licence id").Text}", () => Click("ダウンロードライセンスIDで利用"));
        Click("ダウンロードライセンスIDで利用");
        WaitForModel();
        Assert.DoesNotContain("Out of order.", Texts);
        Keep("mvc-multiplay-model");
    }

    [Fact]
    public void The_multiplay_app_makes_a_licence_for_an_own_model_without_asking_for_its_terms()
    {
        Click("MVC: multiplay", "English", "Select Model");
        SignIn();
        WaitFor("Yours");
        Upload(1);
        Click("Yours");
        ClickThumbnail();
        // Cancelling and choosing again shows that the second visit doesn't bring up the terms
        // either.
        Click("CANCEL");
        ClickThumbnail();
        Assert.DoesNotContain(Agree, Texts);
        Keep("mvc-multiplay-own");
        Failing("/api/download_licenses/multiplay", () => Click("Create multiplay license"));
        Click("Create multiplay license");
        Host.StepUntil(() => Field("Licence id").Text != "");

        // Success has to close the dialog and the list behind it, and take the earlier error away.
        Assert.Empty(Texts.Intersect(["CANCEL", "Yours", "Out of order."]));
        Click("Use Download License");
        WaitForModel();
    }

    [Theory]
    [InlineData("Canvas: basic|Choose a model|Connect to Kelvo Hub", "Cancel")]
    [InlineData("MVC: character models|English|Select Model", "CANCEL")]
    [InlineData("MVC: multiplay|English|Select Model", "CANCEL")]
    public void A_models_name_moves_no_button_out_of_the_window(string opening, string button)
    {
        Click(opening.Split('|'));
        SignIn();
        WaitFor("Yours");
        // The tag, the 170 wide letters and the line break would stretch the layout both ways if
        // the name were free to do so.
        Upload(1, $"<size=400>{new string('W', 170)}\n</size>");
        Click("Yours");
        ClickThumbnail();
        WaitFor(button);
        Keep($"name-{opening[..3]}");
        // It is enough that the middle of the button lies in the window, since that is where a
        // user could still click it.
        Assert.True(new Rect(Vector2.Zero, Screen.Size).Contains(AreaOf(button).Center));
    }

    [Fact]
    public void Staff_picks_go_on_with_their_own_next_page_after_a_failed_change_of_tab()
    {
        Services.PublishSamples();
        Click("MVC: character models", "English", "Select Model");
        SignIn();
        WaitFor("Picks");
        // An empty first page whose link leads to a page of four. See more must follow that link:
        // 0, then 4, then the last 2 of the 6 picks.
        Services.Faults.Answer(
            "/api/staff_picks", 200, """{"data":[],"_links":{"next":{"href":"/api/staff_picks?count=4"}}}"""u8.ToArray());
        Click("Picks");
        WaitFor("See more");
        // The failed change of tab must leave the link of the staff picks in place, or See more
        // would go on in the wrong list.
        Failing("/api/hearts", () => Click("Liked"));
        Click("See more");
        Host.StepUntil(() => Thumbnails.Count == 4);
        Click("See more");
        Host.StepUntil(() => Thumbnails.Count == 6);

        var ids = Thumbnails.Select(tile => tile.GetComponent<CharacterModelThumbnail>()!.CharacterModel.id);
        // Six different ids mean that no page came twice. OfType drops missing ids, so one of
        // those would lower the count as well.
        Assert.Equal(6, ids.OfType<string>().Distinct().Count());
        Assert.DoesNotContain("See more", Texts);
    }

    [Fact]
    public void The_artworks_come_ten_at_a_time()
    {
        Click("MVC: artworks", "English", "Your media");
        SignIn();
        // The scene comes back when the login is through, and the calls below need that login.
        Host.StepUntil(() => Scene.Find("Artworks") is { IsActive: true });
        var picture = new PostArtworkMediaImagesParams(new Picture(8, 8).EncodePng());
        for (var i = 0; i < 11; i++)
        {
            // The image has to be posted first, because the artwork refers to it by id.
            var id = Call<ArtworkMedium>((done, fail) => HubApi.PostArtworkMediaImage(picture, done, null, fail)).id!;
            Call<ArtworkDetail>((done, fail) => HubApi.PostArtwork(new($"Post {i}", EnumAgeLimit.normal, [id]), done, fail));
        }

        Click("Your media");
        WaitForPictures(10);
        Click("See more");
        WaitForPictures(11);
        Assert.DoesNotContain("See more", Texts);
    }

    [Fact]
    public void The_artwork_app_posts_the_finished_frame_unless_it_simulates()
    {
        Click("MVC: artworks", "English");
        // Drawn before the form opens, to be compared with the posted picture at the end.
        var window = Keep("mvc-artworks-scene");
        OpenForm();
        SignIn();
        WaitFor("Submit");
        Keep("mvc-artworks-form");
        // Simulation is on at first, so this closes the form and posts nothing.
        Click("Submit");
        Assert.DoesNotContain("Submit", Texts);

        // Turns the simulation off, and from here on Submit reaches the service.
        Click("Upload Simulation");
        OpenForm();
        Click("R-15");
        Type("Caption", "Hello");
        Failing("/api/artwork_media/images", () => Click("Submit"));
        // Submits again without typing anew. That the caption is still Hello shows that the form
        // keeps its input after a failure.
        Click("Submit");
        Host.StepUntil(() => Desktop.OpenedAddresses.Count > 0);
        // The last part of the opened address is the artwork's id, as Segments leaves out any
        // query.
        var id = new Uri(Desktop.OpenedAddresses[0]).Segments[^1];
        var posted = Call<ArtworkDetail>((done, fail) => HubApi.GetArtwork(id, done, fail));
        Assert.Equal(("Hello", true), (posted.caption, posted.artwork!.age_limit.is_r15));

        Click("Your media");
        WaitForPictures(1);
        ClickThumbnail();
        WaitFor("Close");
        Keep("mvc-artworks-detail");
        var shot = Scene.Find("Artwork")!.GetComponentInTree<TextureGraphic>()!.Texture!.ReadBack();
        // Compares the same inner area of both pictures and allows a small difference, as the
        // posted one has been encoded and scaled on its way.
        Assert.True(Gallery.Difference(window.Crop(300, 100, 500, 600), shot.Crop(300, 100, 500, 600)) < 0.05f);

        void OpenForm()
        {
            Click("Upload media");
            // The form takes its picture from a finished frame, so a frame has to be drawn and not
            // just stepped.
            Host.StepAndDraw();
        }
    }

    [Fact]
    public void The_upload_app_makes_a_character_and_opens_its_page()
    {
        Click("MVC: upload", "English");
        SignIn();
        Click("R-18");
        Type("Name", "Boxy");
        Type("Description", "One\nTwo");
        Keep("mvc-upload-form");
        Failing("/api/character_models", () => Click("Upload"));
        var release = new TaskCompletionSource();
        Services.Faults.Hold("/api/character_models", release.Task);
        // With the answer held, the second click meets an upload that is still running and must
        // not start another. The 2 requests counted below are the failed one and this one.
        Click("Upload", "Upload");
        release.SetResult();
        Host.StepUntil(() => Desktop.OpenedAddresses.Count > 0);

        var model = Assert.Single(OwnModels());
        var character = Call<CharacterDetail>((done, fail) => HubApi.GetCharacter(model.character.id, done, fail));
        Assert.Equal(("Boxy", "One\nTwo", true), (character.character.name, character.description, model.age_limit.is_r18));
        Assert.NotNull(model.latest_character_model_version.id);
        Assert.Equal(2, Requests.Count(path => path == "/api/character_models"));
        Assert.Contains("Upload", Texts);
    }

    /// <summary>
    /// The first text of a case is what is done to the panel, the rest is what it should read below
    /// its title and close button. The last of them is waited for, and then the whole panel is
    /// compared in order.
    /// </summary>
    [Theory]
    [InlineData("nothing", "Connect to Kelvo Hub")]
    [InlineData("connect", "Authorization code", "Login")]
    [InlineData("wrong code", "Connect to Kelvo Hub", "Login Failed")]
    [InlineData("give up", "Connect to Kelvo Hub", "Login Failed")]
    [InlineData("close", "Connect to Kelvo Hub")]
    [InlineData("broken token file", "Connect to Kelvo Hub", "Connection Failed")]
    [InlineData("sign in", "Ada", "Logout")]
    [InlineData("log out", "Connect to Kelvo Hub")]
    public void The_login_panel_shows_what_its_state_calls_for(string act, params string[] expected)
    {
        Click("MVC: artworks", "English", "Account");
        // Has to come before the Connect below, which then runs into the broken file.
        if (act == "broken token file")
            BreakTokenFile();

        if (act != "nothing")
            Click("Connect to Kelvo Hub");

        // Login is clicked with nothing typed, so an empty code serves as the wrong one.
        if (act is "wrong code" or "give up")
            Click(act == "give up" ? "Give up" : "Login");

        if (act == "close")
            CloseAndReopen();

        if (act is "sign in" or "log out")
            SignInAndReopen();

        if (act == "log out")
            Click("Logout");

        WaitFor(expected[^1]);
        var panel = Scene.Find("Login")!.GetComponentsInTree<TextGraphic>().Select(label => label.Text).Where(text => text != "");
        Assert.Equal(["Kelvo Hub", "×", .. expected], panel);
        // An error about the token file must not show the user where that file lies.
        Assert.DoesNotContain(Texts, text => text.Contains(PathUtil.OAuthFilePath));
        if (act == "broken token file")
            Host.ClearLog();

        void CloseAndReopen()
        {
            Click("×");
            WaitForSignInToClose();
            Click("Account");
        }

        void SignInAndReopen()
        {
            SignIn();
            // The panel is closed by then, so the log entry is the sign that the login is through.
            Host.StepUntil(() => Host.Entries.Any(entry => entry.Text == "User LoggedIn Success."));
            Click("Account");
        }

        void BreakTokenFile()
        {
            // A token file exists only after a login, so one is made here. Logging out then brings
            // back the Connect button before the file is spoilt.
            Click("Connect to Kelvo Hub");
            SignInAndReopen();
            Click("Logout");
            File.WriteAllText(PathUtil.OAuthFilePath, "broken");
        }
    }
}
