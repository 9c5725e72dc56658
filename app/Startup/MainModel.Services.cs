using Kelvo.AssetStorage;
using Kelvo.Backend;
using Kelvo.Desktop;
using Kelvo.Engine.Files;
using Kelvo.ResourceProviders;
using KelvoSDK;
using KelvoSDK.OAuth;

namespace Kelvo.Main;

// Finding the services, and telling their clients where they are.
public sealed partial class MainModel
{
    /// <summary>Finds or starts the services. It is asked at every login and retry, since they may have died.</summary>
    public required Action<Action<ServicesConnection>, Action<Exception>> openServices;

    /// <summary>Null until the services have been found.</summary>
    public ServicesConnection? services;

    /// <summary>How long the catalogue, an icon or a text may take.</summary>
    public TimeSpan requestTimeout = TimeSpan.FromSeconds(30);

    /// <summary>How long one bundle may take.</summary>
    public TimeSpan bundleTimeout = TimeSpan.FromSeconds(180);

    private DesktopSignIn? signIn;

    /// <summary>The origin of the site, without a final "/".</summary>
    public string SiteUrl => services?.Origin ?? throw new InvalidOperationException("The services have not been found yet.");

    public AssetStorageSettings AssetStorageSettings =>
        AssetStorageSettings.Create($"{SiteUrl}/catalog.json.gz", $"{SiteUrl}/catalog.sha256", requestTimeout, () => SiteUrl);

    public void Connect(Action onConnected, Action<Exception> onError) =>
        openServices(opened => Callback.Report(() => Use(opened), onConnected, onError), onError);

    public void FetchLatestPrivacyPolicyUpdateText(string languageCode, Action<string> onSucceeded, Action<Exception> onFailed) =>
        Fetch($"{SiteUrl}/mobile_privacy/{languageCode}.txt", result => result switch
        {
            { Outcome: not WebOutcome.Success } => throw new IOException($"{result.Status} {result.Error}, URL={result.Uri}"),
            { Body: [] } => throw new InvalidDataException($"Response body was empty, URL={result.Uri}"),
            _ => result.Text,
        }, onSucceeded, onFailed);

    /// <summary>Offers an account no more at the sign-in, once its data is deleted. A shared service offers none.</summary>
    public void ForgetAccount(string id)
    {
        if (services is { IsPrivate: true })
            new PrivateSignIn(services).Forget(id, error => Log.Warning($"The name is still offered: {error.Message}"));
    }

    private void Use(ServicesConnection opened)
    {
        // A retry finds the services again in the middle of a login, whose session at the back-end must go on.
        if (services is null)
            BackendClient.Connect(() => services!.Address, DesktopSettings.Current.TitleId);

        services?.Dispose();
        services = opened;
        EnvironmentConfig.Use(() => opened.Origin, opened.Issuer);
        signIn = new DesktopSignIn(opened);
        Authentication.Instance.Init(signIn.Configuration.AuthenticateMetaData);
        AddressableAssets.Use(() => opened.Origin);
    }

    private void Fetch<T>(string? url, Func<WebResult, T> read, Action<T> onSucceeded, Action<Exception> onFailed) =>
        Callback.Report(
            () => new WebGet(new Uri(url ?? "")) { Timeout = requestTimeout }
                .Send(result => Callback.Report(() => read(result), onSucceeded, onFailed)),
            () => { }, onFailed);
}
