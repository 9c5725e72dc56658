/*
 * Keeps tag names for completion while typing. Other stores pass their open connection to the
 * static Add, so that tags are entered within their own write.
 */
using System.Data;

namespace Kelvo.LocalServices;

/// <summary>Keeps the tags that come with the services, and those of published models and posted photos.</summary>
public sealed class TagStore
{
    private readonly Database database;

    internal TagStore(Database database) => this.database = database;

    /// <summary>
    /// Comparing with substr keeps % and _ in the prefix ordinary, unlike LIKE. An empty prefix
    /// matches every tag.
    /// </summary>
    public Page<Tag> BeginningWith(string prefix, PageRequest page) => database.Page<Tag>(
        "SELECT * FROM Tags WHERE substr(Name, 1, length(@prefix)) = @prefix COLLATE NOCASE", new { prefix }, page);

    public bool Has(string name) => database.Find<bool>("SELECT 1 FROM Tags WHERE Name = @name", new { name });

    public void Add(params IEnumerable<string> names) => database.Write(connection => Add(connection, names));

    /// <summary>
    /// A name that is already there is skipped without an error.
    /// </summary>
    internal static void Add(IDbConnection connection, IEnumerable<string> names) =>
        connection.Execute("INSERT OR IGNORE INTO Tags (Name) VALUES (@name)", names.Select(name => new { name }));
}
