/*
 * Carries the client's sign-in from its request for a page to the redirect that ends it. The
 * client calls OpenURL through the configuration made here. For private services the strip takes a
 * name, and PrivateSignIn returns an address that is either passed on or shown as a code; for
 * shared ones a browser opens while a local listener waits for its return. CleanUp hides the strip
 * and frees the listener once the sign-in is over.
 */
using System.Web;
using Kelvo.Desktop;
using Kelvo.Engine.Hosting;

namespace KelvoSDK.Samples;

/// <summary>
/// Answers the client's wish for a browser. Private services only want a name, which a strip at the bottom of the window asks
/// for; shared ones get the real browser.
/// </summary>
public sealed class SampleSignIn : SceneComponent, IAuthenticateSession, IUpdate
{
    private readonly ServicesConnection services;
    private readonly UIRect strip, nameRow;
    private readonly TextGraphic message;
    private readonly TextField nameField;
    /// <summary>
    /// Exists only while a browser sign-in is waiting, and has to be disposed to free its port.
    /// </summary>
    private LoopbackRedirect? listener;
    private string page = "";

    public SampleSignIn(UIRect canvas, ServicesConnection services)
    {
        this.services = services;
        var settings = DesktopSettings.Current;
        Configuration = new SDKConfiguration(settings.ClientId, settings.ClientSecret, settings.TokenPassword, this)
        {
            AndroidUrlScheme = PrivateSignIn.RedirectUri,
            Scope = SDKConfiguration.ScopeKind.All,
        };

        strip = canvas.Card("Sign-in", width: 920).Fix(Axis.Y, 0, anchor: 0, position: 12, pivot: 0);
        var top = strip.Row();
        message = top.Column().Label("");
        // Only tells the client; the strip itself is hidden by CleanUp, at the latest when Update
        // finds no sign-in left.
        top.PlainButton("Give up", () => BrowserAuthorize.Current?.OnCancelAuthorize()).Rect.Width(170);
        nameRow = strip.Row();
        nameField = nameRow.Field("Account name");
        nameField.IsFirstFocus = true;
        nameField.Submitted.AddListener(() => SignIn(Redirect));
        nameRow.Button("Sign in", () => SignIn(Redirect)).Rect.Width(170);
        nameRow.PlainButton("Show the code", () => SignIn(ShowCode)).Rect.Width(170);
    }

    public SDKConfiguration Configuration { get; }

    public void OpenURL(string url, string urlScheme)
    {
        // The client may still ask after the sample has been left, when there is no strip to show.
        if (!IsAlive)
            return;

        page = url;
        strip.Show(true);
        nameRow.Show(services.IsPrivate);
        message.Text = services.IsPrivate ? "Who is signing in? A new name makes a new account." : "Sign in with your browser.";
        if (!services.IsPrivate)
            OpenBrowser();
    }

    /// <summary>
    /// Can run more than once for one sign-in: the second time the listener is null and nothing
    /// happens to it.
    /// </summary>
    public void CleanUp()
    {
        strip.Show(false);
        listener?.Dispose();
        listener = null;
    }

    public void Update()
    {
        // The client says nothing here when a pasted code has ended the sign-in.
        if (strip.Owner.IsActive && BrowserAuthorize.Current is null)
            CleanUp();
    }

    protected override void OnDestroyed()
    {
        listener?.Dispose();
        // Leaving the sample in the middle of a sign-in ends the client's part as well, so it does
        // not wait for an answer that cannot come.
        BrowserAuthorize.Current?.Owner.DestroyNow();
    }

    private void SignIn(Action<string> onRedirect)
    {
        // Remembers the sign-in this request belongs to. If it is gone when the answer arrives,
        // the address is dropped and does not reach a later one.
        var signIn = BrowserAuthorize.Current;
        new PrivateSignIn(services).SignIn(page, nameField.Text, address =>
        {
            if (signIn.Exists())
                onRedirect(address);
        }, error => message.Text = error.Message);
    }

    private void Redirect(string address)
    {
        // Comes before OnRedirect, so that it cannot undo anything the client starts in answer.
        CleanUp();
        BrowserAuthorize.Current?.OnRedirect(address);
    }

    private void ShowCode(string address)
    {
        // A query of code=abc&state=x gives abc, and one without a code gives an empty text. The
        // strip stays open, because the user still has to paste the code.
        var code = HttpUtility.ParseQueryString(new Uri(address).Query)["code"] ?? "";
        Clipboard.Text = code;
        message.Text = $"The code is on the clipboard; paste it above.\n{code}";
    }

    /// <summary>The browser comes back to a port that is chosen for each sign-in, so the page is told of it here.</summary>
    private void OpenBrowser()
    {
        // A repeated request would otherwise leave the earlier listener's port open.
        listener?.Dispose();
        listener = new LoopbackRedirect();
        var query = HttpUtility.ParseQueryString(new Uri(page).Query);
        // The configuration gets the same address as the page, since OAuth expects the later token
        // request to repeat the redirect address.
        query["redirect_uri"] = Configuration.AndroidUrlScheme = listener.RedirectUri;
        // A relative address of only a query keeps the page's host and path and replaces its old
        // query.
        var address = new Uri(new Uri(page), $"?{query}");
        // Listening starts before the browser opens, so a quick return is not missed.
        listener.Expect(address.AbsoluteUri, Redirect);
        Device.Current.OpenBrowser(address, onFailure: () =>
        {
            // The listener is left running, so the sign-in can still finish if the user pastes the
            // address into a browser.
            Clipboard.Text = address.AbsoluteUri;
            message.Text = "No browser could be opened. The address of the sign-in page is on the clipboard.";
        }, isSecret: true);
    }
}
