/*
 * Plays through the Canvas samples as a user would, by the texts on the screen, with SampleTest
 * supplying the host, the local services and the helpers. A test opens a sample, signs in and goes
 * on to a model, a list or an upload. On the way, Failing lets single requests fail and
 * Faults.Hold delays answers, so that retries and late answers are met in a fixed order. Requests
 * shows what was really sent, and Desktop what would have been opened in a browser.
 */
using Kelvo.Desktop;
using KelvoSDK.Example;
using KelvoSDK.OAuth;

namespace KelvoSDK.Samples.Tests;

public sealed class CanvasSampleTests : SampleTest
{
    private const string OwnList = "/api/account/character_models";

    [Fact]
    public void The_basic_sample_leads_from_a_pasted_code_past_failures_to_a_model_that_turns()
    {
        Services.PublishSamples();
        Keep("list");
        Click("Canvas: basic", "Choose a model", "Connect to Kelvo Hub");
        SignIn(button: "Show the code");
        Host.StepUntil(() => Texts.Any(text => text.StartsWith("The code is")));
        // The sample has put the code on the clipboard, so it is pasted from there and not read
        // out of the label.
        Type("Code", Clipboard.Text);
        Keep("canvas-basic-code");
        Click("Login");
        WaitForPictures(6);
        Assert.Empty(Scene.Find("Hub")!.FindChild("Login")!.FindChild("Row")!.GetComponentInTree<TextGraphic>(true)!.Text);
        Keep("canvas-basic-models");

        // The id is needed beforehand, since the path that is to fail contains it. The first click
        // meets the failure and the second one asks again.
        var id = Thumbnails[0].GetComponent<CharacterThumbnailImage>()!.CharacterModel.id;
        Failing($"/api/character_models/{id}", () => ClickThumbnail());
        ClickThumbnail();
        WaitFor("Accept and load");
        Keep("canvas-basic-terms");
        Failing("/api/download_licenses", () => Click("Accept and load"));
        Assert.Contains("Cancel", Texts);
        Keep("canvas-basic-failure");
        Click("Retry");
        var model = WaitForModel();
        Keep("canvas-basic-model");

        // A drag of 550 to the left, half of the window's width of 1100, is a quarter turn:
        // forward ends on the X axis, and Face front brings it back to Z.
        Host.Drag(new Vector2(825, 400), new Vector2(275, 400));
        AssertNear(Vector3.UnitX, model.Transform.Forward);
        Click("Face front", "Choose a model", "Account");
        AssertNear(Vector3.UnitZ, model.Transform.Forward);
        WaitFor("Ada");
        Keep("canvas-basic-account");

        Host.Press(Key.Escape);
        // Leaving the sample must take its model away, and the next sample must not find the login
        // either.
        Assert.False(model.IsAlive);
        Click("Canvas: upload", "Upload a model");
        Assert.False(Authentication.Instance.IsAuthorized());
    }

    [Fact]
    public void The_list_pages_asks_once_and_shows_nothing_of_an_earlier_login()
    {
        Click("Canvas: basic", "Choose a model", "Connect to Kelvo Hub");
        SignIn();
        WaitFor("Reload");
        // Thirteen models fill one page of 12 and leave one for the second, hence the counts of 12
        // and 13 below.
        Upload(13);

        var release = new TaskCompletionSource();
        // While the answer is held the list is still loading, so the second click on the tab falls
        // into an open request. The later count of 2 is one request for the first page and one for
        // Load more.
        Services.Faults.Hold(OwnList, release.Task);
        Requests.Clear();
        Click("Yours");

        // Sooner, this would be a double click, whose second one the list never hears of.
        Host.Step(30);
        Click("Yours");
        release.SetResult();
        WaitForPictures(12);
        Click("Load more");
        WaitForPictures(13);
        Assert.Equal(2, Requests.Count(path => path == OwnList));
        Assert.DoesNotContain("Load more", Texts);

        Failing(OwnList, () => Click("Reload"));
        // After the failed reload the button starts over with the first page, so 12 pictures are
        // expected and not 13.
        Click("Load more");
        WaitForPictures(12);

        // Ada's list is on its way while she logs out, and is answered only as Ben signs in. Were
        // it still accepted, her models would stand in Ben's empty list.
        var late = new TaskCompletionSource();
        Services.Faults.Hold(OwnList, late.Task);
        Requests.Clear();
        Click("All");
        Host.StepUntil(() => Requests.Contains(OwnList));
        Click("Account", "Logout", "Connect to Kelvo Hub");
        late.SetResult();
        SignIn("Ben");
        WaitFor("Reload");
        Assert.Empty(OwnModels());
        Assert.Empty(Thumbnails);
        Click("Yours");
        WaitFor("There is nothing here yet.");
        Assert.DoesNotContain("Load more", Texts);
        Keep("canvas-basic-empty");
    }

