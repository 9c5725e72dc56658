/*
 * Goes through sign-in over HTTP, from the authorise page to a code, from the code to tokens, and
 * on to refresh and introspection. Private services know a window by the key in its header, while
 * shared ones want a password and a form token. Submit, CodeIn and Exchange form the chain that
 * most of the password tests use: Submit fetches a form token and posts, CodeIn takes the code out
 * of the redirect, and Exchange trades it in. Tests set Options before they use the host, or after
 * a Stop, and move Clock to let limits and tokens run out.
 */
using System.Text;
using System.Text.RegularExpressions;
using System.Web;

namespace Kelvo.LocalServices.Tests;

public sealed class OAuthTests : ServicesTest
{
    /// <summary>
    /// The code_challenge in Page is the S256 hash of this text, so the two can only be changed
    /// together.
    /// </summary>
    private const string Verifier = "dBjftJeZ4CVP-mB92K27uhbUJU1p1r_wW1gFWFOEjXk";
    private const string Redirect = "http://127.0.0.1:4711/signed-in";

    /// <summary>
    /// The scope reads " upload  default" once decoded, and the first test expects it back as
    /// "upload default". The rows of a later test replace parts of this text, so those parts must
    /// stay in it.
    /// </summary>
    private const string Page = "/oauth/authorize?client_id=kelvo-desktop&response_type=code&redirect_uri=" + Redirect
        + "&scope=+upload++default&code_challenge_method=S256"
        + "&code_challenge=E9Melhoa2OwvFrEMTJguCHaoeK1t8URWbuGJSstw-cM&state=s1";

    /// <summary>
    /// Built at each use, so that it takes the address and key of the present host, also after a
    /// Stop.
    /// </summary>
    private Caller Window => new(Host.Address) { Headers = { ["X-Kelvo-Key"] = Host.Key } };

    [Fact]
    public void A_code_gives_tokens_once_and_refresh_tokens_rotate_and_none_is_stored_as_it_is()
    {
        var redirect = Window.Post(Page, ("name", "Ada"));
        Assert.Matches($"^{Redirect}\\?code=[\\w-]+&state=s1$", redirect.Location);
        var first = Exchange(CodeIn(redirect)).Json;
        Assert.Equal("upload default", $"{first["scope"]}");
        // The same code is sent a second time and must fail, though nothing else about the request
        // has changed.
        Assert.Equal(BadRequest, Exchange(CodeIn(redirect)).Status);
        Assert.True(IsActive(first["access_token"]));
        // Introspection vouches for access tokens only, so a refresh token cannot pass for one.
        Assert.False(IsActive(first["refresh_token"]));

        // Two hours outlast the access token but not the refresh token.
        Clock.Now += TimeSpan.FromHours(2);
        Assert.False(IsActive(first["access_token"]));
        var second = Refresh(first["refresh_token"]).Json;
        // The first refresh token was used up by the line before. Trying it again must not spoil
        // its successor, which is still good at the end of the test.
        Assert.Equal("invalid_grant", $"{Refresh(first["refresh_token"]).Json["error"]}");
        var account = new Caller(Host.Address, $"{second["access_token"]}").Get("/api/account").Data;
        Assert.Equal("Ada", $"{account["user_detail"]!["user"]!["name"]}");

        Stop();
        // Latin-1 turns each byte into one character, so a binary file can be searched as text.
        // Finding "Ada" first shows that the search does see what is stored.
        var stored = Encoding.Latin1.GetString(File.ReadAllBytes(Path.Combine(RecordsFolder, "records.db")));
        Assert.Contains("Ada", stored);
        Assert.DoesNotContain($"{second["access_token"]}", stored);
        Assert.DoesNotContain($"{second["refresh_token"]}", stored);
        // This runs on services started again after the Stop, so the token was recognised from the
        // records alone.
        Assert.Equal(OK, Refresh(second["refresh_token"]).Status);
    }

    /// <summary>
    /// Each row spoils one thing. The last sends a field that means nothing and lets 6 minutes
    /// pass, so that only the age of the code is wrong.
    /// </summary>
    [Theory]
    [InlineData("code_verifier", "dBjftJeZ4CVP-mB92K27uhbUJU1p1r_wW1gFWFOEjXx", 0, "invalid_grant")]
    [InlineData("redirect_uri", "http://127.0.0.1:4712/signed-in", 0, "invalid_grant")]
    [InlineData("client_secret", "guess", 0, "invalid_client")]
    [InlineData("grant_type", "password", 0, "unsupported_grant_type")]
    [InlineData("nothing", "wrong", 6, "invalid_grant")]
    public void A_code_is_refused_to_another_request_and_when_it_is_stale(string field, string value, int minutes, string error)
    {
        var code = CodeIn(Window.Post(Page, ("name", "Ada")));
        Clock.Now += TimeSpan.FromMinutes(minutes);
        Assert.Equal(error, $"{Exchange(code, (field, value)).Json["error"]}");
    }

