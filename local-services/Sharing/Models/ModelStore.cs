/*
 * Reads models from ModelsNow and writes them to Models, together with their characters, tags and
 * pictures. Add and Update both go through PictureStore.AddWith, which hands their callback a
 * connection and the new picture ids, and both leave the columns to Apply. Checks of ownership are
 * repeated inside a write where the row may have changed since the first look. Files and pictures
 * that are no longer needed go only after the rows have stopped naming them. Both writers end by
 * reading the model again, so the caller sees what was stored.
 */
using System.Data;

namespace Kelvo.LocalServices;

/// <summary>Keeps the models. Whatever hands one out takes the viewer, and leaves out what they may not see.</summary>
public sealed class ModelStore
{
    internal const string Visible = "(OwnerId = @viewerId OR PublishedAt IS NOT NULL)";

    /// <summary>Holds for a model whose terms include all those in the JSON object @terms.</summary>
    internal const string HasTerms = "json_patch(TermsInForceJson, @terms) = TermsInForceJson";

    private readonly Database database;
    private readonly PictureStore pictures;
    private readonly VersionStore versions;

    internal ModelStore(Database database, PictureStore pictures, VersionStore versions)
    {
        this.database = database;
        this.pictures = pictures;
        this.versions = versions;
    }

    public Model? Find(string id, Account? viewer) => Find(id, viewer?.Id);

    /// <summary>Keeps the order of the ids.</summary>
    public IEnumerable<Model> Find(IEnumerable<string> ids, Account? viewer) =>
        ids.Distinct().Select(id => Find(id, viewer)).OfType<Model>();

    public Model Get(string id, Account? viewer) => Find(id, viewer) ?? throw Refusal.NotFound("model");

    /// <summary>
    /// A hidden model is "not found" already in Get; "forbidden" is left for somebody else's
    /// published one.
    /// </summary>
    public Model GetOwn(string id, Account owner) => Get(id, owner) is var model && model.OwnerId == owner.Id
        ? model
        : throw Refusal.Forbidden("The model is somebody else's.");

    public Page<Model> OwnedBy(string ownerId, Account? viewer, PageRequest page) =>
        Page($"OwnerId = @ownerId AND {Visible}", new { ownerId, viewerId = viewer?.Id }, page);

    public Page<Model> Of(Character character, Account? viewer, PageRequest page) =>
        Page($"CharacterId = @Id AND {Visible}", new { character.Id, viewerId = viewer?.Id }, page);

    /// <param name="terms">Only models that have all these terms of use.</param>
    /// <param name="tag">Only models that have this tag.</param>
    /// <param name="onlyOpen">Only models that others may use in a program.</param>
    public Page<Model> Published(
        PageRequest page, IReadOnlyDictionary<string, string>? terms = null, string? tag = null, bool onlyOpen = false) => Page(
        $"""
        PublishedAt IS NOT NULL AND {HasTerms} AND (IsOpenToOthers OR NOT @onlyOpen)
        AND (@tag IS NULL OR EXISTS (SELECT 1 FROM json_each(TagsJson) WHERE value = @tag COLLATE NOCASE))
        """,
        new { terms = terms is null ? "{}" : TermsOfUse.Pack(terms), tag, onlyOpen }, page);

    public Page<Model> StaffPicks(PageRequest page) => Page("PickedAt IS NOT NULL AND PublishedAt IS NOT NULL", null, page);

    /// <summary>Makes a model, which gets its character's name unless it has one.</summary>
    /// <param name="character">Null for a new one, which <paramref name="change"/> must name.</param>
    public Model Add(Account owner, Character? character, ModelChange change)
    {
        // The caller may hold a character that they can merely see, so its owner is compared here.
        if (character is not null && character.OwnerId != owner.Id)
            throw Refusal.Forbidden("The character is somebody else's.");

        // Both ids are made beforehand, so that the model's row can name a character inserted just
        // before it. An existing character's name wins over the one in the change; only a new
        // character needs the latter. For a character "Aoi", the model starts as "Aoi", and Apply
        // replaces that if change.Name is set.
        var row = new
        {
            id = Database.NewId(),
            ownerId = owner.Id,
            characterId = character?.Id ?? Database.NewId(),
            name = character?.Name ?? change.Character.Name ?? throw Refusal.Invalid("character_name", "is missing"),
            now = database.Now,
        };
        // The order of the pictures matters: Apply takes the first id as the portrait and the
        // second as the full body.
        pictures.AddWith([change.Portrait, change.FullBody], (connection, pictureIds) =>
        {
            if (character is null)
            {
                connection.Execute(
                    "INSERT INTO Characters (Id, OwnerId, Name, CreatedAt) VALUES (@characterId, @ownerId, @name, @now)", row);
            }

            connection.Execute(
                """
                INSERT INTO Models (Id, OwnerId, CharacterId, Name, CreatedAt)
                VALUES (@id, @ownerId, @characterId, @name, @now)
                """,
                row);
            // The rows must exist by now, as Apply only updates. It also applies change.Character
            // to a character that was there before.
            Apply(connection, row.id, row.characterId, change, pictureIds);
        });
        return Get(row.id, owner);
    }

