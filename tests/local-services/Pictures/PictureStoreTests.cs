/*
 * Changes and deletes portraits while they are being read or uploaded, and checks that no file
 * stays on the disk. The first two tests repeat the race 20 times, since a single round may miss
 * the bad moment, and delete each model so that the store must end up empty. The last one looks at
 * the caching headers of a good and a failed answer.
 */
using System.Net;
using System.Text.Json.Nodes;

namespace Kelvo.LocalServices.Tests;

public sealed class PictureStoreTests : ServicesTest
{
    [Fact]
    public async Task A_picture_that_is_looked_at_while_it_is_replaced_or_deleted_goes_without_a_trace()
    {
        var ada = SignIn("Ada");
        for (var round = 0; round < 20; round++)
        {
            var model = ada.AddModel("Mio");
            // The first argument is worked out before the call, so its addresses belong to the
            // portrait that the action then replaces.
            await ChangeWhileLookedAt(ShowPortrait(ada, model), () => ShowPortrait(ada, model));
            await ChangeWhileLookedAt(ShowPortrait(ada, model), () => Delete(model));
        }

        Assert.Empty(StoredFiles());
    }

    [Fact]
    public async Task Pictures_that_arrive_together_or_while_their_model_is_deleted_leave_none_behind()
    {
        var ada = SignIn("Ada");
        for (var round = 0; round < 20; round++)
        {
            var model = ada.AddModel("Mio");
            await Task.WhenAll(Upload(), Upload());
            var last = Upload();
            Delete(model);
            // The answer is not checked, because the upload may win or lose against the deletion;
            // what counts is that no file is left.
            await last;

            Task Upload() => Task.Run(() => SendPortrait(ada, model));
        }

        Assert.Empty(StoredFiles());
    }

    [Fact]
    public async Task A_browser_keeps_a_picture_but_no_failure_to_show_it()
    {
        Options = Options with { OnError = _ => { } };
        var ada = SignIn("Ada");
        var address = $"{ShowPortrait(ada, ada.AddModel("Mio"))["original"]!["url"]}";
        var file = StoredFiles().Single();
        using var browser = new HttpClient(new SocketsHttpHandler { UseProxy = false });
        using var shown = await browser.GetAsync(address);
        // Takes the file away behind the services' back, so that the same address now fails.
        // HttpClient keeps no cache, so the second request does reach them.
        File.Delete(file);
        using var failed = await browser.GetAsync(address);
        Assert.Equal((HttpStatusCode.OK, TimeSpan.FromDays(365)), (shown.StatusCode, shown.Headers.CacheControl?.MaxAge));
        Assert.Equal((HttpStatusCode.InternalServerError, null), (failed.StatusCode, failed.Headers.CacheControl?.MaxAge));
    }

    private static Answer SendPortrait(Caller owner, string model) =>
        owner.Send("PUT", $"/api/character_models/{model}", Caller.Form(("portrait_image", Uploads.Png())));

    private static JsonNode ShowPortrait(Caller owner, string model) =>
        SendPortrait(owner, model).Data["character_model"]!["portrait_image"]!;

    /// <summary>
    /// Goes straight to the records and not over HTTP, with the account of "Ada" as the owner.
    /// </summary>
    private void Delete(string model) =>
        Host.Records.Models.Delete(model, Host.Records.Accounts.Find(AccountName.IdOf("Ada"))!);

    private async Task ChangeWhileLookedAt(JsonNode portrait, Action change)
    {
        var looks = portrait.AsObject().Select(size => Task.Run(() => Nobody.Get($"{size.Value!["url"]}"))).ToList();
        // Waits for just one of the looks, so that the change comes while others may still be
        // under way.
        await Task.WhenAny(looks);
        change();
        // Either the whole picture or a 404 is right, depending on who was first; any other status
        // means that the reader got in the way of the change.
        Assert.All(await Task.WhenAll(looks), look => Assert.True(
            look.Status is HttpStatusCode.OK or HttpStatusCode.NotFound, look.Text));
    }
}
