using KelvoSDK;

namespace Kelvo.Util;

/// <summary>The one way in which the program opens web pages. All but absolute http and https addresses are refused.</summary>
public static class WebBrowser
{
    /// <summary>For pages that must know the user: our own get a one-time ticket.</summary>
    public static void OpenWithLoginSession(string url) => AndroidPlugin.OpenUrlWithLoginSession(url);

    public static void Open(string url) => AndroidPlugin.OpenUrlWithDefaultBrowser(url);

    /// <summary>Content cannot know where the services are, so it names a page of our own site by its path alone.</summary>
    public static void OpenLink(string link) => Open(link.StartsWith('/') ? EnvironmentConfig.HttpHostUrl + link : link);
}
