/*
 * Brings one bundle into memory, preferring the cache file at path. If that file is missing or
 * does not load, the folder is cleaned, the bundle is downloaded to a partial file and loaded from
 * there, and only then is the file moved to path or deleted. A download that fails, or does not
 * load, ends in onError without another try. CleanUp spares only partial files of other running
 * processes, so loads of one folder within this process must not overlap; AssetBundleDownloader
 * queues them.
 */
using System.Diagnostics;
using Kelvo.Engine;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;

namespace KelvoCore.AssetStorage;

/// <summary>
/// One load of an <see cref="AssetBundleDownloader"/>: from the cache file if that works, else by one download. Other windows
/// use the same folder at any moment, so a download stays in a file of this process until it has been loaded.
/// </summary>
internal sealed class CachedLoad(Uri uri, string path, uint crc, int? timeoutMilliseconds, bool keepFile)
{
    private const string PartialExtension = ".part";

    /// <summary>
    /// For process 42 and "a.bundle" this is "a.bundle.42.part", from which
    /// IsDownloadOfAnotherWindow reads the owner back.
    /// </summary>
    private readonly string partial = $"{path}.{Environment.ProcessId}{PartialExtension}";

    /// <summary>
    /// Rounded up to whole seconds and at least one: 1500 ms gives 2 s, 0 ms gives 1 s, and null
    /// sets no time-out.
    /// </summary>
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

        // LoadFromFile has deleted the unusable cache file by the time this error handler runs, so
        // the download starts without it.
        LoadFromFile(path, onSuccess, error =>
        {
            Log.Information($"Failed to load from cache: {error.Message}, download and retry");
            DownloadAndLoad(onSuccess, onError);
        });
    }

    private void DownloadAndLoad(Action<AssetBundle> onSuccess, Action<Exception> onError)
    {
        DownloadToFile(() => LoadFromFile(partial, Deliver, onError), onError);

        void Deliver(AssetBundle bundle)
        {
            // The bundle has loaded by now, which shows the file to be usable, so other processes
            // find only complete files at path.
            Callback.Run(keepFile ? () => File.Move(partial, path, overwrite: true) : () => File.Delete(partial));
            onSuccess(bundle);
        }
    }

    private void LoadFromFile(string file, Action<AssetBundle> onSuccess, Action<Exception> onError) =>
        AssetBundle.LoadFromFileAsync(file, crc, bundle =>
        {
            if (bundle is not null)
            {
                onSuccess(bundle);
                return;
            }

            // Deleted so that a later load does not meet the same unusable file. The message names
            // the cache path even when the partial file was the one that failed.
            Callback.Run(file, File.Delete);
            onError(new InvalidDataException($"Failed to load AssetBundle: (path = {path}, crc = {crc})"));
        });

    private void DownloadToFile(Action onSuccess, Action<Exception> onError)
    {
        try
        {
            Callback.Run(Directory.CreateDirectory(Path.GetDirectoryName(path)!), CleanUp);
            new WebGet(uri) { Timeout = Timeout, LargestBody = AssetBundle.LargestFile }
                .SendToFile(partial, result => Callback.Report(result.ThrowIfFailed, _ => onSuccess(), onError));
        }
        catch (Exception error)
        {
            Log.Exception(error);
            // Posted, because an error raised here would otherwise be answered within the call to
            // Start.
            MainThread.Post(() => onError(error));
        }
    }

    /// <summary>Removes older versions, and what failed downloads have left.</summary>
    private static void CleanUp(DirectoryInfo folder)
    {
        foreach (var inner in folder.GetDirectories())
            inner.Delete(recursive: true);

        foreach (var file in folder.GetFiles().Where(file => !IsDownloadOfAnotherWindow(file.Name)))
            file.Delete();
    }

    private static bool IsDownloadOfAnotherWindow(string fileName)
    {
        // "a.bundle.42.part" splits so that the last piece but one is "42"; the extension ensures
        // that there are two pieces. A partial file with this process's own id counts as a
        // leftover and may go.
        if (!fileName.EndsWith(PartialExtension, StringComparison.Ordinal)
            || !int.TryParse(fileName.Split('.')[^2], out var owner) || owner == Environment.ProcessId)
            return false;

        try
        {
            Process.GetProcessById(owner).Dispose();
            return true;
        }
        catch (ArgumentException)
        {
            // GetProcessById throws this when no process with the id is running, so the file was
            // left by one that has ended.
            return false;
        }
    }
}
