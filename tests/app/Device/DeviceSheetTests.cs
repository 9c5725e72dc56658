/*
 * Drives the sheets that the desktop program lays over its page: sign-in, address, closing
 * question, and the toasts after sharing. The constructor installs a recording device before it
 * builds the view model and the page. What the view model and the sign-in requests report lands in
 * one list, in order of arrival, so a test compares that list with the expected story. Sheets fade
 * and answers come later, hence the stepping of the host between an action and its check.
 */
using Kelvo.Desktop;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Sheets;
using Kelvo.Util;

namespace Kelvo.Tests;

public sealed class DeviceSheetTests : PageTest
{
    private readonly RecordingDevice device = RecordingDevice.Install();
    private readonly List<string> heard = [];
    private readonly DeviceSheetsViewModel sheets;
    private readonly DeviceSheetsTransform page;
    /// <summary>
    /// The view model reads this through a lambda, so a test can change it after construction.
    /// </summary>
    private bool hasChanges = true;

    public DeviceSheetTests()
    {
        sheets = new DeviceSheetsViewModel(Model.Resources, heard.Add, () => hasChanges);
        page = Show(new DeviceSheetsTransform { BindingContext = sheets });
    }

    [Theory]
    [InlineData("en", 480, 860)]
    [InlineData("ja", 1100, 600)]
    public void One_signs_in_by_a_new_or_a_known_name_and_is_told_when_a_name_is_refused(string language, int width, int height)
    {
        Texts.CurrentCrowdinLanguageCode = language;
        Host.Resize(width, height);
        var content = Directory.CreateTempSubdirectory("kelvo-sheets-");
        using var services = LocalServices.ServiceHost.Start(content.FullName);
        using var connection = new ServicesConnection(services.Address, services.Key);
        // These sign-ins come first because ShowSignIn below waits for a sheet that has known
        // names.
        foreach (var name in (string[])["Ada", "さくら", new('W', 32), "Grace"])
            services.SignIn(name);

        ShowSignIn();
        Host.Type("Kelvo");
        Host.Press(Key.Enter);
        Host.StepUntil(() => TextsOf(page).Contains(Texts.Current.Device.SignIn.Reserved));
        Keep($"sign-in-{language}");
        Host.Type("Lin");
        Host.Press(Key.Enter);
        Host.StepUntil(() => sheets.Sheets.Count == 0);

        ShowSignIn();
        // The match is on a whole text. It holds only if typing after the refusal replaced the
        // refused name, as appending would have made KelvoLin.
        Assert.Contains("Lin", TextsOf(page));
        Click(All<Element>(page).First(row => row.BindingContext is KnownNameViewModel));
        Host.StepUntil(() => sheets.Sheets.Count == 0);

        ShowSignIn();
        Host.Press(Key.Escape);
        Assert.Equal(["kelvo://signed-in", "kelvo://signed-in", "cancelled"], heard);
        content.Delete(recursive: true);

        void ShowSignIn()
        {
            sheets.ShowSignIn(new PrivateSignIn(connection), Request(connection.Origin, PrivateSignIn.RedirectUri));
            // Waits for full opacity as well, so that input does not reach a sheet that is still
            // fading in.
            Host.StepUntil(() => sheets.Sheets is [PrivateSignInViewModel { HasKnownNames: true, Opacity: 1 }]);
        }
    }

    [Fact]
    public void Without_a_browser_the_sign_in_goes_on_by_the_address_sheet_and_ends_with_the_redirect()
    {
        device.HasBrowser = false;
        using var redirect = new LoopbackRedirect();
        sheets.ShowSignIn(redirect, Request("https://kelvo.example", redirect.RedirectUri));
        Keep("address");
        // Escape leaves the address sheet but does not cancel the sign-in, which is why nothing
        // has been heard yet.
        Host.Press(Key.Escape);
        Keep("browser");
        Assert.Empty(heard);

        using var browser = new HttpClient(new SocketsHttpHandler { UseProxy = false });
        // The request is not awaited, because this thread has to go on stepping the host for the
        // sheet to close.
        _ = browser.GetAsync($"{redirect.RedirectUri}?code=c&state=s", TestContext.Current.CancellationToken);
        Host.StepUntil(() => sheets.Sheets.Count == 0);
        Assert.Equal([redirect.RedirectUri], heard);
    }

