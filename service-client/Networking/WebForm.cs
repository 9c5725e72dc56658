using System.Text;

namespace KelvoSDK.Networking;

/// <summary>
/// Holds a request's fields in order; a key may repeat. It is URL-encoded until it holds a file, then multipart.
/// </summary>
public sealed class WebForm
{
    private readonly List<Field> fields = [];
    private readonly string boundary = Guid.NewGuid().ToString("N");

    public string ContentType => IsMultipart ? $"multipart/form-data; boundary={boundary}" : "application/x-www-form-urlencoded";

    /// <summary>The text fields as a query, without a "?".</summary>
    public string EncodedText => string.Join('&', fields
        .Where(entry => entry.Text is not null)
        .Select(entry => $"{Uri.EscapeDataString(entry.Key)}={Uri.EscapeDataString(entry.Text!)}"));

    private bool IsMultipart => fields.Exists(entry => entry.File is not null);

    private static ReadOnlySpan<byte> PngSignature => [0x89, 0x50, 0x4E, 0x47, 0x0D, 0x0A, 0x1A, 0x0A];

    /// <summary>Adds a text field, unless the value is null.</summary>
    public WebForm Add(string key, string? value)
    {
        if (value is not null)
            fields.Add(new Field(key, value, null));

        return this;
    }

    /// <summary>
    /// Adds a file, unless it is null. The bytes are not copied, and must not change until they have been sent.
    /// </summary>
    public WebForm AddFile(string key, byte[]? bytes)
    {
        if (bytes is not null)
            fields.Add(new Field(key, null, bytes));

        return this;
    }

    /// <summary>Adds one text field for each value.</summary>
    public WebForm AddEach(string key, IEnumerable<string?>? values)
    {
        foreach (var value in values ?? [])
            Add(key, value);

        return this;
    }

    /// <summary>Gives the body in pieces, so that a large file is never copied.</summary>
    internal List<byte[]> Encode() => IsMultipart
        ? [.. fields.SelectMany(Part), Encoding.UTF8.GetBytes($"--{boundary}--\r\n")]
        : [Encoding.UTF8.GetBytes(EncodedText)];

    private byte[][] Part(Field field)
    {
        var name = field.Key.Replace("\"", "%22").Replace("\r", "%0D").Replace("\n", "%0A");
        var kind = field.File switch
        {
            null => "\r\nContent-Type: text/plain; charset=utf-8",
            { Length: > 8 } file when file.AsSpan().StartsWith(PngSignature) =>
                $"; filename=\"{name}.png\"\r\nContent-Type: image/png",
            _ => $"; filename=\"{name}.dat\"\r\nContent-Type: application/octet-stream",
        };
        var head = $"--{boundary}\r\nContent-Disposition: form-data; name=\"{name}\"{kind}\r\n\r\n";
        return [Encoding.UTF8.GetBytes(head), field.File ?? Encoding.UTF8.GetBytes(field.Text!), "\r\n"u8.ToArray()];
    }

    private sealed record Field(string Key, string? Text, byte[]? File);
}
