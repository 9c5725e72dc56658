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
            await ChangeWhileLookedAt(ShowPortrait(), () => ShowPortrait());
            await ChangeWhileLookedAt(
                ShowPortrait(), () => Host.Records.Models.Delete(model, Host.Records.Accounts.Find(AccountName.IdOf("Ada"))!));

            JsonNode ShowPortrait() =>
                ada.Send("PUT", $"/api/character_models/{model}", Caller.Form(("portrait_image", Uploads.Png())))
                    .Data["character_model"]!["portrait_image"]!;
        }

        Assert.Empty(StoredFiles());
    }

    private async Task ChangeWhileLookedAt(JsonNode portrait, Action change)
    {
        var looks = portrait.AsObject().Select(size => Task.Run(() => Nobody.Get($"{size.Value!["url"]}"))).ToList();
        await Task.WhenAny(looks);
        change();
        Assert.All(await Task.WhenAll(looks), look => Assert.True(
            look.Status is HttpStatusCode.OK or HttpStatusCode.NotFound, look.Text));
    }
}
