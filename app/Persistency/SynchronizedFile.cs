namespace Kelvo.Util;

/// <summary>Writes a new file through to the storage device. A file of that name must not exist.</summary>
public static class SynchronizedFile
{
    public static void WriteAllBytes(string path, byte[] bytes)
    {
        using var stream = new FileStream(path, FileMode.CreateNew, FileAccess.Write, FileShare.Read, bufferSize: 0);
        stream.Write(bytes);
        stream.Flush(flushToDisk: true);
    }
}
