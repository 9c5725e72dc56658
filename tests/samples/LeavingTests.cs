/*
 * Leaves a sample while one of its requests is still open and checks that the late answer does
 * nothing to the sample or the login that follows. Holding an answer with a TaskCompletionSource
 * fixes the order: request seen, sample left, next one opened, answer released. After the release
 * a test needs a sign that the answer has been dealt with, such as a file in the cache or a record
 * at the service, since otherwise its check would pass too early. The last test covers a login
 * that was lost instead.
 */
using System.Text.RegularExpressions;
using Kelvo.LocalServices;
using KelvoSDK.OAuth;

namespace KelvoSDK.Samples.Tests;

public sealed class LeavingTests : SampleTest
{
    [Theory]
    [InlineData("Canvas: basic|Choose a model|Connect to Kelvo Hub", "All", "Accept and load")]
    [InlineData("Canvas: multiplay|Choose a model|Connect to Kelvo Hub", "All", "Accept and load")]
    [InlineData("MVC: character models|モデル選択", "Picks", "利用条件に従って利用する|利用する")]
    public void A_download_that_outlasts_its_sample_leaves_nothing_in_the_next(string opening, string tab, string accepting)
    {
        var release = new TaskCompletionSource();
        // The path contains a licence id that is not known yet, so the hold is set at the moment
        // the request comes in.
        Services.Faults.Requested += request =>
        {
            if (Regex.IsMatch(request.Path, "^/api/download_licenses/.+/download$"))
                Services.Faults.Hold(request.Path, release.Task);
        };
        Services.PublishSamples();
        Click(opening.Split('|'));
        SignIn();
        Click(tab);
        ClickThumbnail();
        Click(accepting.Split('|'));
        Host.StepUntil(() => Requests.Any(path => path.EndsWith("/download")));

        // Collected before and after the change of sample, as the folders are looked up anew and
        // may differ. The file can then be found in either set.
        var caches = CacheFolders();
        Host.Press(Key.Escape);
        Click("Canvas: upload", "Upload a model");
        caches.AddRange(CacheFolders());
        // Taken before the release, so that anything the late download adds shows up as a
        // difference.
        var roots = Scene.Active.Roots.Count;
        var texts = Texts.ToList();
        release.SetResult();

        // A file goes into the cache after its import, and just before the model is handed over.
        Host.StepUntil(() => caches.Any(cache => Directory.Exists(cache) && Directory.EnumerateFiles(cache).Any()));
        // Importing may put objects into the scene for a while, so the count is waited for and not
        // checked at once.
        Host.StepUntil(() => Scene.Active.Roots.Count == roots);

        Assert.Null(LoadedModel);
        Assert.Equal(texts, Texts);
    }

    [Theory]
    [InlineData("Canvas: upload|Upload a model|Connect to Kelvo Hub")]
    [InlineData("MVC: upload|English")]
    public void An_upload_does_not_go_on_with_the_next_samples_login(string opening)
    {
        const string firstStep = "/api/character_models";
        var release = new TaskCompletionSource();
        Services.Faults.Hold(firstStep, release.Task);
        Click(opening.Split('|'));
        SignIn();
        WaitFor("Upload");
        Type("Name", "Boxy");
        Click("Upload");
        Host.StepUntil(() => Requests.Contains(firstStep));
        Host.Press(Key.Escape);
        Click("MVC: artworks", "English", "Your media");
        SignIn("Ben");
        WaitFor("There is nothing here yet.");
        release.SetResult();

        var ada = Services.Records.Accounts.Find(AccountName.IdOf("Ada"))!;
        // The model on Ada's account proves that the held first step has gone through at the
        // service.
        Host.StepUntil(() => Services.Records.Models.OwnedBy(ada.Id, ada, new PageRequest(1)).Items is not []);
        // These calls keep the program stepping, which gives a wrongly continued upload time to
        // send its second step, the one to /versions.
        for (var laterCall = 0; laterCall < 5; laterCall++)
            Call<Account>(HubApi.GetAccount);

        Assert.DoesNotContain(Requests, path => path.EndsWith("/versions"));
    }

    [Theory]
    [InlineData("Canvas: basic|Choose a model|Connect to Kelvo Hub", "Reload|Account|Connect to Kelvo Hub", "All")]
    [InlineData("Canvas: upload|Upload a model|Connect to Kelvo Hub", "Upload|Account|Connect to Kelvo Hub", "New character")]
    [InlineData("MVC: artworks|English|Your media", "Your media", "There is nothing here yet.")]
    public void A_login_that_the_service_has_not_renewed_is_followed_by_another(string opening, string wayBack, string expected)
    {
        Click(opening.Split('|'));
        SignIn();
        WaitFor(expected);
        // Without the stored token the sample can't carry on with Ada's login, and has to ask
        // again on the way back.
        File.Delete(PathUtil.OAuthFilePath);
        Click(wayBack.Split('|'));
        SignIn("Ben");
        Host.StepUntil(Authentication.Instance.IsAuthorized);
        WaitFor(expected);
        Assert.Equal("Ben", Call<Account>(HubApi.GetAccount).user_detail.user.name);
        // Dispose fails a test whose log holds errors, and the lost login may have left some.
        Host.ClearLog();
    }

    private static List<string> CacheFolders() =>
        [PathUtil.ModelCacheDirectoryPath, PathUtil.MultiplayCharacterModelVersionCacheDirectoryPath];
}
