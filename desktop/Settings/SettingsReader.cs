/*
 * Lays the values of a settings file over a given set of defaults and turns a mistake into a
 * SettingsException with its line. ReadOver drives it: BeginObject takes the opening brace,
 * NextName each property name, and ReadSetting the value. They share one forward-only JSON reader,
 * so each step must consume its value whole before the next name is asked for.
 */
using System.Text;
using System.Text.Json;

namespace Kelvo.Desktop;

/// <summary>Reads a settings file token by token, so that a wrong value can name its line as well as wrong JSON can.</summary>
internal ref struct SettingsReader
{
    private readonly string path;
    private readonly byte[] bytes;
    /// <summary>
    /// Not readonly, because Read moves it in place; through a readonly field it would move only a
    /// copy.
    /// </summary>
    private Utf8JsonReader json;

    public SettingsReader(string path, string text)
    {
        this.path = path;
        // A blank file counts as an empty object and leaves all defaults, where the JSON reader
        // would refuse empty input.
        bytes = Encoding.UTF8.GetBytes(string.IsNullOrWhiteSpace(text) ? "{}" : text);
        json = new Utf8JsonReader(
            bytes, new JsonReaderOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
    }

    public DesktopSettings ReadOver(DesktopSettings settings)
    {
        try
        {
            BeginObject("The settings");
            while (NextName() is { } name)
                settings = ReadSetting(name, settings);

            // Throws when anything follows the object.
            json.Read();
            return settings;
        }
        catch (JsonException error)
        {
            throw new SettingsException(path, (int?)error.LineNumber + 1, error.Message.Split(" LineNumber:")[0]);
        }
        catch (InvalidOperationException error)
        {
            throw Fault(error.Message);
        }
    }

    /// <summary>
    /// Names are case-sensitive, and a repeated one overwrites the earlier value.
    /// </summary>
    private DesktopSettings ReadSetting(string name, DesktopSettings settings) => name switch
    {
        "services" => settings with { Services = ReadServices(name) },
        "camera" => settings with { Camera = ReadText(name) },
        "titleData" => settings with { TitleData = ReadTexts(name) },
        "clientId" => settings with { ClientId = ReadText(name) },
        "clientSecret" => settings with { ClientSecret = ReadText(name) },
        "tokenPassword" => settings with { TokenPassword = ReadPassword(name) },
        "titleId" => settings with { TitleId = ReadText(name) },
        "captureApplicationId" => settings with { CaptureApplicationId = ReadText(name) },
        "demoAccountIds" => settings with { DemoAccountIds = ReadText(name).Split(',', StringSplitOptions.TrimEntries) },
        _ => throw Fault($"There is no setting \"{name}\"."),
    };

    private Uri ReadServices(string name)
    {
        if (!Uri.TryCreate(ReadText(name), UriKind.Absolute, out var address)
            || address is not { Scheme: "https" or "http", PathAndQuery: "/", Fragment: "", UserInfo: "" })
            throw Fault($"\"{name}\" must be an address without a path, such as \"https://kelvo.example:8443\".");

        return address is { Scheme: "http", IsLoopback: false }
            ? throw Fault($"\"{name}\" must begin with https://, unless the services run on this machine.")
            : address;
    }

    private string ReadPassword(string name) =>
        ReadText(name) is { Length: 32 } password && !password.ContainsAnyExceptInRange(' ', '~')
            ? password
            : throw Fault($"\"{name}\" must be 32 printable ASCII characters.");

    private Dictionary<string, string> ReadTexts(string name)
    {
        BeginObject($"\"{name}\"");
        var texts = new Dictionary<string, string>();
        while (NextName() is { } key)
            texts[key] = ReadText(key);

        return texts;
    }

    /// <summary>
    /// Numbers, true and null are refused too, so no setting becomes null through the file.
    /// </summary>
    private string ReadText(string name) => json.Read() && json.TokenType == JsonTokenType.String
        ? json.GetString()!
        : throw Fault($"\"{name}\" must be a text in double quotes.");

    private void BeginObject(string what)
    {
        if (!json.Read() || json.TokenType != JsonTokenType.StartObject)
            throw Fault($"{what} must be an object in braces.");
    }

    private string? NextName() => json.Read() && json.TokenType == JsonTokenType.PropertyName ? json.GetString() : null;

    private readonly SettingsException Fault(string fault) =>
        new(path, bytes.AsSpan(0, (int)json.TokenStartIndex).Count((byte)'\n') + 1, fault);
}
