using System.Text.Json.Nodes;
using Kelvo.Engine;

namespace Kelvo.Desktop;

/// <summary>
/// Keeps the latest analytics entries, one JSON object a line. A full file replaces the one that ends in ".old", so the two
/// together never hold more than twice <paramref name="limit"/> bytes.
/// </summary>
public sealed class AnalyticsLog(string path, int limit = 512 * 1024)
{
    private bool hasWarned;

    /// <summary>Throws if the file cannot be written.</summary>
    public void Check() => File.AppendAllBytes(path, []);

    /// <summary>Drops an entry that cannot be written: the program must go on without it.</summary>
    public void Add(AnalyticsEntry entry)
    {
        var line = System.Text.Encoding.UTF8.GetBytes(ToJson(entry) + "\n");
        if (line.Length > limit)
            return;

        try
        {
            if (new FileInfo(path) is { Exists: true } file && file.Length + line.Length > limit)
                file.MoveTo(path + ".old", overwrite: true);

            File.AppendAllBytes(path, line);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            if (!hasWarned)
                Log.Warning($"The analytics log cannot be written: {error.Message}");

            hasWarned = true;
        }
    }

    private static string ToJson(AnalyticsEntry entry) => new JsonObject
    {
        ["time"] = DateTime.UtcNow,
        ["kind"] = entry.Kind.ToString(),
        ["name"] = entry.Name,
        ["parameters"] = new JsonObject(entry.Parameters.Select(pair => KeyValuePair.Create(pair.Key, (JsonNode?)pair.Value))),
    }.ToJsonString();
}
