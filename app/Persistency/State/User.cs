/*
 * Identifies an account's owner and names the icon file. Create starts without an icon, and
 * SetExternalFilePath sets it later.
 */
using System.Text.Json.Serialization;

namespace Kelvo.Persistency.State;

/// <summary>Whose an account is; the id is that of the sharing service.</summary>
public sealed class User
{
    private User()
    {
    }

    [JsonInclude, JsonPropertyName("_id")]
    public string ID { get; private set; } = null!;

    [JsonInclude, JsonPropertyName("_name")]
    public string Name { get; private set; } = null!;

    /// <summary>
    /// Empty, not null, means no icon; All leaves the empty path out of the referenced files.
    /// </summary>
    [JsonInclude, JsonPropertyName("_iconRelativePath"), JsonConverter(typeof(RelativePathConverter))]
    public string IconRelativePath { get; private set; } = null!;

    public static User Create(string id, string name)
    {
        ArgumentNullException.ThrowIfNull(id);
        ArgumentNullException.ThrowIfNull(name);
        return new User { ID = id, Name = name, IconRelativePath = "" };
    }

    /// <summary>
    /// Empty strings pass; only null is refused.
    /// </summary>
    public void Verify() =>
        Rule.Require(ID is not null && Name is not null && IconRelativePath is not null, "A user lacks id, name or icon path.");

    public void SetExternalFilePath(string iconRelativePath)
    {
        ArgumentNullException.ThrowIfNull(iconRelativePath);
        IconRelativePath = iconRelativePath;
    }
}
