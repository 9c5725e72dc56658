namespace Kelvo.LocalServices;

/// <summary>A file that has arrived, or is arriving, and is deleted on disposal unless it was kept.</summary>
public sealed class IncomingFile : IDisposable
{
    private readonly string path;

    internal IncomingFile(string path, string field)
    {
        this.path = path;
        Field = field;
        Stream = new FileStream(path, FileMode.CreateNew, FileAccess.ReadWrite, FileShare.Read | FileShare.Delete, bufferSize: 0);
    }

    internal string Field { get; }

    internal FileStream Stream { get; }

    public void Dispose()
    {
        Stream.Dispose();
        File.Delete(path);
    }

    internal void KeepAs(string destination)
    {
        Stream.Flush(flushToDisk: true);
        Directory.CreateDirectory(Path.GetDirectoryName(destination)!);
        File.Move(path, destination, overwrite: true);
        Stream.Dispose();
    }
}
