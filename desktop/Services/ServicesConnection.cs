using Kelvo.Engine.Hosting;

namespace Kelvo.Desktop;

/// <summary>The services that this window speaks to: private ones on this machine, or the shared ones of the settings.</summary>
public sealed class ServicesConnection : IDisposable
{
    private readonly LocalServicesConnection? hold;

    /// <summary>Connects to services that somebody else keeps running.</summary>
    /// <param name="key">The key of private services; null for shared ones.</param>
    public ServicesConnection(Uri address, string? key = null)
    {
        Address = address;
        Key = key;
    }

    private ServicesConnection(LocalServicesConnection hold, string key) : this(hold.Address, key) => this.hold = hold;

    /// <summary>Ends in "/". Everything lies under it: OAuth, the sharing service, back-end, content and site.</summary>
    public Uri Address => hold?.Address ?? field;

    /// <summary><see cref="Address"/> without its last "/".</summary>
    public string Origin => Address.GetLeftPart(UriPartial.Authority);

    /// <summary>True when one signs in with <see cref="PrivateSignIn"/>, false with <see cref="LoopbackRedirect"/>.</summary>
    public bool IsPrivate => Key is not null;

    /// <summary>Names the services to the token file. The port of private ones changes from start to start.</summary>
    public string Issuer => IsPrivate ? "private" : Origin;

    internal string? Key { get; }

    /// <summary>Follows <see cref="DesktopSettings.Current"/>. Shared services are not asked whether they are there.</summary>
    public static void Open(string contentFolder, Action<ServicesConnection> onSuccess, Action<Exception> onError)
    {
        if (DesktopSettings.Current.Services is { } shared)
        {
            MainThread.Post(() => onSuccess(new ServicesConnection(shared)));
            return;
        }

        var keyFile = Path.Combine(LocalServicesConnection.RecordsFolder, "key");
        LocalServicesConnection.Open(contentFolder, hold =>
            Background.Run(() => new ServicesConnection(hold, File.ReadAllText(keyFile)), onSuccess, error =>
            {
                hold.Dispose();
                onError(error);
            }), onError);
    }

    /// <summary>
    /// Whether the page may carry a one-time ticket: only our own do, and not the sign-in page. A signed-in POST to
    /// <c>/api/browser_tickets</c> answers with a <c>ticket</c>, which the page takes as a query field of that name.
    /// </summary>
    public bool TakesTicket(Uri page) =>
        IsOwn(page) && !page.AbsolutePath.StartsWith("/oauth/", StringComparison.OrdinalIgnoreCase);

    public bool IsOwn(Uri address) => address.IsAbsoluteUri && address.GetLeftPart(UriPartial.Authority) == Origin;

    public void Dispose() => hold?.Dispose();
}
