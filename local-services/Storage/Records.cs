/*
 * Builds the stores over one folder and hands them out as properties. The folder comes first, then
 * the key, the database and the file store in it, then the stores that work through these. Making
 * the Database does not open records.db; its first use does.
 */
namespace Kelvo.LocalServices;

/// <summary>Everything that the services keep, in one folder that only its owner can enter.</summary>
public sealed class Records : IDisposable
{
    /// <summary>
    /// Set only when the options name no folder; Dispose deletes this one and leaves a named folder
    /// alone.
    /// </summary>
    private readonly DirectoryInfo? temporary;

    internal Records(ServiceOptions options)
    {
        temporary = options.RecordsFolder is null ? Directory.CreateTempSubdirectory("kelvo-records-") : null;
        var folder = temporary?.FullName ?? Directory.CreateDirectory(options.RecordsFolder!).FullName;
        // Runs before the key and the records are written, and at each start, so an existing
        // folder is narrowed too. Windows does not support the call.
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);

        HeavyWork = new HeavyWork(options.IsShared);
        Key = ServiceKey.ReadOrMake(Path.Combine(folder, "key"));
        Database = new Database(Path.Combine(folder, "records.db"), options);
        Files = new FileStore(folder);
        Secrets = new SecretStore(Database);
        Accounts = new AccountStore(Database, options.PrivacyPolicy);
        // From here on order matters: a store passed to another must be assigned above it, or null
        // would be passed.
        Pictures = new PictureStore(Database, Files, HeavyWork);
        Characters = new CharacterStore(Database);
        Versions = new VersionStore(Database, Files);
        Models = new ModelStore(Database, Pictures, Versions);
        Hearts = new HeartStore(Database);
        Licenses = new LicenseStore(Database, Models);
        Tags = new TagStore(Database);
        Contests = new ContestStore(Database, Pictures);
        Artworks = new ArtworkStore(Database, Pictures, Contests);
        // Private services pass null instead of a number of megabytes.
        StorageLimit = new StorageLimit(Database, Pictures, options.IsShared ? options.AccountMegabytes : null);
        Personalities = new Personalities(options.ContentFolder);
    }

    public FileStore Files { get; }

    public AccountStore Accounts { get; }

    public PictureStore Pictures { get; }

    public CharacterStore Characters { get; }

    public ModelStore Models { get; }

    public VersionStore Versions { get; }

    public HeartStore Hearts { get; }

    public LicenseStore Licenses { get; }

    public TagStore Tags { get; }

    public ContestStore Contests { get; }

    public ArtworkStore Artworks { get; }

    internal Personalities Personalities { get; }

    internal ServiceKey Key { get; }

    internal Database Database { get; }

    internal SecretStore Secrets { get; }

    internal StorageLimit StorageLimit { get; }

    internal HeavyWork HeavyWork { get; }

    public void Dispose()
    {
        // Pooled connections keep records.db open, and Windows would refuse to delete the folder
        // around it.
        Database.Dispose();
        if (Directory.Exists(temporary?.FullName))
            temporary.Delete(recursive: true);
    }
}
