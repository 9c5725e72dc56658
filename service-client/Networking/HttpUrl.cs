namespace KelvoSDK.Networking;

/// <summary>This is the address of a request.</summary>
public interface IHttpUrl
{
    string HostName { get; }

    string Protocol { get; }

    /// <summary>The path with its query.</summary>
    string Path { get; }

    string FullPath { get; }

    void FromFullPath(string fullpath);
}

/// <summary>Holds any absolute address.</summary>
public class BasicUrl(string url) : IHttpUrl
{
    private Uri uri = new(url);

    public string HostName => uri.DnsSafeHost;

    public string Protocol => uri.Scheme;

    public string Path => uri.PathAndQuery;

    public string FullPath => uri.AbsoluteUri;

    public void FromFullPath(string fullpath) => uri = new Uri(fullpath);
}

/// <summary>Holds a path on a host. The path must begin with "/", since anything else could lengthen the host's name.</summary>
public sealed class ApiUrl(string hostname, string api) : BasicUrl(
    api.StartsWith('/') ? hostname + api : throw new ArgumentException($"\"{api}\" does not begin with \"/\".", nameof(api)));
