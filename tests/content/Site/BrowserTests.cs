/*
 * Drives the site through Chromium as one long visit: signing up, taking a heart back and giving
 * it again, downloading and publishing an uploaded model, touring the pages and deleting the
 * model. Each stage leans on the state left by the one before, so their order matters. The test
 * acts through the browser but also uses the service's records directly, to check what a click
 * stored and to add the model and the photo. Keep photographs a page and fails on broken images or
 * sideways overflow.
 */
using Kelvo.Desktop;
using Kelvo.Engine.Drawing;
using Kelvo.LocalServices;

namespace Kelvo.Content.Tests.Site;

/// <summary>Uses the site in a real browser, with the built samples, and keeps a picture of every page.</summary>
public sealed class BrowserTests : BuiltContent
{
    private const float Patience = 120;
    private const string Challenge = "E9Melhoa2OwvFrEMTJguCHaoeK1t8URWbuGJSstw-cM";

    private static readonly string OwnFile = Path.Combine(Folder, "samples", "Shiori.vrm");

    [Fact]
    public void A_newcomer_signs_up_hearts_a_model_and_gets_their_own_file()
    {
        Assert.SkipWhen(Browser.Driver is null, "It needs Chromium and its chromedriver, which ./test installs on Debian.");
        using var services = ServiceHost.Start(new ServiceOptions(Folder) { IsShared = true });
        services.PublishSamples();
        var origin = services.Address.GetLeftPart(UriPartial.Authority);
        var records = services.Records;
        using var browser = new Browser();

        using var window = new LoopbackRedirect();
        var signIn = $"{origin}/oauth/authorize?client_id=kelvo-desktop&response_type=code&state=s1&locale=en"
            + $"&code_challenge_method=S256&code_challenge={Challenge}&redirect_uri={Uri.EscapeDataString(window.RedirectUri)}";
        string? redirect = null;
        // Registered before the page is opened, so the redirect cannot arrive with nobody
        // listening.
        window.Expect(signIn, address => redirect = address);
        browser.Open(HiddenAddress.For(new Uri(signIn)).AbsoluteUri);
        Keep(browser, "en/sign-in");
        browser.Type("[name=name]", "Ada");
        browser.Type("[name=password]", "correct horse");
        browser.Click("[value=create]");
        Host.StepUntil(() => redirect is not null, Patience);
        Assert.Matches(@"\?code=.+&state=s1$", redirect);

        var ada = records.Accounts.Find(AccountName.IdOf("Ada"))!;
        // Ada has hearted nothing herself, so these come with the new account. A page of 20 is
        // larger than the six expected, so a surplus would show in the count.
        var samples = records.Hearts.Of(ada, new PageRequest(20)).Items;
        Assert.Equal(6, samples.Count);
        browser.Open($"{origin}/models");
        var heart = $"#model-{samples[1].Id} .heart";
        browser.Click(heart);
        // The selector holds the pressed state as well as the place, so one check covers both.
        // Zero shows that Ada's was the only heart.
        Assert.Equal("0", browser.TextOf($"{heart}[aria-pressed=false]"));
        browser.Click(heart);
        Assert.Equal("1", browser.TextOf($"{heart}[aria-pressed=true]"));

        var own = Upload(records, ada);
        browser.Open($"{origin}{PathOf(own)}/edit");
        browser.Click("a[download]");
        var saved = Path.Combine(browser.Downloads, "Mio.vrm");
        Host.StepUntil(() => new FileInfo(saved) is { Exists: true, Length: > 0 }, Patience);
        // Upload marks the model as download-protected, yet its owner must get the very bytes that
        // were uploaded.
        Assert.Equal(File.ReadAllBytes(OwnFile), File.ReadAllBytes(saved));

        browser.Type("[name=description]", "My first character.");
        browser.Click("[value=published]");
        browser.Click("#save");
        Assert.Equal("My first character.", browser.TextOf(".words"));
        // A null viewer stands for a visitor without an account, so this shows that saving has
        // made the model public.
        Assert.NotNull(records.Models.Find(own.Id, viewer: null));

        // Building this table also posts the photo, because the address of its page needs the id
        // of the new artwork.
        LookAt(browser, origin, new()
        {
            ["front"] = "/",
            ["filtered"] = "/models?is_other_users_available=1&characterization_allowed_user=everyone&credit=unnecessary",
            ["sample"] = PathOf(samples[0]),
            ["edit"] = $"{PathOf(own)}/edit",
            ["character"] = $"/characters/{own.CharacterId}",
            ["photo"] = $"/artworks/{PostPhoto(records, ada, samples[0]).Id}",
            ["user"] = $"/users/{ada.MakerId}",
            ["invitation"] = $"/app/?type=world&worldType=Atelier&regionCode=jp&roomId={own.Id}&roomVersion=1&assetId=",
        });

        // LookAt ends in Japanese, so the locale is set back for the English heading expected
        // below.
        browser.Open($"{origin}{PathOf(own)}/edit?locale=en");
        browser.Click(".delete summary");
        Keep(browser, "en/delete");
        browser.Click(".delete button");
        // The heading is matched only when an .account element follows it as a sibling, so an h1
        // on another kind of page does not count.
        Assert.Equal("Account settings", browser.TextOf("h1:has(~ .account)"));
        Assert.Null(records.Models.Find(own.Id, ada));
    }

