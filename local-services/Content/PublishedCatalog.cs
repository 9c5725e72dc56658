/*
 * Holds one catalogue, packed and hashed, for one origin. Read parses the built file, points each
 * bundle entry at that origin and records the stamp by which ContentService notices a rebuild.
 */
using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;

namespace Kelvo.LocalServices;

/// <summary>A built catalogue with its bundles' addresses made for the address at which the services were asked.</summary>
/// <param name="Hash">The SHA-256 of the JSON, before it was packed.</param>
internal sealed record PublishedCatalog((DateTime, long) Stamp, Uri Origin, byte[] Gzip, string Hash)
{
    public static (DateTime, long) StampOf(FileInfo file) => (file.LastWriteTimeUtc, file.Length);

    public static PublishedCatalog Read(FileInfo file, Uri origin)
    {
        // Taken before the content is read: if the file changes in between, the stamp is the old
        // one and the next request reads again.
        var stamp = StampOf(file);
        var document = JsonNode.Parse(File.ReadAllBytes(file.FullName))!;
        foreach (var list in (string[])["eagerEntries", "lazyEntries"])
        {
            foreach (var entry in document["bundleCatalog"]![list]!.AsArray())
                Readdress(entry!["address"]!["data"]!, origin);
        }

        var json = Encoding.UTF8.GetBytes(document.ToJsonString());
        using var packed = new MemoryStream();
        // The inner scope closes the gzip stream, which writes its last bytes, before ToArray
        // copies the buffer.
        using (var gzip = new GZipStream(packed, CompressionLevel.Fastest))
            gzip.Write(json);

        return new PublishedCatalog(stamp, origin, packed.ToArray(), Convert.ToHexStringLower(SHA256.HashData(json)));
    }

    private static void Readdress(JsonNode data, Uri origin)
    {
        var address = JsonNode.Parse(Convert.FromBase64String((string)data["body"]!))!;
        // The address is JSON inside Base64. Only its path and query survive; scheme, host and
        // port come from the origin.
        address["uriString"] = new Uri(origin, new Uri((string)address["uriString"]!).PathAndQuery).AbsoluteUri;
        data["body"] = Convert.ToBase64String(Encoding.UTF8.GetBytes(address.ToJsonString()));
    }
}