    [Fact]
    public void Shared_services_get_the_real_browser_and_its_redirect_signs_in()
    {
        // Connects without the key that SampleTest hands over, which makes the sample open the
        // browser's login page through Desktop.
        BasicScene.Build(new SampleStage("Shared", new ServicesConnection(Services.Address), onLeave: () => { }));
        Click("Choose a model", "Connect to Kelvo Hub");
        using var browser = new HttpClient(new SocketsHttpHandler { UseProxy = false });
        // Not awaited, because the program moves on only while WaitFor steps it. HttpClient
        // follows redirects by itself and so plays the browser's part, and without a proxy it goes
        // straight to the local address.
        _ = browser.GetAsync(Services.Authorize(Desktop.OpenedAddresses.Single(), "Ada"));

        WaitFor("Reload");
        Assert.DoesNotContain("Give up", Texts);
    }

    [Fact]
    public void The_multiplay_sample_makes_a_licence_that_loads_without_a_login()
    {
        Services.PublishSamples();
        Click("Canvas: multiplay", "Choose a model", "Connect to Kelvo Hub");
        SignIn();
        ClickThumbnail(1);
        Failing("/api/download_licenses/multiplay", () => Click("Accept and load"));
        Click("Retry");
        var first = WaitForModel();
        // Read before the logout, as the id is all that the second load has to go by.
        var id = Field("Loaded licence").Text;
        Keep("canvas-multiplay-model");

        Click("Choose a model", "Account", "Logout", "Close", "Load by licence");
        Type("Licence id", id);
        Keep("canvas-multiplay-licence");
        Failing($"/api/download_licenses/{id}", () => Click("Load"));
        Click("Retry");
        // The first model may still be standing, so it is passed along to be told apart from the
        // new one.
        WaitForModel(first);
        Assert.Contains("Load by licence", Texts);
    }

    [Fact]
    public void The_upload_sample_makes_a_character_and_opens_its_page()
    {
        // Closing the login once and connecting again shows that an abandoned login does not block
        // the next.
        Click("Canvas: upload", "Upload a model", "Connect to Kelvo Hub", "Close");
        WaitForSignInToClose();
        Click("Upload a model", "Connect to Kelvo Hub");
        SignIn();
        WaitFor("New character");
        Type("Name", "Boxy");
        Type("Description", "Made of boxes.");
        Click("All ages");
        Keep("canvas-upload-form");
        // Replaces the choice of All ages, so the model is expected to carry is_r15.
        Click("R-15");
        Failing("/api/character_models", () => Click("Upload"));
        Click("Upload");
        WaitFor("アップロードできました");
        Keep("canvas-upload-done");

        var model = Assert.Single(OwnModels());
        Assert.Equal(("Boxy", true, "KelvoSDK"), (model.character.name, model.age_limit.is_r15, model.tags!.Single().name));
        Assert.NotEqual(0, model.latest_character_model_version.triangle_count);
        // The page is opened after the upload has been reported, so it needs a wait of its own.
        Host.StepUntil(() => Desktop.OpenedAddresses.Count > 0);
        Assert.StartsWith($"{HubRouteUri.CharacterModel(model)}?ticket=", Desktop.OpenedAddresses.Single());
    }
}