    private static string PathOf(LocalServices.Rows.Model model) => $"/characters/{model.CharacterId}/models/{model.Id}";

    private static IncomingFile Receive(Records records, string sampleFile)
    {
        // Upload passes OwnFile, which already begins with Folder. Path.Combine drops whatever
        // precedes a rooted path, so this relies on Folder being absolute.
        using var content = File.OpenRead(Path.Combine(Folder, "samples", sampleFile));
        return records.Files.Receive("file", content);
    }

    /// <summary>Stores a model as the program's upload does.</summary>
    private static LocalServices.Rows.Model Upload(Records records, LocalServices.Rows.Account owner)
    {
        using var portrait = Receive(records, "Shiori-portrait.png");
        using var fullBody = Receive(records, "Shiori-full-body.png");
        using var file = Receive(records, OwnFile);
        var model = records.Models.Add(owner, null, new() { Character = new("Mio"), Portrait = portrait, FullBody = fullBody });
        var terms = new Dictionary<string, string> { ["modification"] = "disallow", ["redistribution"] = "disallow" };
        records.Versions.Add(model, file, new VendorNotes { IsDownloadProtected = true, Terms = terms });
        return model;
    }

    private static LocalServices.Rows.Artwork PostPhoto(
        Records records, LocalServices.Rows.Account owner, LocalServices.Rows.Model shown)
    {
        using var picture = Receive(records, $"{shown.Name}-portrait.png");
        var medium = records.Artworks.AddMedium(owner, picture, [shown.Id]);
        return records.Artworks.Add(
            owner, new([medium.Id], "A first try. #portrait", ContestSlug: $"portraits-{DateTime.UtcNow.Year}"));
    }

    /// <summary>
    /// Adds the plain pages to the caller's dictionary, keyed by the last part of the path, so
    /// tags/casual is kept as casual. Two paths with the same last part would overwrite each other,
    /// and so would a clash with the caller's names.
    /// </summary>
    private static void LookAt(Browser browser, string origin, Dictionary<string, string> pages)
    {
        string[] plain =
        [
            "hearts", "tags/casual", "artworks", "settings", "news", "news/en/articles/welcome", "news/en/articles/your-file",
            "news/en/articles/six-characters", "terms", "privacy", "mobile/guidelines", "help", "help/model-terms", "help/update",
            "apps", "apps/streaming", "apps/video-calls", "apps/games", "apps/3d-tools", "nowhere",
        ];
        foreach (var path in plain)
            pages[Path.GetFileName(path)] = $"/{path}";

        foreach (var (language, width) in new[] { ("en", 1200), ("ja", 520) })
        {
            browser.Resize(width, 800);
            // Sets the language for the pages that follow, which are opened without a locale. Each
            // language is seen at one width only.
            browser.Open($"{origin}/?locale={language}");
            foreach (var (name, path) in pages)
            {
                // Only the news articles carry the language in their path:
                // /news/en/articles/welcome becomes /news/ja/articles/welcome.
                browser.Open(origin + path.Replace("/en/", $"/{language}/"));
                Keep(browser, $"{language}/{name}");
            }
        }
    }

    private static void Keep(Browser browser, string name)
    {
        Engine.Files.SafeFile.Replace(Path.Combine(Gallery.Folder, "site", $"{name}.png"), browser.Photograph());
        // An image that did not load has a natural width of zero. The script returns the sources
        // of such images and a note on overflow, joined by commas, so an empty string means that
        // nothing was found.
        var faults = browser.Evaluate("""
            [...document.images].filter(image => !image.naturalWidth).map(image => image.src)
                .concat(document.documentElement.scrollWidth > innerWidth ? ["wider than the window"] : []).join()
            """);
        Assert.True($"{faults}" == "", $"{name}: {faults}");
    }
}
