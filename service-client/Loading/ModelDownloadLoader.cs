using System.IO.Compression;
using Kelvo.Engine;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace KelvoSDK;

/// <summary>Fetches the file of a licence, with a login or without.</summary>
public delegate void ModelDownload(
    string? licenseId, int timeout, Action<byte[]>? onSuccess, Action<float>? onProgress, Action<ApiErrorFormat>? onError);

/// <summary>Downloads a model and imports it. Only a file that could be imported goes into the cache.</summary>
public sealed class ModelDownloadLoader(DownloadLicense license, IModelSavable cache, ModelDownload download, int timeout)
    : ModelLoaderBase
{
    public override void Load() => Callback.Report(
        () => download(license.id, timeout, Import, OnProgress, error => Fail(new Exception($"{error.code}: {error.message}"))),
        () => { },
        Fail);

    private static byte[] Inflate(byte[] body)
    {
        if (body is not [0x1F, 0x8B, _, ..])
            return body;

        // A few kilobytes of gzip can hold gigabytes, so it is measured before any memory is given to it.
        var chunk = new byte[1 << 16];
        var length = 0;
        using var trial = new GZipStream(new MemoryStream(body), CompressionMode.Decompress);
        while (trial.Read(chunk) is > 0 and var count)
        {
            length += count;
            if (length > LargestModel)
                throw new InvalidDataException($"The model unpacks to more than {LargestModel} bytes.");
        }

        var bytes = new byte[length];
        using var gzip = new GZipStream(new MemoryStream(body), CompressionMode.Decompress);
        gzip.ReadExactly(bytes);
        return bytes;
    }

    private void Import(byte[] body) =>
        Background.Run(() => Inflate(body), bytes => LoadVRMFromBinary(bytes, root => SaveAndDeliver(bytes, root), Fail), Fail);

    /// <summary>A full disk is logged, and costs only the next download.</summary>
    private void SaveAndDeliver(byte[] bytes, SceneObject root) => Background.Run(() =>
    {
        Callback.Run(() => cache.Save(license, bytes));
        return root;
    }, Deliver, Fail);
}
