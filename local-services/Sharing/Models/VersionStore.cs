namespace Kelvo.LocalServices;

/// <summary>What the uploading program says about a file.</summary>
public sealed record VendorNotes
{
    public IReadOnlyDictionary<string, string> Terms { get; init; } = new Dictionary<string, string>();

    /// <summary>The <c>kelvo_hub_id</c> of each catalogue item that the model is made of.</summary>
    public IReadOnlyList<string> AttachedItems { get; init; } = [];

    public bool IsDownloadProtected { get; init; }

    public bool IsForbiddenToOthers { get; init; }
}

/// <summary>Keeps the models' files. It is for callers who have been handed the model, and asks no further.</summary>
public sealed class VersionStore
{
    public const int LargestFile = 128 << 20;

    private const int MostItems = 200;

    private readonly Database database;
    private readonly FileStore files;

    internal VersionStore(Database database, FileStore files)
    {
        this.database = database;
        this.files = files;
    }

    public ModelVersion? Find(string? id) =>
        id is null ? null : database.Find<ModelVersion>("SELECT * FROM Versions WHERE Id = @id", new { id });

    public string FileOf(string versionId) => files.PathOf("models", $"{versionId}.vrm");

    /// <summary>Checks the file and makes it the model's latest version, which takes the place of the one before.</summary>
    public void Add(Model model, IncomingFile file, VendorNotes notes)
    {
        var row = new
        {
            id = Database.NewId(),
            modelId = model.Id,
            size = file.Stream.Length,
            facts = Fields.Json(VrmInspector.Inspect(file)),
            terms = TermsOfUse.Pack(notes.Terms),
            items = Fields.Json(Fields.Ids("attached_items[]", notes.AttachedItems, MostItems)),
            notes.IsDownloadProtected,
            notes.IsForbiddenToOthers,
            database.Now,
        };
        try
        {
            file.KeepAs(FileOf(row.id));
            database.Execute(
                """
                INSERT INTO Versions
                VALUES (NULL, @id, @modelId, @size, @facts, @terms, @items, @IsDownloadProtected, @IsForbiddenToOthers, @Now)
                """,
                row);
        }
        catch
        {
            File.Delete(FileOf(row.id));
            throw;
        }

        RemoveEarlier(model.Id);
    }

    /// <summary>Deletes what is no model's latest version, unless somebody has a licence for it.</summary>
    /// <param name="modelId">Null for all models.</param>
    internal void RemoveEarlier(string? modelId = null) => database.Write(connection =>
    {
        LicenseStore.RemoveEnded(connection, database.Now);
        var earlier = connection.Query<string>(
            $"""
            SELECT Id FROM Versions AS Earlier
            WHERE {(modelId is null ? "TRUE" : "ModelId = @modelId")} AND Id NOT IN (SELECT VersionId FROM Licenses)
            AND Cursor < (SELECT max(Cursor) FROM Versions WHERE ModelId = Earlier.ModelId)
            """,
            new { modelId });
        foreach (var id in earlier.Where(TryDeleteFile))
            connection.Execute("DELETE FROM Versions WHERE Id = @id", new { id });
    });

    private bool TryDeleteFile(string id)
    {
        try
        {
            File.Delete(FileOf(id));
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Windows keeps a file that somebody is reading, and the next upload tries again.
            return false;
        }
    }
}
