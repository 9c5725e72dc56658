using System.Text.RegularExpressions;
using System.Web;

namespace Kelvo;

/// <summary>A link that asks for the photo studio, on a given stage and with a model of the sharing service.</summary>
public sealed partial class StudioLaunchRequest(string characterModelId, string stageType)
{
    public const string Pattern = @"^kelvo://shooting_studio/(\?.*)?$";

    public readonly string characterModelId = characterModelId;
    public readonly string stageType = stageType;

    /// <summary>Returns null for any other text, and for a link that lacks one of the two values.</summary>
    public static StudioLaunchRequest? BuildFromUriString(string? text)
    {
        if (text is null || !Link().IsMatch(text) || !Uri.TryCreate(text, UriKind.Absolute, out var uri))
            return null;

        var query = HttpUtility.ParseQueryString(uri.Query);
        return query["characterModelId"] is { } modelId && query["stageType"] is { } stageType
            ? new StudioLaunchRequest(modelId, stageType)
            : null;
    }

    [GeneratedRegex(Pattern)]
    private static partial Regex Link();
}
