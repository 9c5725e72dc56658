/*
 * Stores photo events and works out from the clock whether one takes entries. ArtworkStore.Add
 * relies on Find and StatusOf to refuse a contest that is not open.
 */
namespace Kelvo.LocalServices;

/// <summary>Keeps the photo events.</summary>
public sealed class ContestStore
{
    /// <summary>
    /// Also sent to the client as the status, so changing it changes the API.
    /// </summary>
    internal const string Open = "open";

    private readonly Database database;
    private readonly PictureStore pictures;

    internal ContestStore(Database database, PictureStore pictures)
    {
        this.database = database;
        this.pictures = pictures;
    }

    public Contest? Find(string? slug) =>
        slug is null ? null : database.Find<Contest>("SELECT * FROM Contests WHERE Slug = @slug", new { slug });

    public Page<Contest> All(PageRequest page) => database.Page<Contest>("SELECT * FROM Contests", null, page);

    /// <summary>"scheduled", "open" or "closed".</summary>
    public string StatusOf(Contest contest)
    {
        // The start belongs to the contest and the end does not: from 100 to 200 it is open at 100
        // and 199, and closed at 200.
        if (database.Now < contest.StartAt)
            return "scheduled";

        return database.Now < contest.EndAt ? Open : "closed";
    }

    /// <summary>
    /// Times are kept in whole seconds, as StatusOf compares them.
    /// </summary>
    public void Add(string slug, string name, DateTimeOffset start, DateTimeOffset end, IncomingFile? picture = null) =>
        pictures.AddWith([picture], (connection, pictureIds) => connection.Execute(
            "INSERT INTO Contests VALUES (NULL, @slug, @name, @start, @end, @pictureId)",
            new { slug, name, start = start.ToUnixTimeSeconds(), end = end.ToUnixTimeSeconds(), pictureId = pictureIds[0] }));
}
