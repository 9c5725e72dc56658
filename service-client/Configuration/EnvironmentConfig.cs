using KelvoSDK.Networking;

namespace KelvoSDK;

/// <summary>Knows where the services are, and what the client's files are called.</summary>
public static class EnvironmentConfig
{
    private static Func<string>? currentOrigin;
    private static string? fixedIssuer;

    /// <summary>Scheme, host and port of the services, without a last "/".</summary>
    /// <exception cref="InvalidOperationException"><see cref="Use"/> has not been called.</exception>
    public static string HttpHostUrl =>
        currentOrigin?.Invoke().TrimEnd('/') ?? throw new InvalidOperationException("The services' address has not been set.");

    /// <summary>False until <see cref="Use"/> has been called, as in the content builder.</summary>
    public static bool HasServices => currentOrigin is not null;

    public static string BaseDirectoryName => "kelvo_sdk";

    public static string SymbolPrefix => "production";

    public static bool LocalStorageLogEnabled => false;

    /// <summary>Names the services whose tokens may be used now; null before any are chosen.</summary>
    internal static string? Issuer => currentOrigin is null ? null : fixedIssuer ?? HttpHostUrl;

    /// <summary>Chooses the services. A token that others issued counts as no token from now on.</summary>
    /// <param name="origin">Is asked before each request, since private services may come back on another port.</param>
    /// <param name="issuer">A name of the services that outlasts their address; without one, the address names them.</param>
    /// <exception cref="ArgumentException">The address is neither https nor http on loopback.</exception>
    public static void Use(Func<string> origin, string? issuer = null)
    {
        if (!Uri.TryCreate(origin(), UriKind.Absolute, out var address) || !HttpExchange.IsAllowed(address))
            throw new ArgumentException($"The services need https, or http on loopback, not \"{origin()}\".", nameof(origin));

        currentOrigin = origin;
        fixedIssuer = issuer;
    }
}