    public Model Update(string id, Account owner, ModelChange change)
    {
        // This refuses strangers before any picture is handed over; the value is replaced inside
        // the write.
        var before = GetOwn(id, owner);
        pictures.AddWith(
            [change.Portrait, change.FullBody],
            (connection, pictureIds) =>
            {
                // Nobody else writes meanwhile, so of two changes at once the second replaces the pictures of the first.
                before = GetOwn(id, owner);
                Apply(connection, id, before.CharacterId, change, pictureIds);
            });

        // Only a picture that the change supplies makes the old one superfluous. With a new
        // portrait and no new full body, just the old portrait's id is listed, and nothing at all
        // if there was none.
        string?[] replaced =
            [change.Portrait is null ? null : before.PortraitId, change.FullBody is null ? null : before.FullBodyId];
        foreach (var picture in replaced.OfType<string>())
            pictures.Delete(picture);

        return Get(id, owner);
    }

    /// <summary>Deletes a model with all its files, and its character too if that has no other.</summary>
    public void Delete(string id, Account owner)
    {
        // The first look refuses early, and the second, inside the write, supplies the picture ids
        // to delete.
        var model = GetOwn(id, owner);
        List<string> files = [];
        database.Write(connection =>
        {
            // Its pictures may just have been replaced.
            model = GetOwn(id, owner);
            connection.Execute("DELETE FROM Licenses WHERE ModelId = @Id; DELETE FROM Hearts WHERE ModelId = @Id", model);
            // RETURNING gives the ids of the deleted versions, which are needed to find their
            // files once the rows are gone.
            files = connection.Query<string>("DELETE FROM Versions WHERE ModelId = @Id RETURNING Id", model).AsList();
            // The model goes first, so that the subquery sees only the character's other models.
            // If one is left, the character stays.
            connection.Execute(
                """
                DELETE FROM Models WHERE Id = @Id;
                DELETE FROM Characters WHERE Id = @CharacterId AND Id NOT IN (SELECT CharacterId FROM Models)
                """,
                model);
        });
        // Files cannot be brought back, so they are deleted only after the write has succeeded.
        files.ForEach(version => File.Delete(versions.FileOf(version)));
        foreach (var picture in new[] { model.PortraitId, model.FullBodyId }.OfType<string>())
            pictures.Delete(picture);
    }

    /// <summary>
    /// A second pick keeps the time of the first.
    /// </summary>
    public void Pick(Model model) =>
        database.Execute("UPDATE Models SET PickedAt = coalesce(PickedAt, @Now) WHERE Id = @Id", new { model.Id, database.Now });

    /// <summary>
    /// Adding within SQL keeps simultaneous views from overwriting each other's count.
    /// </summary>
    public void CountView(Model model) =>
        database.Execute("UPDATE Models SET ViewCount = ViewCount + 1 WHERE Id = @Id", new { model.Id });

    public void CountDownload(Model model) =>
        database.Execute("UPDATE Models SET DownloadCount = DownloadCount + 1 WHERE Id = @Id", new { model.Id });

    internal Model? Find(string id, string? viewerId) =>
        database.Find<Model>($"SELECT * FROM ModelsNow WHERE Id = @id AND {Visible}", new { id, viewerId });

    /// <summary>
    /// The condition becomes part of the SQL text, so it must be built from fixed text, with values
    /// passed as parameters.
    /// </summary>
    private Page<Model> Page(string condition, object? values, PageRequest page) =>
        database.Page<Model>($"SELECT * FROM ModelsNow WHERE {condition}", values, page);

    /// <summary>
    /// Runs inside the caller's write and expects ownership to be settled. IsPublished true keeps
    /// an earlier PublishedAt or sets it to now, false clears it, and null leaves it. The tags are
    /// inserted after the update because that statement reads the new TagsJson and PublishedAt.
    /// </summary>
    private void Apply(IDbConnection connection, string id, string characterId, ModelChange change, string?[] pictureIds)
    {
        // Tags are counted before duplicates are removed, so 21 equal tags are refused, although
        // they would be stored as one.
        if (change.Tags is { } tags && (tags.Count > 20 || tags.Any(tag => tag.Length > 50 || string.IsNullOrWhiteSpace(tag))))
            throw Refusal.Invalid("tags[]", "must be at most 20 texts of 1 to 50 characters");

        CharacterStore.Apply(connection, characterId, change.Character);

        // Tags are offered to everybody, so those of a model count only once it is published.
        connection.Execute(
            """
            UPDATE Models SET Name = coalesce(@name, Name), Description = coalesce(@description, Description),
                PortraitId = coalesce(@portraitId, PortraitId), FullBodyId = coalesce(@fullBodyId, FullBodyId),
                AgeLimit = coalesce(@ageLimit, AgeLimit), TagsJson = coalesce(@tags, TagsJson),
                TermsJson = coalesce(@terms, TermsJson),
                PublishedAt = CASE @IsPublished WHEN 1 THEN coalesce(PublishedAt, @Now) WHEN 0 THEN NULL ELSE PublishedAt END
            WHERE Id = @id;
            INSERT OR IGNORE INTO Tags (Name)
            SELECT value FROM Models, json_each(TagsJson) WHERE Models.Id = @id AND PublishedAt IS NOT NULL
            """,
            new
            {
                id,
                name = Fields.Name("name", change.Name),
                description = Fields.Text("description", change.Description),
                portraitId = pictureIds[0],
                fullBodyId = pictureIds[1],
                ageLimit = Fields.AgeLimit(change.AgeLimit),
                tags = Fields.Json(change.Tags?.Distinct()),
                terms = change.Terms is null ? null : TermsOfUse.Pack(change.Terms),
                change.IsPublished,
                database.Now,
            });
    }
}
