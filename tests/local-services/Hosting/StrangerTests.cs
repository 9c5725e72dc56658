/*
 * Sends requests from callers who lack the right to make them, and checks both what they are told
 * and what they manage to change. The addresses come from the host's live routing table: Routes
 * leaves out the window routes, and Fill puts ids into the places of a pattern. The callers differ
 * in what they lack: a token, a token still in date, ownership, a scope or the right host name.
 * Data is set up by an owner first, so that there is something to tell or change.
 */
using System.Net;
using System.Text.RegularExpressions;

namespace Kelvo.LocalServices.Tests;

/// <summary>Tries a stranger against every route of the routing table, so that no new route escapes.</summary>
public sealed class StrangerTests : ServicesTest
{
    private const string Secret = "Hush";

    /// <summary>The routes of the API and the back-end that answer without a token.</summary>
    private static readonly string[] Open = ["/api/resources", "/api/mobile/news", "/backend/login"];

    /// <summary>Holds a window's request open; the tests of the connection try it.</summary>
    private IEnumerable<RouteEntry> Routes => Host.RouteTable.Where(route => !route.Pattern.StartsWith("/windows/"));

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void No_route_tells_or_changes_what_is_private(bool isShared)
    {
        Options = Options with { IsShared = isShared };
        // This token is two hours old once the clock has moved, and so is out of date. The owner
        // signs in after the move and keeps a good one.
        var stale = SignIn(Secret);
        Clock.Now += TimeSpan.FromHours(2);
        var owner = SignIn(Secret);
        // The secret goes into the model's name, its file and, below, a tag, so that a leak of any
        // of them shows in an answer.
        var model = owner.AddModel(Secret, Uploads.Vrm(json: Uploads.VrmJson.Replace("Skin", Secret)));
        var path = $"/api/character_models/{model}";
        owner.Send("PUT", path, Caller.Form(("tags[]", Secret)));
        var character = $"{owner.Get(path).Data["character_model"]!["character"]!["id"]}";
        var medium = owner.Post("/api/artwork_media/images", ("file", Uploads.Png())).Id;
        string[] ids = [model, character, owner.License(model).Id, medium];
        var before = owner.Get("/api/account/character_models").Data.ToJsonString();

        var other = SignIn("Bob").OpenSite();
        var formToken = other.FormToken();
        // One form carries the fields of many routes, so that a request is less likely to fail
        // merely for a missing field. It is built anew for each request, since content that was
        // sent may not be usable again.
        HttpContent? FormFor(RouteEntry route) => route.Method == "GET" ? null : Caller.Form(
            ("character_model_id", model), ("ids[]", model), ("medium_ids[]", medium), ("character_model_ids[]", model),
            ("name", "Mine"), ("character_name", "Mine"), ("model_file", Uploads.Vrm()), ("file", Uploads.Png()),
            ("visibility", "published"), ("form_token", formToken));

        // With the four ids, a pattern with one place gives 4 addresses and one with two places
        // gives 16, so ids of the wrong kind are tried too.
        foreach (var (route, address) in Routes.SelectMany(route => Fill(route.Pattern, ids).Select(address => (route, address))))
        {
            foreach (var stranger in new[] { Nobody, stale, other })
            {
                var answer = stranger.Send(route.Method, address, FormFor(route));
                var told = $"{route} answered {answer.Status}: {answer.Text}";
                // The model's id is part of many of these addresses, so even an error message must
                // not repeat it.
                Assert.False(answer.Text.Contains(Secret) || answer.Text.Contains(model), told);
                // A licence route may answer 404 in place of 401.
                var isHidden = route.Pattern.Contains("licenses/{") && answer.Status is NotFound;
                // Bob's token is valid, so some routes may rightly answer him; only the callers
                // without a good token must get 401.
                if (stranger != other && Regex.IsMatch(address, "^/(api|backend)/") && !Open.Contains(address))
                    Assert.True(answer.Status is Unauthorized || isHidden, told);
            }

            // Signing out ends Bob's session on the site, and the routes after it would then be
            // tried by a caller who is signed out.
            if (address.EndsWith("/sign-out"))
                other.OpenSite();
        }

        // The list must be the same text as before, the file must still download and the medium
        // must still be there to publish.
        Assert.Equal(before, owner.Get("/api/account/character_models").Data.ToJsonString());
        Assert.Equal(OK, owner.Download(ids[2]).Status);
        Assert.Equal(OK, owner.Post("/api/artworks", ("medium_ids[]", medium)).Status);
    }