    /// <summary>
    /// The ticket joins an existing query with an ampersand and stays in front of the fragment. The
    /// authorize page gets none although it is on our own origin, and another origin is opened
    /// unchanged. A file address or a bare path opens nothing.
    /// </summary>
    [Theory]
    [InlineData("https://kelvo.example/models/1?a=b#c", "https://kelvo.example/models/1?a=b&ticket=t#c")]
    [InlineData("https://kelvo.example/oauth/authorize", "https://kelvo.example/oauth/authorize")]
    [InlineData("https://other.example/", "https://other.example/")]
    [InlineData("file:///bin/sh", null)]
    [InlineData("/bin/sh", null)]
    public void Only_web_pages_open_and_only_our_own_get_a_ticket(string url, string? opened)
    {
        LoginSession.Use(new ServicesConnection(new Uri("https://kelvo.example/")), answer => answer("t"));
        WebBrowser.OpenWithLoginSession(url);

        // The second half ties the log to the outcome: an error is expected exactly when no
        // address was opened.
        Assert.Equal((opened, opened is null), (device.OpenedAddresses.SingleOrDefault(), Host.Errors.Count > 0));
        Host.ClearLog();
    }

    [Fact]
    public void The_address_sheet_copies_a_new_ticket_and_shows_none()
    {
        device.HasBrowser = false;
        // Numbers the tickets by request. The sheet's opening has used up ticket 1, so ticket=2 in
        // the copied address proves that Confirm asked for a new one.
        var tickets = 0;
        LoginSession.Use(new ServicesConnection(new Uri("https://kelvo.example/")), answer => answer($"{++tickets}"));
        WebBrowser.OpenWithLoginSession("https://kelvo.example/news?source=x&a=1");
        Host.Step(20);
        Click(Named(page, "Confirm"));

        Assert.Equal("https://kelvo.example/news?a=1&source=kelvo-android-webview&ticket=2", Clipboard.Text);
        Assert.DoesNotContain(TextsOf(page), text => text.Contains("ticket", StringComparison.Ordinal));
    }

    [Fact]
    public void Closing_with_changes_asks_first_and_the_back_key_goes_no_further_than_the_sheet()
    {
        // The first call refuses and puts up the question. A second call while the question is
        // showing is let through.
        Assert.False(sheets.MayClose());
        Keep("close");
        Assert.True(sheets.MayClose());
        // Sends the key down alone and steps once, so BackPressed is read in the very step that
        // handles the key. With a sheet open the sheet consumes it, and with none it reaches the
        // page.
        Host.Send(new KeyChanged(Key.Escape, IsDown: true));
        Host.Step();
        Assert.False(UIInput.BackPressed);
        Host.StepUntil(() => sheets.Sheets.Count == 0);
        Host.Send(new KeyChanged(Key.Escape, IsDown: true));
        Host.Step();
        Assert.True(UIInput.BackPressed);

        hasChanges = false;
        Assert.True(sheets.MayClose());
        hasChanges = true;
        // The question has been closed in the meantime, so changes make the call refuse again, and
        // this time Confirm quits.
        Assert.False(sheets.MayClose());
        Host.Step(20);
        Click(Named(page, "Confirm"));
        Assert.True(device.HasQuit);
    }

    [Fact]
    public void What_is_shared_goes_to_the_clipboard_with_a_toast()
    {
        Share.ShareText("Join me");
        Share.ShareImage(new Texture2D(new Picture(3, 2)), "A photo");
        Host.StepUntil(() => device.CopiedPicture is not null);

        Assert.Equal(("Join me", (3, 2)), (Clipboard.Text, Picture.SizeOf(device.CopiedPicture)));
        Assert.Equal(["Copied to the clipboard", "Picture copied to the clipboard"], heard);
    }

    /// <summary>
    /// The challenge has 43 characters, the length of a SHA-256 hash in unpadded base64url. The
    /// success callback drops the query, so codes and states that differ from run to run stay out
    /// of the comparison.
    /// </summary>
    private SignInRequest Request(string origin, string redirectUri) => new(
        $"{origin}/oauth/authorize?client_id=kelvo-desktop&response_type=code&redirect_uri={Uri.EscapeDataString(redirectUri)}"
        + $"&scope=default&code_challenge_method=S256&code_challenge={new string('a', 43)}&state=s",
        address => heard.Add(address.Split('?')[0]), () => heard.Add("cancelled"));

    private void Keep(string name)
    {
        Host.Step(20);
        Gallery.Keep(Host.Draw(), $"app/sheet-{name}");
    }
}
