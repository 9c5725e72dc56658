namespace KelvoSDK.Networking;

/// <summary>Holds the headers of a request.</summary>
public class HttpHeader
{
    public Dictionary<string, string> Header { get; } = new(StringComparer.OrdinalIgnoreCase);

    /// <exception cref="ArgumentException">The header is there already.</exception>
    public void AddHeaderValue(string key, string value) => Header.Add(key, value);

    public void DeleteHeaderKey(string key) => Header.Remove(key);
}
