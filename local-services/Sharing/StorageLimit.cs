/*
 * Refuses new bytes that would take an account over its limit, counting the sizes of its model
 * versions from the database and the lengths of its pictures from the picture store. Check stores
 * nothing itself, so a caller has to run it before it saves an upload.
 */
namespace Kelvo.LocalServices;

/// <summary>Keeps one account from filling the disk of shared services.</summary>
/// <param name="megabytes">Null for no limit.</param>
internal sealed class StorageLimit(Database database, PictureStore pictures, int? megabytes)
{
    public void Check(Account account, long newBytes)
    {
        if (megabytes is not { } limit)
            return;

        // The sum over no rows is null in SQL, so coalesce makes it 0 for an account without
        // versions.
        var models = database.Find<long>(
            "SELECT coalesce(sum(Size), 0) FROM Versions JOIN Models ON Models.Id = ModelId WHERE OwnerId = @Id",
            new { account.Id });
        // UNION drops duplicates, so a picture used in several places counts once. OfType then
        // drops the null of a missing picture.
        var images = database.List<string?>(
            """
            SELECT PortraitId FROM Models WHERE OwnerId = @Id UNION SELECT FullBodyId FROM Models WHERE OwnerId = @Id
            UNION SELECT PictureId FROM Media WHERE OwnerId = @Id
            """,
            new { account.Id });
        // The cast comes before the shift, since 4096 MB is 4,294,967,296 bytes and overflows an
        // int. Reaching the limit exactly is allowed.
        if (models + images.OfType<string>().Sum(pictures.LengthOf) + newBytes > (long)limit << 20)
            throw Refusal.AccountFull($"An account can store {limit} MB. Delete some models or photos on the site first.");
    }
}
