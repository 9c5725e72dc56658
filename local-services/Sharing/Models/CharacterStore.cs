/*
 * Reads characters from CharactersNow and writes changes to the Characters table. A read takes the
 * viewer into account in its SQL, so a character that is hidden from them looks the same as one
 * that does not exist. Update checks the owner, writes, then reads the row again for its caller.
 * Apply checks no owner and works on a connection that is already open, so that ModelStore can
 * change a character within the same write as its model.
 */
using System.Data;

namespace Kelvo.LocalServices;

/// <summary>What is to change in a character. What is null stays as it is.</summary>
public sealed record CharacterChange(string? Name = null, string? Description = null, IReadOnlyList<string>? Websites = null);

/// <summary>Keeps the characters. Whatever hands one out takes the viewer, and refuses what they may not see.</summary>
public sealed class CharacterStore
{
    private const int LongestAddress = 2000;

    private readonly Database database;

    internal CharacterStore(Database database) => this.database = database;

    public Character Get(string id, Account? viewer) => database.Find<Character>(
        "SELECT * FROM CharactersNow WHERE Id = @id AND (OwnerId = @viewerId OR PublishedAt IS NOT NULL)",
        new { id, viewerId = viewer?.Id }) ?? throw Refusal.NotFound("character");

    /// <summary>
    /// Get runs first, so somebody else's unpublished character is "not found", and only a
    /// published one is "forbidden".
    /// </summary>
    public Character GetOwn(string id, Account owner) => Get(id, owner) is var character && character.OwnerId == owner.Id
        ? character
        : throw Refusal.Forbidden("The character is somebody else's.");

    public Page<Character> OwnedBy(Account owner, PageRequest page) =>
        database.Page<Character>("SELECT * FROM CharactersNow WHERE OwnerId = @Id", new { owner.Id }, page);

    public Character Update(string id, Account owner, CharacterChange change)
    {
        GetOwn(id, owner);
        database.Write(connection => Apply(connection, id, change));
        return Get(id, owner);
    }

    internal static void Apply(IDbConnection connection, string id, CharacterChange change)
    {
        // A null list skips the check and leaves the column alone. Ten addresses pass, while
        // eleven, or one bad address among them, refuse the whole change before anything is
        // written.
        if (change.Websites is { } websites && (websites.Count > 10 || !websites.All(IsWebAddress)))
        {
            throw Refusal.Invalid(
                "websites[]", $"must be at most 10 http or https addresses of at most {LongestAddress} characters");
        }

        connection.Execute(
            """
            UPDATE Characters SET Name = coalesce(@name, Name), Description = coalesce(@description, Description),
                WebsitesJson = coalesce(@websites, WebsitesJson)
            WHERE Id = @id
            """,
            new
            {
                id,
                name = Fields.Name("name", change.Name),
                description = Fields.Text("description", change.Description),
                websites = Fields.Json(change.Websites),
            });
    }

    /// <summary>
    /// Length is tested before parsing. A relative address or an ftp one fails.
    /// </summary>
    private static bool IsWebAddress(string text) =>
        text.Length <= LongestAddress && Uri.TryCreate(text, UriKind.Absolute, out var uri) && uri.Scheme is "http" or "https";
}
