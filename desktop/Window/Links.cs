using System.Text.RegularExpressions;
using System.Web;

namespace Kelvo.Desktop;

/// <summary>Finds the program's links in text that came from outside.</summary>
public static partial class Links
{
    /// <summary>The first kelvo:// link of the text, or the first invitation on the site's host in that form.</summary>
    public static string? Find(string text, Uri site) => Address().Matches(text)
        .Select(match => match.Value.TrimEnd('.', ',', ';', ':', '!', '?', ')', ']', '\''))
        .Select(address => address.StartsWith("kelvo:", StringComparison.Ordinal) ? address : FromWebForm(address, site))
        .FirstOrDefault(link => link is not null);

    internal static bool MayHoldLink(string text) => Address().IsMatch(text);

    // Only the characters of an address, since Japanese text follows one without a blank.
    [GeneratedRegex(@"(kelvo|https?)://[A-Za-z0-9._~:/?#\[\]@!$&'()*+,;=%-]+")]
    private static partial Regex Address();

    // The port is not compared: that of private services changes.
    private static string? FromWebForm(string text, Uri site)
    {
        if (Device.ReadWebAddress(text) is not { AbsolutePath: "/app/" or "/app" } address || address.IdnHost != site.IdnHost)
            return null;

        var query = HttpUtility.ParseQueryString(address.Query);
        string[] segments = [Escaped("roomVersion"), Escaped("worldType"), Escaped("regionCode"), Escaped("roomId")];
        if (query["type"] != "world" || segments.Contains(""))
            return null;

        var link = $"kelvo://world/{string.Join('/', segments)}";
        return Escaped("assetId") is { Length: > 0 } assetId ? $"{link}?assetId={assetId}" : link;

        string Escaped(string key) => Uri.EscapeDataString(query[key] ?? "");
    }
}
