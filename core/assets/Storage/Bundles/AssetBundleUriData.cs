using System.Globalization;
using System.Text;
using Kelvo.Engine;
using Kelvo.Engine.Files;
using KelvoCore.EngineSerialization;

namespace KelvoCore.AssetStorage;

/// <summary>Where a remote bundle is and which version is meant; the catalogue carries it as Base64 of its JSON.</summary>
public sealed class AssetBundleUriData
{
    public string uriString = "";
    public SerializableNullableString cacheName = new();
    public string hashString = "";
    public string crcString = "";

    public Uri Uri => Uri.IsWellFormedUriString(uriString, UriKind.Absolute)
        ? new Uri(uriString)
        : throw new InvalidOperationException($"uriString: {uriString} is ill-formed");

    /// <summary>The bundle's folder in the cache; without one it is called like the bundle.</summary>
    public string? CacheName => cacheName.HasValue() ? cacheName.GetValue() : null;

    public Hash128 Hash => Hash128.Parse(Present(hashString, nameof(hashString))) is var hash && hash.IsValid
        ? hash
        : throw new InvalidOperationException($"Invalid hash: {hash}");

    public uint Crc => uint.TryParse(Present(crcString, nameof(crcString)), CultureInfo.InvariantCulture, out var crc)
        ? crc
        : throw new InvalidOperationException("Invalid crc: " + crcString);

    /// <summary>When the answer is no, the log says why.</summary>
    public bool IsValid
    {
        get
        {
            try
            {
                _ = (Uri, CacheName, Hash, Crc);
                return true;
            }
            catch (Exception error)
            {
                Log.Exception(error);
                return false;
            }
        }
    }

    public static AssetBundleUriData FromBase64String(string base64String)
    {
        var json = Encoding.UTF8.GetString(Convert.FromBase64String(base64String));
        var data = Json.Read<AssetBundleUriData>(json);
        if (data.IsValid)
            return data;

        Log.Error(json);
        throw new ArgumentException(nameof(base64String));
    }

    public string ToBase64String() => Convert.ToBase64String(Encoding.UTF8.GetBytes(Json.Write(this)));

    private static string Present(string text, string field) =>
        string.IsNullOrWhiteSpace(text) ? throw new InvalidOperationException(field + " is invalid") : text;
}
