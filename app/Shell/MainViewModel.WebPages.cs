/*
 * Opens pages of the site, each button giving only a path. If the services are not there yet, the
 * page opens once Connect succeeds; a failure shows a notice and leaves the screen as it is.
 */
using Kelvo.Util;

namespace Kelvo.Main;

// The pages of the site that the program's buttons lead to.
public sealed partial class MainViewModel
{
    public void ShowTOS() => OpenSitePage("/terms");

    public void ShowPrivacyPolicy() => OpenSitePage("/privacy");

    public void ShowGuidline() => OpenSitePage("/mobile/guidelines");

    public void ShowModelTerms() => OpenSitePage("/help/model-terms");

    public void ShowHelp() => OpenSitePage(Messages.URL.Help);

    public void ShowConsumers() => OpenSitePage("/apps");

    public void ShowKelvoHubSettings() => OpenSitePage("/settings", WebBrowser.OpenWithLoginSession);

    public void OpenOfficialTwitter() => OpenSitePage("/news");

    public void OpenAppStore() => OpenSitePage("/help/update");

    /// <summary>Opens a page of the site in the program's language.</summary>
    public void OpenSitePage(string path) => OpenSitePage(path, WebBrowser.Open);

    private void OpenSitePage(string path, Action<string> open)
    {
        if (model.services is null)
            Connect(Open, TellOfConnectionFailure);
        else
            Open();

        // Reads SiteUrl only when called, thus after any connecting. "/terms" becomes the site's
        // address plus "/terms?locale=" and the language code, so a path must not bring a query of
        // its own.
        void Open() => open($"{model.SiteUrl}{path}?locale={Messages.Translation.KelvoUrlLanguageCode}");
    }
}
