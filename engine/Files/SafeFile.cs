namespace Kelvo.Engine.Files;

/// <summary>Replaces files so that a failure or a crash leaves the old content or the new, never a part.</summary>
public static class SafeFile
{
    public static void Replace(string path, byte[] bytes) => Replace(path, stream => stream.Write(bytes));

    /// <summary>Writes beside the file, flushes to the disk and renames. Missing folders are made.</summary>
    public static void Replace(string path, Action<Stream> write) => Replace(path, write, isSecret: false);

    /// <summary>Only its owner can read the file. On Windows the folder's rights hold, which see to that in a profile.</summary>
    public static void ReplaceSecret(string path, byte[] bytes) => Replace(path, stream => stream.Write(bytes), isSecret: true);

    private static void Replace(string path, Action<Stream> write, bool isSecret)
    {
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (isSecret && !OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;

        var folder = Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!).FullName;
        var beside = Path.Combine(folder, $".{Guid.NewGuid():N}.tmp");
        try
        {
            using (var stream = new FileStream(beside, options))
            {
                write(stream);
                stream.Flush(flushToDisk: true);
            }

            File.Move(beside, path, overwrite: true);
        }
        catch
        {
            Callback.Run(beside, File.Delete);
            throw;
        }
    }
}
