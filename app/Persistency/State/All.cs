/*
 * Ties all accounts and the news record to one schema version and brings older states up to date.
 * A state that was read must pass Verify before Migrate, whose steps dereference the accounts and
 * their records. The GetReferenced methods gather the side files that the accounts still name, all
 * through Paths.
 */
using System.Text.Json.Serialization;
using static Kelvo.Persistency.State.Rule;

namespace Kelvo.Persistency.State;

/// <summary>The root of the state file. What a text leaves out is null until <see cref="Verify"/> has refused it.</summary>
public sealed class All
{
    /// <summary>
    /// Create stamps new states with it, Verify refuses anything higher, and Migrate ends on it.
    /// Raising it calls for a matching step in Migrate.
    /// </summary>
    private const uint LatestSchemaVersion = 4;

    private All()
    {
    }

    [JsonInclude, JsonPropertyName("_schemaVersion")]
    public uint SchemaVersion { get; private set; }

    [JsonInclude, JsonPropertyName("_accounts")]
    public Account[] Accounts { get; private set; } = null!;

    [JsonInclude, JsonPropertyName("_announcement")]
    public Announcement Announcement { get; private set; } = null!;

    public static All CreateNew() => Create([], new Announcement([]));

    public static All Create(IEnumerable<Account> accounts, Announcement announcement) =>
        new() { SchemaVersion = LatestSchemaVersion, Accounts = [.. accounts], Announcement = announcement };

    /// <summary>
    /// Compares ids exactly, including case, and returns the first match, or null if there is none.
    /// </summary>
    public Account? FindAccount(string userId) => Array.Find(Accounts, account => account.User.ID == userId);

    /// <exception cref="InvalidDataException">A record breaks one of its rules.</exception>
    public void Verify()
    {
        // A text without a version leaves 0 here and is refused.
        Require(SchemaVersion >= 1, "SchemaVersion is less than 1");
        Require(SchemaVersion <= LatestSchemaVersion, "SchemaVersion is greater than the known latest one");
        Require(Accounts is not null, "The state has no list of accounts.");
        Array.ForEach(Accounts, account => account.Verify());
        Require(Announcement is not null, "The state has no record of the news.");
        Announcement.Verify();
    }

    /// <summary>Brings a verified state up to the latest version.</summary>
    public void Migrate()
    {
        // The steps build on each other, from oldest to newest: version 1 runs all three, version
        // 2 skips the news, version 3 renews only the worlds, and version 4 changes nothing.
        if (SchemaVersion <= 1)
            Announcement = new Announcement([]);

        if (SchemaVersion <= 2)
            Array.ForEach(Accounts, account => account.UpdateSchemaToVersion3());

        if (SchemaVersion <= 3)
            Array.ForEach(Accounts, account => account.UpdateSchemaToVersion4());

        SchemaVersion = LatestSchemaVersion;
    }

    public HashSet<string> GetReferencedUserIconRelativePaths() => Paths(account => [account.User.IconRelativePath]);

    public HashSet<string> GetReferencedKelvoFileRelativePaths() =>
        Paths(account => account.AllModels.Select(model => model.KelvoFileRelativePath));

    public HashSet<string> GetReferencedThumbnailRelativePaths() => Paths(account =>
    [
        .. account.AllModels.Select(model => model.ThumbnailRelativePath),
        .. account.AllModels.Select(model => model.KelvoHubPortraitThumbnailRelativePath),
        .. account.AllModels.Select(model => model.KelvoHubFullbodyThumbnailRelativePath),
        .. account.Characters.Select(character => character.ThumbnailRelativePath),
    ]);

    /// <summary>
    /// Drops null and empty paths, such as the icon path "" of a new user, and lists a path that
    /// several records share once.
    /// </summary>
    private HashSet<string> Paths(Func<Account, IEnumerable<string?>> pathsOf) =>
        [.. Accounts.SelectMany(pathsOf).OfType<string>().Where(path => path != "")];
}
