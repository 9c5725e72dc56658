/*
 * Chooses the redirect address and the sheet for a sign-in, and gives LoginSession its way to get
 * tickets. Start picks both by the kind of services and then has BrowserAuthorize open the
 * browser. The constructor hands this object to the configuration as its session, so the page
 * address arrives in OpenURL, where the sheet that Start prepared takes it. Start must therefore
 * come before OpenURL.
 */
using Kelvo.Desktop;
using Kelvo.Sheets;
using KelvoSDK;
using KelvoSDK.Networking;
using KelvoSDK.OAuth;

namespace Kelvo;

/// <summary>Joins the service client's sign-in to the sheet that suits the services, and its login to the browser.</summary>
public sealed class DesktopSignIn : IAuthenticateSession
{
    private readonly ServicesConnection services;
    /// <summary>
    /// Null until Start and again after CleanUp, by which OpenURL tells that no sign-in is under
    /// way.
    /// </summary>
    private Action<SignInRequest>? showSheet;

    public DesktopSignIn(ServicesConnection services)
    {
        this.services = services;
        var settings = DesktopSettings.Current;
        Configuration = new SDKConfiguration(settings.ClientId, settings.ClientSecret, settings.TokenPassword, this)
        {
            Scope = SDKConfiguration.ScopeKind.All,
        };
        LoginSession.Use(services, RequestTicket);
    }

    /// <summary>The service client must be initialised with this configuration's metadata.</summary>
    public SDKConfiguration Configuration { get; }

    /// <param name="onRegistered">Gets true and "", or false and one of <see cref="AuthorizeFailReasons"/>.</param>
    public void Start(Action<bool, string> onRegistered)
    {
        var sheets = DeviceSheetsViewModel.Required;
        if (services.IsPrivate)
        {
            Configuration.AndroidUrlScheme = PrivateSignIn.RedirectUri;
            showSheet = request => sheets.ShowSignIn(new PrivateSignIn(services), request);
        }
        else
        {
            // The configuration and the sheet share this one object, so the address given to the
            // services is the one the sheet listens at. The sheet disposes it on closing.
            var redirect = new LoopbackRedirect();
            Configuration.AndroidUrlScheme = redirect.RedirectUri;
            showSheet = request => sheets.ShowSignIn(redirect, request);
        }

        BrowserAuthorize.GenerateInstance(Configuration).OpenBrowser(onRegistered);
    }

    void IAuthenticateSession.OpenURL(string url, string urlScheme)
    {
        if (showSheet is null || BrowserAuthorize.Current is not { } signIn)
            throw new InvalidOperationException($"A sign-in begins with {nameof(DesktopSignIn)}.{nameof(Start)}.");

        // The sheet keeps the sign-in found here, so a late answer goes to the attempt that opened
        // it, whatever Current is by then.
        showSheet(new SignInRequest(url, signIn.OnRedirect, () => signIn.OnCancelAuthorize()));
    }

    void IAuthenticateSession.CleanUp() => showSheet = null;

    private static void RequestTicket(Action<string?> onTicket)
    {
        // Nobody is signed in, so no request is sent and the page opens without a ticket.
        if (!Authentication.Instance.IsAuthorized())
        {
            onTicket(null);
            return;
        }

        new GenericDataRequest<TicketAnswer>("/api/browser_tickets") { Methods = HTTPMethods.Post }.SendRequest(
            (answer, _) => onTicket(answer.ticket),
            error =>
            {
                Log.Warning($"The page opens without the login, since no ticket could be had: {error.message}");
                onTicket(null);
            });
    }

    private sealed record TicketAnswer(string ticket);
}
