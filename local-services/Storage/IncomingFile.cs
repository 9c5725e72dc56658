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

    /// <summary>Returns once the file and its name have reached the disk.</summary>
    internal void KeepAs(string destination)
    {
        Stream.Flush(flushToDisk: true);
        var folder = Directory.CreateDirectory(Path.GetDirectoryName(destination)!).FullName;
        FileMove.Replace(path, destination, patience: TimeSpan.FromSeconds(1));
        Stream.Dispose();

        // The folder may be new too, and so may the one that it is in.
        var records = Path.GetFullPath("../..", path);
        for (; folder.Length >= records.Length; folder = Path.GetDirectoryName(folder)!)
            FolderNames.Flush(folder);
    }
}
