using System.Runtime.InteropServices;
using Kelvo.Engine.Hosting;
using Microsoft.Win32.SafeHandles;

namespace Kelvo.Engine.Files;

/// <summary>Replaces files so that a failure or a crash leaves the old content or the new, never a part.</summary>
public static partial class SafeFile
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(1);
    private static readonly TimeSpan PatienceOfFrame = TimeSpan.FromMilliseconds(50);

    public static void Replace(string path, byte[] bytes) => Replace(path, stream => stream.Write(bytes));

    /// <summary>Writes beside the file, flushes to the disk and renames. Missing folders are made.</summary>
    public static void Replace(string path, Action<Stream> write) => Replace(path, write, isSecret: false);

    /// <summary>Only its owner can read the file. On Windows the folder's rights hold, which see to that in a profile.</summary>
    public static void ReplaceSecret(string path, byte[] bytes) => Replace(path, stream => stream.Write(bytes), isSecret: true);

    /// <summary>Renames a file or a folder, never over another.</summary>
    public static void Move(string from, string to) => FileMove.Retry(() => Directory.Move(from, to), to, Patience);

    /// <summary>
    /// Makes the folder's new names outlast a power cut, where the system offers that; flushing a file does not see to its name.
    /// </summary>
    public static void FlushFolder(string folder)
    {
        if (OperatingSystem.IsWindows() || Open(folder, flags: 0) is not (>= 0 and var descriptor))
            return;

        using var handle = new SafeFileHandle(descriptor, ownsHandle: true);
        Callback.Run(handle, RandomAccess.FlushToDisk);
    }

    // The runtime refuses to open a folder.
    [LibraryImport("libc", EntryPoint = "open", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int Open(string path, int flags);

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

            // A frame that comes late costs less than a lost login.
            FileMove.Replace(beside, path, MainThread.IsCurrent && !isSecret ? PatienceOfFrame : Patience);
        }
        catch
        {
            Callback.Run(beside, File.Delete);
            throw;
        }
    }
}
