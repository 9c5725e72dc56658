using System.Data;

namespace Kelvo.LocalServices;

/// <summary>Grants download licences and decides who may use them.</summary>
public sealed class LicenseStore
{
    private const long Life = 24 * 60 * 60;

    private readonly Database database;
    private readonly ModelStore models;

    internal LicenseStore(Database database, ModelStore models)
    {
        this.database = database;
        this.models = models;
    }

    public License Grant(string modelId, Account holder, bool isMultiplay)
    {
        License? license = null;
        database.Write(connection =>
        {
            // Nobody else writes meanwhile, so no upload can remove the version before the licence holds it.
            var model = models.Get(modelId, holder);
            license = new License
            {
                Id = Database.NewId(),
                HolderId = holder.Id,
                ModelId = model.Id,
                VersionId = model.VersionId ?? throw Refusal.NotFound("model file"),
                IsMultiplay = isMultiplay,
                ExpiresAt = database.Now + Life,
            };
            if (!Allows(model, license))
                throw Refusal.Forbidden("The model's author does not allow this use.");

            RemoveEnded(connection, database.Now);
            connection.Execute(
                """
                INSERT INTO Licenses VALUES (@Id, @HolderId, @ModelId, @VersionId, @IsMultiplay, @ExpiresAt);
                UPDATE Models SET UsageCount = UsageCount + 1 WHERE Id = @ModelId
                """,
                license);
        });
        return license!;
    }

    /// <summary>A licence ends early when its model is withdrawn, or its terms no longer allow the use.</summary>
    public License Get(string id, Account? viewer) =>
        database.Find<License>(
            "SELECT * FROM Licenses WHERE Id = @id AND ExpiresAt > @Now AND (IsMultiplay OR HolderId = @viewerId)",
            new { id, database.Now, viewerId = viewer?.Id }) is { } license
        && models.Find(license.ModelId, license.HolderId) is { } model
        && Allows(model, license)
            ? license
            : throw Refusal.NotFound("licence");

    public void Revoke(string id, Account holder)
    {
        if (database.Execute("DELETE FROM Licenses WHERE Id = @id AND HolderId = @holder", new { id, holder = holder.Id }) == 0)
            throw Refusal.NotFound("licence");
    }

    /// <summary>Leaves them a day longer than they hold, since the clock may be wrong for a while.</summary>
    internal static void RemoveEnded(IDbConnection connection, long now) =>
        connection.Execute("DELETE FROM Licenses WHERE ExpiresAt <= @now - @Life", new { now, Life });

    private static bool Allows(Model model, License license) => model.OwnerId == license.HolderId
        || (model.IsOpenToOthers && (!license.IsMultiplay || model.Terms[TermsOfUse.AvatarUse] == TermsOfUse.Everyone));
}
