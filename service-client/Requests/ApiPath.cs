using System.Globalization;

namespace KelvoSDK;

/// <summary>Puts ids into paths. Ids come from links and from other players, so each must stay one segment.</summary>
internal static class ApiPath
{
    /// <returns>Null for an id that escaping cannot make a segment of: none, "", "." and "..".</returns>
    public static string? Escape(FormattableString path)
    {
        var ids = Array.ConvertAll(path.GetArguments(), id => id?.ToString() ?? "");
        return Array.Exists(ids, id => id is "" or "." or "..")
            ? null
            : string.Format(CultureInfo.InvariantCulture, path.Format, [.. ids.Select(id => Uri.EscapeDataString(id))]);
    }

    public static string Complaint(FormattableString path) =>
        $"The path \"{path.ToString(CultureInfo.InvariantCulture)}\" holds no valid id.";
}
