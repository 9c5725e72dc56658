using System.Runtime.InteropServices;

namespace Kelvo.Engine.Drawing.Software;

/// <summary>
/// Tunes glibc's heap for a software rasteriser, which takes and frees megabytes in every frame. Left alone, glibc hands them
/// back to the system each time, and the next frame pays for them with thousands of page faults.
/// </summary>
internal static unsafe class NativeHeap
{
    private const int Megabyte = 1 << 20;
    private const int TrimThreshold = -1;
    private const int TopPad = -2;
    private const int MmapThreshold = -3;

    /// <summary>Does nothing with any other C library.</summary>
    public static void KeepFreedMemory()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad("libc.so.6", out var library)
            || !NativeLibrary.TryGetExport(library, "mallopt", out var address))
            return;

        var mallopt = (delegate* unmanaged<int, int, int>)address;
        mallopt(TrimThreshold, 256 * Megabyte);
        mallopt(MmapThreshold, 32 * Megabyte);
        mallopt(TopPad, 16 * Megabyte);
    }
}
