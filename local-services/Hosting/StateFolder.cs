namespace Kelvo.LocalServices;

/// <summary>
/// The services' place in the data folder. One process at a time holds it, and tells the windows there where it listens.
/// </summary>
public sealed class StateFolder : IDisposable
{
    private readonly FileStream claim;
    private readonly string addressFile;
    private readonly string logFile;
    private readonly Lock logging = new();

    private StateFolder(FileStream claim, string folder)
    {
        this.claim = claim;
        addressFile = Path.Combine(folder, "address");
        logFile = Path.Combine(folder, "errors.log");
    }

    /// <summary>The port of services that died before they could withdraw their address, else 0.</summary>
    public int AbandonedPort =>
        File.Exists(addressFile) && Uri.TryCreate(File.ReadAllText(addressFile), UriKind.Absolute, out var last) && last.Port > 0
            ? last.Port
            : 0;

    /// <summary>Null while another process holds the folder.</summary>
    public static StateFolder? TryTake(string folder)
    {
        var lockFile = Path.Combine(Directory.CreateDirectory(folder).FullName, "lock");
        try
        {
            return new StateFolder(new FileStream(lockFile, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None), folder);
        }
        catch (IOException) when (File.Exists(lockFile))
        {
            return null;
        }
    }

    public void Announce(Uri address)
    {
        File.WriteAllText(addressFile + ".new", address.AbsoluteUri);

        // A window may be just reading the address of earlier services.
        FileMove.Replace(addressFile + ".new", addressFile, patience: TimeSpan.FromSeconds(1));
    }

    /// <summary>Keeps an error of the services' own in a file of bounded size, since nobody reads their output.</summary>
    public void Log(Exception error)
    {
        try
        {
            lock (logging)
            {
                if (new FileInfo(logFile) is { Exists: true, Length: > 1 << 20 })
                    File.Move(logFile, logFile + ".old", overwrite: true);

                File.AppendAllText(logFile, $"{DateTimeOffset.Now:O} {error}\n");
            }
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            // A full disk may be the very error that was to be logged.
        }
    }

    public void Dispose()
    {
        File.Delete(addressFile);
        claim.Dispose();
    }
}
