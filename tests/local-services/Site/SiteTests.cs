/*
 * Walks the website as a signed-in browser, as another account and as nobody. Browse gives a
 * caller that can use both the API and the site, so models are made through the API and then seen,
 * edited, hearted or deleted on pages. PathOf finds the page of a model in the host's records,
 * because adding one returns no more than its id. The tests check status codes, redirects and page
 * text, and for deletions the stored files as well.
 */
using System.Net;
using System.Text.RegularExpressions;

namespace Kelvo.LocalServices.Tests;

public sealed class SiteTests : ServicesTest
{
    /// <summary>
    /// Holds a tag and both kinds of quote, so it would break out of text or of an attribute
    /// wherever a page failed to escape it.
    /// </summary>
    private const string Markup = "<b>'\"x";

    /// <summary>The addresses that the program's buttons open.</summary>
    private static readonly string[] Linked =
    [
        "/", "/terms", "/privacy", "/mobile/guidelines", "/help", "/help/model-terms", "/help/update", "/news", "/settings",
        "/apps", "/apps/streaming", "/apps/video-calls", "/apps/games", "/apps/3d-tools", "/hearts",
        "/models?is_other_users_available=1&characterization_allowed_user=everyone&credit=unnecessary",
    ];

    [Theory]
    [InlineData("en")]
    [InlineData("ja")]
    public void Every_link_leads_to_a_page_in_the_readers_language_on_which_names_are_only_text(string language)
    {
        var ada = Browse(Markup);
        var model = ada.AddModel(Markup, Uploads.Vrm());
        var description = $"{Markup} https://a.example/{Markup}";
        Save(ada, model, ("description", description), ("tags", $"{Markup}, a/b, 猫, 100%"), ("visibility", "published"));
        var medium = ada.Post("/api/artwork_media/images", ("file", Uploads.Png()), ("character_model_ids[]", model)).Id;
        ada.Post("/api/artworks", ("medium_ids[]", medium), ("caption", description));
        var maker = ada.Get("/api/account").Data["user_detail"]!["user"]!["orvane_user_id"];
        var news = ada.Get("/api/mobile/news").Json["entries"]!.AsArray()
            .Select(entry => $"{entry!["url"]![language == "ja" ? "ja_JP" : "en_US"]}");

        // Chooses the language for the requests that follow, as most addresses below don't name
        // one.
        ada.Get($"/?locale={language}");
        List<string> addresses = [.. Linked, .. news, $"/{language}/users/{maker}", PathOf(model).Split("/models")[0]];
        // The list grows while it is walked, which a foreach would answer with an exception. The
        // walk ends because Except drops addresses that are already listed.
        for (var i = 0; i < addresses.Count; i++)
        {
            var answer = ada.Get(addresses[i]);
            Assert.True(answer.Status == OK, $"{addresses[i]} answered {answer.Status}.");
            // Pictures and downloads are checked for their status alone; just pages are searched
            // for text and further links.
            if (!answer.Text.StartsWith("<!doctype"))
                continue;

            Assert.Contains($"<html lang=\"{language}\">", answer.Text);
            Assert.DoesNotContain(Markup[..4], answer.Text);
            // Takes addresses within the site, which start with a slash, and passes over a link
            // that has a lang attribute right after its address. Decoding turns &amp; back into &,
            // as a browser would.
            var links = Regex.Matches(answer.Text, "(?:href|src)=[\"'](/[^\"']*)[\"'](?! lang)");
            addresses.AddRange([.. links.Select(link => WebUtility.HtmlDecode(link.Groups[1].Value)).Except(addresses)]);
        }

        Assert.Contains($"{PathOf(model)}/download", addresses);
        // The tag a/b contains a slash, which has to stay encoded to remain one part of the path.
        Assert.Contains(model, ada.Get("/tags/a%2Fb").Text);
    }

    /// <summary>
    /// A private model is hidden as 404 on both paths. A protected one shows its page but refuses
    /// the file with 403, and Ada gets the file in all three cases.
    /// </summary>
    [Theory]
    [InlineData("private", "false", NotFound, NotFound)]
    [InlineData("published", "true", OK, Forbidden)]
    [InlineData("published", "false", OK, OK)]
    public void The_owner_always_gets_the_file_and_others_only_what_is_open_to_them(
        string visibility, string isProtected, HttpStatusCode page, HttpStatusCode download)
    {
        var ada = Browse("Ada");
        var model = ada.AddModel("Mio");
        var file = Uploads.Vrm();
        ada.Post($"/api/character_models/{model}/versions", ("model_file", file), ("is_vendor_protected_download", isProtected));
        Save(ada, model, ("visibility", visibility));

        var bob = Browse("Bob");
        Assert.Equal(file, ada.Get($"{PathOf(model)}/download").Bytes);
        Assert.Equal(page, bob.Get(PathOf(model)).Status);
        Assert.Equal(download, bob.Get($"{PathOf(model)}/download").Status);
        Assert.Equal(page == OK, bob.Get("/models").Text.Contains(model));
        // Bob is told 403 where he can see the page and 404 where he can't, so a refused edit
        // doesn't give a private model away.
        Assert.Equal(page == OK ? Forbidden : NotFound, Save(bob, model, ("name", "Mine")).Status);
        Assert.StartsWith("/oauth/sign-in?next=", Nobody.Get($"{PathOf(model)}/edit").Location);
    }

