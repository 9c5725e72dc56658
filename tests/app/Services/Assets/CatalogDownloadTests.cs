/*
 * Checks how the asset catalogue is fetched, verified against its hash and kept on disk. Publish
 * writes new content to the folder that a local service serves, and Fetch asks for the catalogue
 * and steps the host until an answer or an error arrives. The service records each request and can
 * be told to give a false answer for a path, so tests see both what was asked for and how bad data
 * is handled.
 */
using System.Collections.Concurrent;
using System.Security.Cryptography;
using Kelvo.AssetStorage;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;
using Kelvo.LocalServices;
using KelvoCore.AssetStorage;

namespace Kelvo.Tests;

public sealed class CatalogDownloadTests : IDisposable
{
    private const string HashPath = "/catalog.sha256";
    private const string CatalogPath = "/catalog.json.gz";

    private readonly ScratchFolders folders = new();
    private readonly TestHost host = new();
    private readonly ConcurrentQueue<string> requests = new();
    private readonly ServiceHost services;

    public CatalogDownloadTests()
    {
        services = ServiceHost.Start(folders.Root);
        // An entry is the path and the API version header, for example "/catalog.sha256 5".
        services.Faults.Requested += request => requests.Enqueue($"{request.Path} {request.Headers["X-Api-Version"]}");
        Publish("first");
    }

    /// <summary>
    /// The byte 0xFF cannot occur in UTF-8. The last body opens with gzip's two magic bytes, but
    /// its method byte is 9 where the format defines only 8, so it cannot be unpacked.
    /// </summary>
    public static TheoryData<string, int, byte[], string> Spoilt => new()
    {
        { HashPath, 404, [], "HTTP Error: http://127.0.0.1:" },
        { HashPath, 200, [0xFF], "Catalog hash is invalid UTF8" },
        { CatalogPath, 500, [], "HTTP Error: http://127.0.0.1:" },
        { CatalogPath, 200, "{}"u8.ToArray(), "Hash mismatch" },
        { CatalogPath, 200, [0x1F, 0x8B, 9, 9, 9, 9, 9, 9, 9, 9, 9], "" },
    };

    public void Dispose()
    {
        services.Dispose();
        host.Dispose();
        folders.Dispose();
    }

    [Fact]
    public void The_catalogue_is_downloaded_only_when_its_hash_has_changed()
    {
        Assert.Contains("first", Fetch().Json);
        Assert.Contains("first", Fetch().Json);
        Publish("second");
        Assert.Contains("second", Fetch().Json);
        // The first fetch asks for hash and catalogue, the second for the hash alone because it is
        // unchanged, and the third for both again: five requests in all.
        Assert.Equal([HashPath + " 5", CatalogPath + " 5", HashPath + " 5", HashPath + " 5", CatalogPath + " 5"], requests);
        Assert.Empty(host.Errors);
    }

    [Theory, MemberData(nameof(Spoilt))]
    public void A_spoilt_answer_fails_and_leaves_the_kept_catalogue(string path, int status, byte[] body, string message)
    {
        var kept = Fetch().Json;
        // The new content changes the hash. Without that the kept catalogue would still match, and
        // the spoilt catalogue answers would not be requested.
        Publish("second");
        services.Faults.Answer(path, status, body);
        Assert.StartsWith(message, Fetch().Error!.Message);
        Assert.Equal(kept, File.ReadAllText(AssetStorageUtil.KelvoCatalogCachePath));
    }

    [Fact]
    public void An_unpacked_catalogue_with_the_right_hash_is_taken_with_a_complaint()
    {
        // The announced hash is that of the plain bytes served below, so the check passes and only
        // the missing compression is left to complain about.
        services.Faults.Answer(
            HashPath, 200, System.Text.Encoding.UTF8.GetBytes(Convert.ToHexStringLower(SHA256.HashData("{}"u8))));
        services.Faults.Answer(CatalogPath, 200, "{}"u8.ToArray());
        Assert.Equal("{}", Fetch().Json);
        Assert.Equal("Catalog file is assumed to be gzipped, but actually not", Assert.Single(host.Errors).Text);
    }

    /// <summary>
    /// The id ends up in the catalogue, so publishing under another id changes both its text and
    /// its hash.
    /// </summary>
    private void Publish(string id)
    {
        var writer = new ContentWriter();
        writer.Eager("core").AddAsset("Thing", id, [1]);
        writer.WriteTo(folders.Root);
    }

    /// <summary>
    /// Returns either the JSON or the error, with the other one null. The nullable tuple is null
    /// only until one of the callbacks has run, which is what the loop waits for.
    /// </summary>
    private (string? Json, Exception? Error) Fetch()
    {
        (string?, Exception?)? answer = null;
        var settings = Json.Read<AssetStorageSettings>($$"""
            {
                "_assetCatalogJsonUrl": "{{new Uri(services.Address, CatalogPath)}}",
                "_assetCatalogHashUrl": "{{new Uri(services.Address, HashPath)}}"
            }
            """);
        AssetStorageUtil.GetCatalog(settings, json => answer = (json, null), error => answer = (null, error));
        host.StepUntil(() => answer is not null);
        return answer!.Value;
    }
}