    [Theory]
    [InlineData("kelvo-desktop", "other")]
    [InlineData("127.0.0.1:4711", "evil.example")]
    [InlineData("127.0.0.1:4711", "127.0.0.1:1@evil.example")]
    [InlineData("/signed-in", "/other")]
    [InlineData("S256", "plain")]
    [InlineData("upload", "admin")]
    [InlineData("type=code", "type=token")]
    public void A_bad_request_to_authorise_leads_to_no_redirect(string good, string bad)
    {
        // The answer must be an error and not a redirect, because a redirect would go to an
        // address that has not been accepted. This holds for the owner's window and for a caller
        // without the key.
        Assert.Equal(BadRequest, Window.Post(Page.Replace(good, bad), ("name", "Ada")).Status);
        Assert.Equal(BadRequest, Nobody.Get(Page.Replace(good, bad)).Status);
    }

    [Fact]
    public void Private_services_want_their_key_which_only_the_owner_can_read()
    {
        Assert.Equal(Forbidden, Nobody.Post(Page, ("name", "Ada")).Status);
        Assert.DoesNotContain("<form", Nobody.Get(Page).Text);
        Assert.Equal(Forbidden, Nobody.Send("DELETE", "/oauth/names/ada").Status);
        // The list is still empty, so the refused sign-in above made no account.
        Assert.Empty(Window.Get("/oauth/names").Json.AsArray());
        // Windows has no such file modes, and GetUnixFileMode throws there.
        if (!OperatingSystem.IsWindows())
            Assert.Equal(
                UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(Path.Combine(RecordsFolder, "key")));
    }

    [Fact]
    public void A_name_that_was_taken_off_the_list_is_back_on_it_once_it_signs_in_again()
    {
        SignIn("Ada");
        Assert.Equal(NoContent, Window.Send("DELETE", $"/oauth/names/{AccountName.IdOf("Ada")}").Status);
        Assert.Equal("[]", Window.Get("/oauth/names").Text);

        // The sign-in is in small letters but the list shows "Ada", so the name kept its first
        // spelling while it was off the list.
        SignIn("ada");

        Assert.Equal("[\"Ada\"]", Window.Get("/oauth/names").Text);
    }

    [Fact]
    public void An_id_follows_from_the_name_also_after_the_database_is_lost()
    {
        string UserId(string name) => $"{SignIn(name).Get("/api/account").Data["user_detail"]!["user"]!["id"]}";

        Assert.Equal("fdee430d40bd57deeac186cd9790033d", UserId("Ada"));
        Stop();
        // 5000 letters are no database, so the next start has to set the file aside and begin with
        // an empty one. The id can then come only from the name.
        File.WriteAllText(Path.Combine(RecordsFolder, "records.db"), new string('x', 5000));
        // Full-width capitals with spaces around them give the same id as "Ada", so these
        // differences are evened out before the id is made.
        Assert.Equal("fdee430d40bd57deeac186cd9790033d", UserId(" ＡＤＡ "));
        Assert.Single(Directory.GetFiles(RecordsFolder, "records.db.damaged-*"));
    }

    [Fact]
    public void A_changed_privacy_policy_is_asked_again_and_its_acceptance_kept()
    {
        // Signs in anew at each call, because the host may have been stopped and given other
        // options in between.
        bool HasAccepted() => (bool)SignIn("Ada").Get("/api/account").Data["is_user_privacy_policy_accepted"]!;

        Assert.True(HasAccepted());
        Stop();
        Options = Options with { PrivacyPolicy = new("New", "新") };
        Assert.False(HasAccepted());
        Assert.Equal("新", Nobody.Get("/mobile_privacy/ja.txt").Text);
        SignIn("Ada").Post("/api/account/orvane_privacy_policy_agreement_accept");
        Stop();
        // The second Stop shows that the acceptance was stored and not just held in memory.
        Assert.True(HasAccepted());
    }

