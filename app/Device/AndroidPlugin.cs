using System.Web;
using Kelvo.Desktop;
using Kelvo.Sheets;

namespace Kelvo;

/// <summary>Answers what the program asks of a phone with what a desktop has. Its web view is the address sheet.</summary>
public static class AndroidPlugin
{
    public static void OpenUrlWithLoginSession(string url)
    {
        if (Accept(url) is not { } page)
            return;

        LoginSession.AddTicket(page, ticketed => Device.Current.OpenBrowser(
            ticketed, () => ShowAddress(WithField(page, "source", "kelvo-android-webview"), true),
            isSecret: LoginSession.Services?.IsOwn(page) == true));
    }

    public static void OpenUrlWithDefaultBrowser(string url)
    {
        if (Accept(url) is { } page)
            Device.Current.OpenBrowser(page, () => ShowAddress(page, withLoginSession: false));
    }

    /// <summary>The address sheet has no cookies; what it has of the user who logs out is the address that it shows.</summary>
    public static void RemoveAllInternalBrowserCookiesAsync() => DeviceSheetsViewModel.Current?.Address?.Close();

    /// <summary>The desktop's language if there are texts in it, else English.</summary>
    public static string GetCrowdinLanguageCode() => Texts.All
        .GetValueOrDefault(Device.Current.Language.TwoLetterISOLanguageName, Texts.Fallback).Translation.CrowdinLanguageCode;

    /// <summary>Null when one signs in without a browser. A desktop does not tell which browser is its own.</summary>
    public static string? GetLoginBrowserName() => LoginSession.Services is { IsPrivate: false } ? "system" : null;

    /// <summary>Replaces the query field of that name, and leaves the others as they are written.</summary>
    internal static Uri WithField(Uri page, string name, string value)
    {
        var others = page.Query.TrimStart('?').Split('&', StringSplitOptions.RemoveEmptyEntries)
            .Where(field => HttpUtility.UrlDecode(field.Split('=')[0]) != name);
        return new UriBuilder(page) { Query = string.Join('&', others.Append($"{name}={Uri.EscapeDataString(value)}")) }.Uri;
    }

    private static Uri? Accept(string url)
    {
        var page = Device.ReadWebAddress(url);
        if (page is null)
            Log.Error($"\"{url}\" is not opened, since it is no http or https address.");

        return page;
    }

    private static void ShowAddress(Uri page, bool withLoginSession) =>
        DeviceSheetsViewModel.Required.ShowAddress(page, withLoginSession);
}
