using System.Runtime.InteropServices;
using Microsoft.Win32.SafeHandles;

namespace Kelvo.LocalServices;

/// <summary>Makes the names in a folder outlast a power cut. Flushing a file does not see to its name.</summary>
internal static partial class FolderNames
{
    public static void Flush(string folder)
    {
        if (OperatingSystem.IsWindows() || Open(folder, flags: 0) is not (>= 0 and var descriptor))
            return;

        using var handle = new SafeFileHandle(descriptor, ownsHandle: true);
        RandomAccess.FlushToDisk(handle);
    }

    // The runtime refuses to open a folder.
    [LibraryImport("libc", EntryPoint = "open", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int Open(string path, int flags);
}
