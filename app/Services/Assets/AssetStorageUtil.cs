/*
 * Builds an asset storage from a published catalogue through a chain of callbacks. GetCatalog
 * first downloads the hash and compares it with that of the copy on disk; unless they match, it
 * downloads the catalogue, which VerifyAndKeep unpacks, checks and stores.
 * CreateRemoteBundleAssetStorage parses the resulting JSON and joins it to the eager and lazy
 * bundle loaders. Nothing is kept in memory between calls, only in the file at
 * KelvoCatalogCachePath.
 */
using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;
using System.Text.Unicode;
using Kelvo.Engine.Files;
using Kelvo.Util;
using KelvoCore.AssetStorage;
using KelvoCore.AssetStorage.ScriptableObjects;

namespace Kelvo.AssetStorage;

/// <summary>
/// Fetches the asset catalogue, unless the copy kept here has the published hash, and builds the storage from it.
/// </summary>
public static class AssetStorageUtil
{
    private const int xApiVersion = 5;
    /// <summary>
    /// This is 134,217,728 bytes (128 MiB). It limits the unpacked size, because a small gzip file
    /// can expand to many times its length.
    /// </summary>
    private const int LargestCatalog = 1 << 27;

    public static string KelvoCatalogCachePath => Path.Combine(Folders.Files, "kelvo_catalogs", "kelvo_asset_catalog.json");

    /// <summary>
    /// The storage is not prepared yet. What <paramref name="onSuccess"/> throws reaches <paramref name="onError"/>.
    /// </summary>
    public static void CreateRemoteBundleAssetStorage(
        AssetStorageSettings settings, Action<IBundleAssetStorage> onSuccess, Action<Exception> onError) =>
        GetCatalog(settings, json =>
        {
            try
            {
                onSuccess(BundleAssetStorage.FromDocument(
                    Json.Read<AssetCatalog>(json), CreateGenericRemoteBundleLoaderForTesting(settings.Locate)));
            }
            catch (Exception error)
            {
                onError(error);
            }
        }, onError);

    /// <summary>The loaders of every catalogue.</summary>
    public static GenericBundleLoader CreateGenericRemoteBundleLoaderForTesting(Func<Uri, Uri>? locate = null)
    {
        var loaders = new GenericBundleLoader();
        loaders.AddMethod(BundleCatalog.EagerMethod, new RemoteAssetBundleBundleLoader(AssetBundleDownloaderUtil.Eager, locate));
        loaders.AddMethod(BundleCatalog.LazyMethod, new RemoteAssetBundleBundleLoader(AssetBundleDownloaderUtil.Lazy, locate));
        return loaders;
    }

    public static void GetCatalog(AssetStorageSettings settings, Action<string> onSuccess, Action<Exception> onError) =>
        Download(settings.AssetCatalogHashUrl, settings.Timeout, ReadHash, hash =>
        {
            var cached = LoadCachedCatalogNoValidation();
            // The kept copy is hashed anew at each call, so a damaged or outdated file fails the
            // comparison and is downloaded again. The comparison is exact, so the published digits
            // have to be lowercase.
            if (cached is not null && GetReadableSHA256OfBytes(cached) == hash && UTF8BytesToString(cached) is { } json)
                onSuccess(json);
            else
                Download(settings.AssetCatalogJsonUrl, settings.Timeout, bytes => VerifyAndKeep(bytes, hash), onSuccess, onError);
        }, onError);

    public static void DownloadBytes(string uri, Action<byte[]> onSuccess, Action<Exception> onError, TimeSpan? timeout = null)
    {
        try
        {
            // A malformed address throws here, before there is a request, and the catch below
            // hands it to onError. A failed request becomes an exception later, in ThrowIfFailed.
            new WebGet(new Uri(uri)) { Timeout = timeout, Headers = { ["X-Api-Version"] = $"{xApiVersion}" } }
                .Send(result => Callback.Report(() => result.ThrowIfFailed().Body, onSuccess, onError));
        }
        catch (Exception error)
        {
            onError(error);
        }
    }

    private static void Download(
        string uri, TimeSpan? timeout, Func<byte[], string> read, Action<string> onSuccess, Action<Exception> onError) =>
        DownloadBytes(uri, bytes => Callback.Report(() => read(bytes), onSuccess, onError), onError, timeout);

    /// <summary>
    /// Trim removes a line break after the digits, which would otherwise make the comparisons fail.
    /// </summary>
    private static string ReadHash(byte[] bytes) =>
        UTF8BytesToString(bytes)?.Trim() ?? throw new InvalidDataException("Catalog hash is invalid UTF8");

    private static string VerifyAndKeep(byte[] bytes, string hash)
    {
        // These two bytes open a gzip file. Without them the bytes are taken as unpacked JSON,
        // which is logged but still accepted if the hash matches.
        if (bytes is [0x1F, 0x8B, ..])
            bytes = Gunzip(bytes);
        else
            Log.Exception(new InvalidOperationException("Catalog file is assumed to be gzipped, but actually not"));

        // The hash covers the unpacked bytes. If a new catalogue is published between the two
        // downloads, the old hash meets the new file and the call fails here, with the kept copy
        // untouched.
        if (GetReadableSHA256OfBytes(bytes) != hash)
            throw new InvalidDataException("Hash mismatch");

        var json = UTF8BytesToString(bytes) ?? throw new InvalidDataException("Catalog json is invalid UTF8");
        // The bytes are stored unpacked and only after both checks, so GetCatalog can hash the
        // file as it is.
        SaveCachedCatalog(bytes);
        return json;
    }

    private static byte[] Gunzip(byte[] bytes)
    {
        using var gzip = new GZipStream(new MemoryStream(bytes), CompressionMode.Decompress);
        using var unpacked = new MemoryStream();
        var buffer = new byte[1 << 16];
        while (gzip.Read(buffer) is > 0 and var count)
        {
            if (unpacked.Length + count > LargestCatalog)
                throw new InvalidDataException($"The catalogue unpacks to more than {LargestCatalog} bytes.");

            unpacked.Write(buffer, 0, count);
        }

        return unpacked.ToArray();
    }

    private static byte[]? LoadCachedCatalogNoValidation()
    {
        try
        {
            // On a first run the missing file raises an IOException, and the null sends GetCatalog
            // to the download.
            return File.ReadAllBytes(KelvoCatalogCachePath);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    private static void SaveCachedCatalog(byte[] bytes)
    {
        try
        {
            SafeFile.Replace(KelvoCatalogCachePath, bytes);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // The copy only saves a download.
        }
    }

    /// <summary>
    /// GetString alone would replace invalid bytes with U+FFFD and raise no error, so validity is
    /// tested first.
    /// </summary>
    private static string? UTF8BytesToString(byte[] bytes) => Utf8.IsValid(bytes) ? Encoding.UTF8.GetString(bytes) : null;

    private static string GetReadableSHA256OfBytes(byte[] bytes) => Convert.ToHexStringLower(SHA256.HashData(bytes));
}
