using Kelvo.Engine;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;

namespace KelvoCore.AssetStorage;

/// <summary>One load of an <see cref="AssetBundleDownloader"/>: from the cache file if that works, else by one download.</summary>
internal sealed class CachedLoad(Uri uri, string path, uint crc, int? timeoutMilliseconds, bool keepFile)
{
    private TimeSpan? Timeout =>
        timeoutMilliseconds is { } milliseconds ? TimeSpan.FromSeconds(Math.Max(1, MathF.Ceiling(milliseconds / 1000f))) : null;

    /// <summary>Neither throws nor answers within the call.</summary>
    public void Start(Action<AssetBundle> onSuccess, Action<Exception> onError)
    {
        if (!File.Exists(path))
        {
            DownloadAndLoad(onSuccess, onError);
            return;
        }

        LoadFromFile(onSuccess, error =>
        {
            Log.Information($"Failed to load from cache: {error.Message}, download and retry");
            DownloadAndLoad(onSuccess, onError);
        });
    }

    private void DownloadAndLoad(Action<AssetBundle> onSuccess, Action<Exception> onError)
    {
        DownloadToFile(() => LoadFromFile(Deliver, onError), onError);

        void Deliver(AssetBundle bundle)
        {
            if (!keepFile)
                Callback.Run(path, File.Delete);

            onSuccess(bundle);
        }
    }

    private void LoadFromFile(Action<AssetBundle> onSuccess, Action<Exception> onError) =>
        AssetBundle.LoadFromFileAsync(path, crc, bundle =>
        {
            if (bundle is not null)
            {
                onSuccess(bundle);
                return;
            }

            Callback.Run(path, File.Delete);
            onError(new InvalidDataException($"Failed to load AssetBundle: (path = {path}, crc = {crc})"));
        });

    private void DownloadToFile(Action onSuccess, Action<Exception> onError)
    {
        var folder = Path.GetDirectoryName(path)!;
        if (Directory.Exists(folder))
            Callback.Run(() => Directory.Delete(folder, recursive: true));

        // Only a complete download gets the name that counts as cached.
        var partial = $"{path}.{Environment.ProcessId}.part";
        try
        {
            Directory.CreateDirectory(folder);
            new WebGet(uri) { Timeout = Timeout }.SendToFile(partial, result =>
                Callback.Report(() => Keep(result, partial), _ => onSuccess(), onError));
        }
        catch (Exception error)
        {
            Log.Exception(error);
            MainThread.Post(() => onError(error));
        }
    }

    private string Keep(WebResult download, string partial)
    {
        download.ThrowIfFailed();
        File.Move(partial, path, overwrite: true);
        return path;
    }
}
