using Kelvo.Engine.Files;
using Kelvo.Util;

namespace Kelvo.Persistency;

/// <summary>Every change that the store makes to its files, so that a test can let each of them fail.</summary>
internal class Disk
{
    /// <param name="flush">Whether the bytes must have reached the device when this returns.</param>
    public virtual void Write(string path, byte[] bytes, bool flush)
    {
        MakeFolderFor(path);
        if (flush)
            SynchronizedFile.WriteAllBytes(path, bytes);
        else
            File.WriteAllBytes(path, bytes);
    }

    /// <summary>Renames a file or a folder, never over another. The new name reaches the device before what follows.</summary>
    public virtual void Move(string from, string to)
    {
        MakeFolderFor(to);
        SafeFile.Move(from, to);
        SafeFile.FlushFolder(Path.GetDirectoryName(to)!);
    }

    public virtual void Delete(string path) => File.Delete(path);

    private static void MakeFolderFor(string path) => Directory.CreateDirectory(Path.GetDirectoryName(path)!);
}