    [Fact]
    public void What_is_published_still_changes_only_for_its_owner_and_with_the_scope_for_it()
    {
        var ada = SignIn("Ada");
        var model = ada.AddModel("Mio", Uploads.Vrm());
        Publish(model, "Ada");
        var character = ada.Get("/api/account/characters").Each("id")[0];
        var changes = Routes.Where(route => route.Method != "GET" && Regex.IsMatch(route.Pattern, "^/api/character.*{id}"))
            .ToList();
        // Assert.All passes on an empty list, so the count guards against a pattern that no longer
        // matches. It also makes a new route of this kind fail here until someone has looked at
        // it.
        Assert.Equal(4, changes.Count);
        // The second caller is the owner herself, with a token that lacks only the upload scope.
        foreach (var stranger in new[] { SignIn("Bob"), SignIn("Ada", Scopes.All & ~Scopes.Upload) })
        {
            Assert.All(changes, route => Assert.Equal(Forbidden, stranger.Send(
                route.Method, route.Pattern.Replace("{id}", route.Pattern.Contains("/characters/") ? character : model),
                Caller.Form(("name", "Mine"), ("model_file", Uploads.Vrm()))).Status));
        }
    }

    [Theory]
    [InlineData("/api/rooms")]
    [InlineData("/api/chat")]
    public void A_hub_takes_a_token_with_the_scope_for_it_and_only_from_the_header(string path)
    {
        // Makes sure that the hub is in the routing table under this path, so that the answers
        // below are about the token.
        Assert.Contains(new RouteEntry("GET", path), Routes);
        Assert.Equal(Forbidden, SignIn("Ada", Scopes.All & ~Scopes.Multiplay).Get(path).Status);
        // The token in the query is a good one with all scopes, so the 401 is due to its place
        // alone.
        Assert.Equal(Unauthorized, Nobody.Get($"{path}?access_token={SignIn("Ada").Token}").Status);
    }

    [Fact]
    public void Private_services_answer_no_route_under_another_name()
    {
        // The token and the key are both right, which leaves the host name as the only reason for
        // a refusal. Fill gets a single id and so gives exactly one address for each pattern.
        var rebound = SignIn("Ada");
        rebound.Headers["Host"] = "127.0.0.1.evil.example";
        rebound.Headers["X-Kelvo-Key"] = Host.Key;
        Assert.All(
            Host.RouteTable, route => Assert.Equal(Forbidden, rebound.Send(route.Method, Fill(route.Pattern, ["x"])[0]).Status));
    }

    /// <summary>
    /// A web page may send text/plain to another site without asking first, whereas
    /// application/json makes the browser ask that site. The body is the same in both rows, so only
    /// the type decides.
    /// </summary>
    [Theory]
    [InlineData("text/plain", BadRequest)]
    [InlineData("application/json", OK)]
    public void The_back_end_takes_no_json_that_any_web_page_could_send(string type, HttpStatusCode status)
    {
        var login = new StringContent("""{"titleId":"kelvo","customId":"a"}""", null, type);
        Assert.Equal(status, Nobody.Send("POST", "/backend/login", login).Status);
    }

    /// <summary>Gives the pattern with every one of the ids in each of its places.</summary>
    private static string[] Fill(string pattern, string[] ids) => Regex.Match(pattern, "{[^}]+}") is { Success: true } place
        ? [.. ids.SelectMany(id => Fill(pattern.Remove(place.Index, place.Length).Insert(place.Index, id), ids))]
        : [pattern];
}
