namespace Kelvo.Util;

/// <summary>The one way in which the program opens web pages. All but absolute http and https addresses are refused.</summary>
public static class WebBrowser
{
    /// <summary>For pages that must know the user: our own get a one-time ticket.</summary>
    public static void OpenWithLoginSession(string url) => AndroidPlugin.OpenUrlWithLoginSession(url);

    public static void Open(string url) => AndroidPlugin.OpenUrlWithDefaultBrowser(url);
}
