namespace Kelvo.LocalServices;

/// <summary>
/// The services' place in the data folder. One process at a time holds it, and tells the windows there where it listens.
/// </summary>
public sealed class StateFolder : IDisposable
{
    private readonly FileStream claim;
    private readonly string addressFile;

    private StateFolder(FileStream claim, string folder)
    {
        this.claim = claim;
        addressFile = Path.Combine(folder, "address");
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
        File.Move(addressFile + ".new", addressFile, overwrite: true);
    }

    public void Dispose()
    {
        File.Delete(addressFile);
        claim.Dispose();
    }
}
