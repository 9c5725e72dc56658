namespace Kelvo.LocalServices;

/// <summary>
/// The uploaded files, beside the database. A file is whole and on the disk before it gets its name, and has its name before a
/// record speaks of it.
/// </summary>
public sealed class FileStore
{
    private readonly string folder;
    private readonly string incoming;

    internal FileStore(string folder)
    {
        this.folder = folder;
        incoming = Directory.CreateDirectory(Path.Combine(folder, "incoming")).FullName;
        foreach (var path in Directory.GetFiles(incoming))
            DeleteIfAbandoned(path);
    }

    /// <param name="field">What an error calls the file.</param>
    public IncomingFile Begin(string field) => new(Path.Combine(incoming, Database.NewId()), field);

    /// <summary>Takes a file that does not come from a form.</summary>
    public IncomingFile Receive(string field, Stream content)
    {
        var file = Begin(field);
        try
        {
            content.CopyTo(file.Stream);
            return file;
        }
        catch
        {
            file.Dispose();
            throw;
        }
    }

    /// <param name="name">Made from ids of our own, never from a request.</param>
    internal string PathOf(string kind, string name) => Path.Combine(folder, kind, name);

    private static void DeleteIfAbandoned(string path)
    {
        try
        {
            new FileStream(path, FileMode.Open, FileAccess.Write, FileShare.None, 0, FileOptions.DeleteOnClose).Dispose();
        }
        catch (IOException)
        {
            // The services of another build are still receiving it.
        }
    }
}
