using System.Net;
using System.Text.RegularExpressions;
using System.Web;
using KelvoSDK;

namespace Kelvo.Studio.World.Network;

/// <summary>An invitation to a room. It is shared as a page of the site, and comes back as a "kelvo://world/" link.</summary>
public sealed partial class ShareUri(
    string worldSceneName, string regionCode, string roomId, string roomVersion, string? multiplayAssetBundleVersionId)
{
    public string WorldSceneName { get; } = worldSceneName;
    public string RegionCode { get; } = regionCode;
    public string RoomId { get; } = roomId;
    public string RoomVersion { get; } = roomVersion;
    public string? MultiplayAssetBundleVersionId { get; } = multiplayAssetBundleVersionId;

    /// <summary>The invitation's page. It is put together late, since links can arrive before the site is found.</summary>
    public string ShareUriString =>
        $"{EnvironmentConfig.HttpHostUrl}/app/?type=world&worldType={Escape(WorldSceneName)}&regionCode={Escape(RegionCode)}"
        + $"&roomId={Escape(RoomId)}&roomVersion={Escape(RoomVersion)}&assetId={Escape(MultiplayAssetBundleVersionId)}";

    /// <summary>Returns null for any text but a "kelvo://world/" link, also for the invitation's page.</summary>
    public static ShareUri? BuildFromUriString(string? text) => text is null ? null : BuildFromUriStringKelvoSchema(text);

    public static ShareUri? BuildFromUriStringKelvoSchema(string text)
    {
        // The path is matched again as it was read, since a backslash in the scene's name becomes a slash.
        if (!Link().IsMatch(text) || !Uri.TryCreate(text, UriKind.Absolute, out var uri)
            || !Link().IsMatch(uri.GetLeftPart(UriPartial.Path))
            || uri.AbsolutePath.Split('/') is not ["", var version, var scene, var region, var room])
            return null;

        var assetId = HttpUtility.ParseQueryString(uri.Query)["assetId"];
        return new ShareUri(WebUtility.UrlDecode(scene), region, room, version, assetId);
    }

    private static string? Escape(string? value) => WebUtility.UrlEncode(value);

    [GeneratedRegex(@"^kelvo://world/[0-9]+/[^/]+/[a-z]+/[0-9a-fA-F]{32}(\?.*)?\z")]
    private static partial Regex Link();
}