    [Fact]
    public void A_refused_form_changes_nothing_and_comes_back_with_what_was_typed()
    {
        var ada = Browse("Ada");
        var model = ada.AddModel("Mio", Uploads.Vrm());
        // The tag of 51 characters spoils the form. The description must come back in the page,
        // and the visibility sent with it must not take effect, which the last line checks as
        // nobody.
        var answer = Save(ada, model, ("description", "At length"), ("tags", new string('x', 51)), ("visibility", "published"));
        Assert.Equal(BadRequest, answer.Status);
        Assert.Contains("At length</textarea>", answer.Text);
        // Even the owner is refused when the same address is posted to with Post and not with
        // Submit.
        Assert.Equal(Forbidden, ada.Post($"{PathOf(model)}/edit", ("visibility", "published")).Status);
        Assert.Equal(NotFound, Nobody.Get(PathOf(model)).Status);
    }

    [Fact]
    public void What_the_owner_deletes_is_gone_with_its_files_and_the_rest_stays()
    {
        var ada = Browse("Ada");
        var bob = Browse("Bob");
        var kept = ada.AddModel("Mio", Uploads.Vrm());
        // Taken while Mio is the one model, as the state to which the folder must return. Rin's
        // licence and heart from Bob don't keep its files.
        var files = StoredFiles();
        var model = ada.AddModel("Rin", Uploads.Vrm());
        ada.Send("PUT", $"/api/character_models/{model}", Caller.Form(("portrait_image", Uploads.Png())));
        Publish(model, "Ada", avatarUse: "everyone");
        Assert.NotNull(bob.License(model).Data);
        bob.Post("/api/hearts", ("character_model_id", model));
        var medium = ada.Post("/api/artwork_media/images", ("file", Uploads.Png()), ("character_model_ids[]", model)).Id;
        var photo = $"/artworks/{ada.Post("/api/artworks", ("medium_ids[]", medium)).Data["artwork"]!["id"]}";

        // Both addresses are worked out before the loop starts; PathOf would throw once the model
        // is deleted.
        foreach (var page in new[] { PathOf(model), photo })
        {
            Assert.Equal(Forbidden, bob.Submit($"{page}/delete").Status);
            Assert.Equal(Found, ada.Submit($"{page}/delete").Status);
            Assert.Equal(NotFound, ada.Get(page).Status);
        }

        Assert.Equal([kept], ada.Get("/api/account/character_models").Each("id"));
        // One character is left, so Rin's went with its last model.
        Assert.Single(ada.Get("/api/account/characters").Each("id"));
        Assert.Equal(files.Order(), StoredFiles().Order());
    }

    [Fact]
    public void The_list_keeps_to_the_terms_that_were_asked_for_through_its_pages()
    {
        var ada = SignIn("Ada");
        // Models 0, 10 and 20 allow their author alone, which leaves 28 - 3 = 25, expected newest
        // first. They have to fill exactly two pages, as the test follows one link.
        for (var i = 0; i < 28; i++)
            Publish(ada.AddModel($"No. {i}"), "Ada", avatarUse: i % 10 == 0 ? "author" : "everyone");

        var first = Nobody.Get("/models?characterization_allowed_user=everyone").Text;
        var next = WebUtility.HtmlDecode(Regex.Match(first, "rel=\"next\" href=\"([^\"]+)").Groups[1].Value);
        var shown = Regex.Matches(first + Nobody.Get($"/models{next}").Text, @"No\. (\d+)").Select(name => name.Groups[1].Value);
        Assert.Equal(Enumerable.Range(0, 28).Where(i => i % 10 != 0).Reverse().Select(i => $"{i}"), shown);
    }

    [Fact]
    public void A_heart_leads_back_only_within_the_site_and_needs_a_browser_that_is_signed_in()
    {
        var model = SignIn("Ada").AddModel("Mio");
        Publish(model, "Ada");
        var bob = Browse("Bob");
        // A browser reads //a.b as another host, so the answer has to lead to / instead.
        Answer Heart(string intent) =>
            bob.Submit("/hearts", ("character_model_id", model), ("intent", intent), ("next", "//a.b"));

        Assert.Equal("/", Heart("add").Location);
        bob.Submit("/settings/sign-out");
        Assert.StartsWith("/oauth/sign-in", Heart("remove").Location);
        // Signing out ends the browser's session and not the token, so the API still answers. The
        // heart is there, as the removal was sent to the sign-in page.
        Assert.Equal([model], bob.Get("/api/hearts").Each("id"));
    }

    /// <summary>
    /// In a query + means a space, so 7+1 comes out as 7%201. A slash or quote in the room is
    /// encoded and can't leave its place in the link, an empty assetId is left out, and an empty
    /// roomId gives no link.
    /// </summary>
    [Theory]
    [InlineData("roomId=ab&assetId=7+1", "\"kelvo://world/1/Main%20Hall/jp/ab?assetId=7%201\"")]
    [InlineData("roomId=../%22&assetId=", "\"kelvo://world/1/Main%20Hall/jp/..%2F%22\"")]
    [InlineData("roomId=", "not complete")]
    public void An_invitation_offers_the_programs_own_link(string rest, string expected) =>
        Assert.Contains(expected, Nobody.Get($"/app/?type=world&worldType=Main+Hall&regionCode=jp&roomVersion=1&{rest}").Text);

    private Caller Browse(string name) => SignIn(name).OpenSite();

    private Answer Save(Caller caller, string model, params (string, object)[] fields) =>
        caller.Submit($"{PathOf(model)}/edit", fields);

    /// <summary>
    /// Asks as each account in turn, because a private model is found for its owner alone. First
    /// throws when no account can see the model.
    /// </summary>
    private string PathOf(string model)
    {
        var owners = Host.Records.Accounts.Names().Select(name => Host.Records.Accounts.Find(AccountName.IdOf(name)));
        var found = owners.Select(owner => Host.Records.Models.Find(model, owner)).First(seen => seen is not null)!;
        return $"/characters/{found.CharacterId}/models/{model}";
    }
}