    [Fact]
    public void Shared_services_sign_in_by_password_and_never_by_key()
    {
        Options = Options with { IsShared = true };
        var browser = Nobody;
        // The window sends the right key but no form token, and is refused on shared services.
        Assert.Equal(Forbidden, Window.Post(Page, ("name", "Ada"), ("password", "long enough"), ("intent", "create")).Status);
        Assert.Equal(NotFound, Window.Get("/oauth/names").Status);
        Assert.Contains("at least 8", Submit(browser, "Ada", "short", "create").Text);
        // The first letter is full-width, yet the name still counts as the reserved one. The
        // password is long enough, so it cannot be the reason.
        Assert.Contains("reserved", Submit(browser, "ｋelvo", "long enough", "create").Text);
        Assert.Equal(OK, Exchange(CodeIn(Submit(browser, "Ada", "long enough", "create"))).Status);
        Assert.Contains(">Ada<", browser.Get("/").Text);

        Assert.Contains("taken", Submit(Nobody, "ada", "another one", "create").Text);
        Assert.Contains("password is wrong", Submit(browser, "Ada", "another one").Text);
        // The account was made as "Ada", and "ada" with its password opens it, just as "ada" was
        // taken above.
        Assert.Equal(OK, Exchange(CodeIn(Submit(browser, "ada", "long enough"))).Status);
    }

    [Fact]
    public void Guesses_at_a_password_are_limited_for_a_while_and_shut_out_only_who_made_them()
    {
        Options = Options with { IsShared = true };
        Host.Records.Accounts.Register("Ada", "long enough");
        // Ten wrong guesses are answered as plain failures. Each comes from a new caller without
        // cookies, so the count cannot hang on the browser; the address is what they share.
        for (var guess = 0; guess < 10; guess++)
            Assert.Equal(BadRequest, Submit(Nobody, "Ada", $"guess {guess}").Status);

        // macOS has no second loopback address.
        if (!OperatingSystem.IsMacOS())
            Assert.Equal(Found, Submit(new Caller(Host.Address, source: new([127, 0, 0, 2])), "Ada", "long enough").Status);

        // Even the right password is refused now, and other capitals do not get round the count.
        // Five minutes later the same address may try again.
        Assert.Equal(TooManyRequests, Submit(Nobody, "ADA", "long enough").Status);
        Clock.Now += TimeSpan.FromMinutes(5);
        Assert.Equal(Found, Submit(Nobody, "Ada", "long enough").Status);
    }

    [Fact]
    public void A_names_owner_gets_in_where_they_were_before_however_many_others_guess()
    {
        Assert.SkipWhen(OperatingSystem.IsMacOS(), "macOS has no second loopback address.");
        Options = Options with { IsShared = true };
        Caller At(byte computer) => new(Host.Address, source: new([127, 0, 0, computer]));
        // Ten addresses make ten guesses each, so no single address goes over its own limit, but
        // the name collects 100.
        for (byte computer = 10; computer < 20; computer++)
        {
            var guesser = At(computer);
            for (var guess = 0; guess < 10; guess++)
                Assert.Equal(BadRequest, Submit(guesser, "Ada", "a wrong one").Status);
        }

        // Creating the account makes this address one where the name has been before. It may
        // therefore sign in, while the address below, which has made no guess itself, is held back
        // by the guesses of the others.
        Assert.Equal(Found, Submit(At(2), "Ada", "long enough", "create").Status);
        Assert.Equal(Found, Submit(At(2), "Ada", "long enough").Status);
        Assert.Equal(TooManyRequests, Submit(At(3), "Ada", "long enough").Status);
    }

    [Fact]
    public void New_accounts_have_a_limit_of_their_own_and_good_sign_ins_none()
    {
        Options = Options with { IsShared = true };
        for (var i = 0; i < 50; i++)
            Assert.Equal(Found, Submit(Nobody, $"Guest {i}", "long enough", "create").Status);

        // The 51st account from one address is refused, though no password was ever wrong.
        Assert.Equal(TooManyRequests, Submit(Nobody, "Late", "long enough", "create").Status);
        // Eleven sign-ins are one more than the wrong guesses allowed in the tests above, so good
        // ones do not count towards that limit.
        for (var i = 0; i < 11; i++)
            Assert.Equal(Found, Submit(Nobody, "Guest 7", "long enough").Status);
    }

    /// <summary>
    /// A variation selector is refused after a Latin letter, where it shows nothing, but accepted
    /// after a kanji, an emoji or the digit of a keycap, where it can change how the sign looks.
    /// </summary>
    [Theory]
    [InlineData("Kelvo\u3164", false)]
    [InlineData("Alice\u2800", false)]
    [InlineData("Ali\u034Fce", false)]
    [InlineData("Alice\uFE0F", false)]
    [InlineData("Alice\uFE0E", false)]
    [InlineData("Alice\U000E0100", false)]
    [InlineData("\u8FBB\U000E0100", true)]
    [InlineData("Alice \u2764\uFE0F\U0001F3D6\uFE0F 1\uFE0F\u20E3", true)]
    public void A_new_name_on_shared_services_has_nothing_invisible_and_an_old_one_signs_in_as_before(string name, bool isTaken)
    {
        Assert.Equal(Found, Window.Post(Page, ("name", name)).Status);
        Stop();
        // The shared services get a records folder of their own, so the name that was just used on
        // the private ones is new to them.
        Options = Options with { IsShared = true, RecordsFolder = Path.Combine(Folder, "shared") };
        Assert.Equal(isTaken ? Found : BadRequest, Submit(Nobody, name, "long enough", "create").Status);
        // Register puts the name in without the page's check, so the sign-in below shows that the
        // rule is for new names and not for those already there.
        Host.Records.Accounts.Register(name, "long enough");
        Assert.Equal(Found, Submit(Nobody, name, "long enough").Status);
    }

