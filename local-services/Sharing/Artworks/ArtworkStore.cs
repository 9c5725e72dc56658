/*
 * Keeps artworks and their media as rows, and the image data in the picture store. AddMedium
 * stores a picture that belongs to no artwork yet, and Add later claims up to ten of them by
 * setting their ArtworkId and Position. What is not claimed within a day falls to RemoveAbandoned,
 * which AddMedium runs for the same owner. Rows are deleted before their pictures, so that a
 * failure in between leaves no row pointing to a missing picture.
 */
namespace Kelvo.LocalServices;

/// <summary>Keeps the posted photos.</summary>
public sealed class ArtworkStore
{
    private const int MostMedia = 10;
    private const int MostModels = 100;
    private const int LongestCaption = 20_000;

    private readonly Database database;
    private readonly PictureStore pictures;
    private readonly ContestStore contests;

    internal ArtworkStore(Database database, PictureStore pictures, ContestStore contests)
    {
        this.database = database;
        this.pictures = pictures;
        this.contests = contests;
    }

    public Artwork Get(string id) =>
        database.Find<Artwork>("SELECT * FROM Artworks WHERE Id = @id", new { id }) ?? throw Refusal.NotFound("artwork");

    public Page<Artwork> OwnedBy(Account owner, PageRequest page) =>
        database.Page<Artwork>("SELECT * FROM Artworks WHERE OwnerId = @Id", new { owner.Id }, page);

    public Page<Artwork> All(PageRequest page) => database.Page<Artwork>("SELECT * FROM Artworks", null, page);

    /// <summary>Never empty.</summary>
    public IReadOnlyList<Medium> MediaOf(Artwork artwork) =>
        database.List<Medium>("SELECT * FROM Media WHERE ArtworkId = @Id ORDER BY Position", new { artwork.Id });

    public Medium AddMedium(Account owner, IncomingFile picture, IReadOnlyList<string> modelIds)
    {
        // Done before the picture is stored, so a refused list leaves nothing behind.
        // Medium.ModelIds reads the JSON back.
        var models = Fields.Json(Fields.Ids("character_model_ids[]", modelIds, MostModels));
        RemoveAbandoned(owner);
        var id = Database.NewId();
        // One picture goes in, so its id is at place 0. ArtworkId is not among the columns and
        // stays NULL, which marks the medium as free to be claimed.
        pictures.AddWith([picture], (connection, pictureIds) => connection.Execute(
            "INSERT INTO Media (Id, OwnerId, PictureId, ModelIdsJson) VALUES (@id, @ownerId, @pictureId, @models)",
            new { id, ownerId = owner.Id, pictureId = pictureIds[0], models }));
        return database.Find<Medium>("SELECT * FROM Media WHERE Id = @id", new { id })!;
    }

    /// <summary>Deletes the pictures that have been in no artwork for a day, as after a posting that failed.</summary>
    /// <param name="owner">Null for everybody's.</param>
    internal void RemoveAbandoned(Account? owner = null)
    {
        // With a null owner the condition compares OwnerId with itself and so takes in everybody's
        // rows.
        var media = database.List<Medium>(
            "SELECT * FROM Media WHERE ArtworkId IS NULL AND OwnerId = coalesce(@ownerId, OwnerId)", new { ownerId = owner?.Id });
        // The age is that of the picture, in seconds: when the clock stands at 200000, those from
        // before 113600 go.
        foreach (var medium in media.Where(medium => pictures.TimeOf(medium.PictureId) < database.Now - (24 * 60 * 60)))
        {
            // The condition on ArtworkId is tested again because Add may have claimed the medium
            // since the list was read. Then no row is deleted and the picture must stay.
            if (database.Execute("DELETE FROM Media WHERE Id = @Id AND ArtworkId IS NULL", new { medium.Id }) > 0)
                pictures.Delete(medium.PictureId);
        }
    }

    public Artwork Add(Account owner, NewArtwork artwork)
    {
        // The lower bound is what lets MediaOf promise at least one medium.
        if (artwork.MediumIds.Count is 0 or > MostMedia)
            throw Refusal.Invalid("medium_ids[]", $"must name 1 to {MostMedia} media");

        // No slug means no contest and passes. One that is given must exist and be open at this
        // moment.
        if (artwork.ContestSlug is { } slug
            && (contests.Find(slug) is not { } contest || contests.StatusOf(contest) != ContestStore.Open))
            throw Refusal.Invalid("contest_slug", "names no contest that is open");

        // The member names here are the parameter names in the SQL below, so renaming one breaks
        // the statement that uses it.
        var row = new
        {
            id = Database.NewId(),
            ownerId = owner.Id,
            caption = Fields.Text("caption", artwork.Caption, LongestCaption) ?? "",
            ageLimit = Fields.AgeLimit(artwork.AgeLimit) ?? "normal",
            artwork.ContestSlug,
            application = Fields.Name("capture_application_id", artwork.CaptureApplicationId),
            database.Now,
        };
        database.Write(connection =>
        {
            // Without a list of columns, the values must stand in the table's own order.
            connection.Execute(
                "INSERT INTO Artworks VALUES (NULL, @id, @ownerId, @caption, @ageLimit, @ContestSlug, @application, 0, @Now)",
                row);
            // Runs once for each id, with its place in the list as the position from 0, and adds
            // up the rows changed.
            var taken = connection.Execute(
                """
                UPDATE Media SET ArtworkId = @id, Position = @position
                WHERE Id = @medium AND OwnerId = @ownerId AND ArtworkId IS NULL
                """,
                artwork.MediumIds.Select((medium, position) => new { row.id, row.ownerId, medium, position }));
            // A foreign, unknown or already used medium changes no row. Neither does an id given
            // twice: of three ids with one repeated, only two rows change, and the posting is
            // refused.
            if (taken != artwork.MediumIds.Count)
                throw Refusal.Invalid("medium_ids[]", "must name media of your own that are in no artwork yet");

            // Uses the connection of this write, so the tags are entered together with the
            // artwork.
            TagStore.Add(connection, Fragments.TagsIn(row.caption));
        });
        return Get(row.id);
    }

    /// <summary>Deletes an artwork with its pictures.</summary>
    public void Delete(string id, Account owner)
    {
        var artwork = Get(id);
        // Get has already refused an unknown id, so this concerns only artworks that exist.
        if (artwork.OwnerId != owner.Id)
            throw Refusal.Forbidden("The artwork is somebody else's.");

        // Must be read before the rows are deleted, since only they tell which pictures to remove.
        var media = MediaOf(artwork);
        database.Execute("DELETE FROM Media WHERE ArtworkId = @Id; DELETE FROM Artworks WHERE Id = @Id", artwork);
        foreach (var medium in media)
            pictures.Delete(medium.PictureId);
    }

    /// <summary>
    /// The database does the adding, so two views at once both count. The object passed in keeps
    /// its old number.
    /// </summary>
    public void CountView(Artwork artwork) =>
        database.Execute("UPDATE Artworks SET ViewCount = ViewCount + 1 WHERE Id = @Id", new { artwork.Id });
}