    [Fact]
    public void The_sign_in_page_escapes_what_it_repeats_and_takes_only_its_own_browsers_form()
    {
        Options = Options with { IsShared = true };
        // German comes first but the message is expected in Japanese, the next choice by weight.
        var browser = new Caller(Host.Address) { Headers = { ["Accept-Language"] = "de, ja;q=0.8, en;q=0.5" } };
        var again = Submit(browser, "\"><script>", "long enough").Text;
        Assert.Contains("value=\"&quot;&gt;&lt;script&gt;\"", again);
        Assert.Contains("名前またはパスワードが違います。", again);
        // The form token is a real one, but it was given to another caller, so it must not work
        // for this browser.
        Assert.Equal(Forbidden, browser.Post(Page, ("form_token", FormToken(Nobody)), ("name", "Ada")).Status);
    }

    /// <summary>
    /// 61 seconds is just past the minute. A ticket on a page other than the start page signs
    /// nobody in. The last path shortens to //evil.example/, which a browser would take for another
    /// host, so the redirect must go to / instead.
    /// </summary>
    [Theory]
    [InlineData("/?locale=en&ticket=", 0, "/?locale=en", true)]
    [InlineData("/?ticket=", 61, "/", false)]
    [InlineData("/oauth/sign-in?ticket=", 0, "/oauth/sign-in", false)]
    [InlineData("/.//evil.example/?ticket=", 61, "/", false)]
    public void A_ticket_signs_one_browser_in_within_a_minute(string page, int seconds, string next, bool isSignedIn)
    {
        // The address of the host ends in a slash, so the one at the front of the page is cut off.
        var address = $"{Host.Address}{page[1..]}{SignIn("<b>Ada").Post("/api/browser_tickets").Data["ticket"]}";
        Clock.Now += TimeSpan.FromSeconds(seconds);
        Caller[] browsers = [Nobody, Nobody];
        // Both browsers are sent on to an address without the ticket, whether or not it worked.
        // They go in order, so the first one uses the ticket up.
        Assert.All(browsers, browser => Assert.Equal(next, browser.Get(address).Location));
        Assert.Equal([isSignedIn, false], browsers.Select(browser => browser.Get("/").Text.Contains(">&lt;b&gt;Ada<")));
    }

    /// <summary>
    /// Needs a redirect with an absolute address; after a refused sign-in there is none, and the
    /// test fails here.
    /// </summary>
    private static string CodeIn(Answer redirect) => HttpUtility.ParseQueryString(new Uri(redirect.Location!).Query)["code"]!;

    /// <summary>
    /// Loads the page with the caller that will post the form, because the token holds only for
    /// that browser. A page without a form gives an empty text.
    /// </summary>
    private static string FormToken(Caller browser) =>
        Regex.Match(browser.Get(Page).Text, "form_token\" value=\"(\\w+)").Groups[1].Value;

    private static Answer Submit(Caller browser, string name, string password, string intent = "sign-in") =>
        browser.Post(Page, ("form_token", FormToken(browser)), ("name", name), ("password", password), ("intent", intent));

    private Answer AsClient(string path, params (string, object)[] fields) =>
        Nobody.Post(path, [("client_id", Options.ClientId), ("client_secret", Options.ClientSecret), .. fields]);

    /// <summary>
    /// The fields in instead follow the usual ones, so a caller names only what should differ from
    /// a good request.
    /// </summary>
    private Answer Exchange(string code, params (string, object)[] instead) => AsClient(
        "/oauth/token",
        [
            ("grant_type", "authorization_code"), ("code", code), ("redirect_uri", Redirect), ("code_verifier", Verifier),
            .. instead,
        ]);

    /// <summary>
    /// Takes an object so that a JSON node can be passed as it is; the interpolation turns it into
    /// its text.
    /// </summary>
    private Answer Refresh(object? token) =>
        AsClient("/oauth/token", ("grant_type", "refresh_token"), ("refresh_token", $"{token}"));

    private bool IsActive(object? token) => (bool)AsClient("/oauth/introspect", ("token", $"{token}")).Json["active"]!;
}
