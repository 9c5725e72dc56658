/*
 * Spoils the SQLite file of the local services and checks what they still serve, keep or refuse.
 * One test damages page after page and compares the rows before and after; the other two set
 * IsShared and expect an InvalidDataException instead of a mended or new database. MakeRecords
 * fills the tables through requests, while ReadRows opens the file itself, so MakeRecords ends
 * with Stop and each round stops again before it reads.
 */
using Dapper;
using Microsoft.Data.Sqlite;

namespace Kelvo.LocalServices.Tests;

public sealed class DamageTests : ServicesTest
{
    /// <summary>
    /// Also the limit below which a row counts as short. The file's length must be a multiple of
    /// it, or the last AsSpan throws.
    /// </summary>
    private const int PageSize = 4096;

    private string DatabaseFile => Path.Combine(RecordsFolder, "records.db");

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_damaged_page_takes_only_its_own_rows_and_no_page_of_the_site_with_it(bool isEmptied)
    {
        MakeRecords();
        var sound = File.ReadAllBytes(DatabaseFile);
        var rows = ReadRows();
        var lost = new List<string>();
        // The page is a byte offset (0, 4096, 8192), and each round starts from the sound bytes,
        // so one page is bad at a time.
        for (var page = 0; page < sound.Length; page += PageSize)
        {
            var damaged = sound.ToArray();
            // The offset seeds the noise, so a page that fails gets the same bytes in the next
            // run.
            if (isEmptied)
                damaged.AsSpan(page, PageSize).Clear();
            else
                new Random(page).NextBytes(damaged.AsSpan(page, PageSize));

            File.WriteAllBytes(DatabaseFile, damaged);
            var ada = SignIn("Ada");
            foreach (var address in new[] { "/", "/artworks", "/api/hearts", "/api/account/character_models" })
                Assert.True(ada.Get(address).Status == OK, $"Without the page at {page}, {address} fails.");

            Stop();
            var found = ReadRows();
            // Rows that this round's sign-in added don't count, and Except names a lost row once
            // even if it was there twice.
            var missing = rows.Except(found).ToList();

            // A page in which a long row goes on takes only the rest of its text.
            if (sound[page] == 0)
                Assert.Equal(12, found.Count(row => row.StartsWith("Versions") || row.Contains("#No")));

            // Who has lost their account signs in again.
            if (missing.Exists(row => row.StartsWith("Accounts")))
                missing.RemoveAll(row => row.StartsWith("Secrets"));

            // As a round adds a row at most once, a short row that is twice in this list was lost
            // with two different pages.
            lost.AddRange(missing);
            var kept = Assert.Single(Directory.GetFiles(RecordsFolder, "records.db.damaged-*"));
            Assert.Equal(damaged, File.ReadAllBytes(kept));
            // A copy left here would make two in the next round, and Assert.Single would fail.
            File.Delete(kept);
        }

        // A short row is on one page, so it can't be lost with another.
        Assert.Distinct(lost.Where(row => row.Length < PageSize));
    }

    [Fact]
    public void Shared_services_leave_a_damaged_database_as_it_is()
    {
        Options = Options with { IsShared = true };
        SignIn("Ada");
        Stop();
        var damaged = File.ReadAllBytes(DatabaseFile);
        // This is the second page; the first, with SQLite's file header, stays whole.
        damaged.AsSpan(PageSize, PageSize).Clear();
        File.WriteAllBytes(DatabaseFile, damaged);
        Assert.Throws<InvalidDataException>(Host.Records.Accounts.Names);
        Stop();
        Assert.Equal(damaged, File.ReadAllBytes(DatabaseFile));

        // On Windows nobody could put a copy in its place.
        if (OperatingSystem.IsLinux())
            Assert.DoesNotContain(Directory.GetFiles("/proc/self/fd"), open => new FileInfo(open).LinkTarget == DatabaseFile);
    }

    [Fact]
    public void Shared_services_free_no_name_when_their_records_are_gone_and_find_those_that_are_still_in_the_log()
    {
        Options = Options with { IsShared = true };
        SignIn("Ada").AddModel("Mio", Uploads.Vrm());
        string[] files = [DatabaseFile, $"{DatabaseFile}-wal"];
        // Copied before Stop, because SQLite removes the log when its last connection closes in
        // order. Together the copies are what a killed process leaves.
        Assert.All(files, file => File.Copy(file, $"{file}.killed"));
        Stop();

        File.Delete(DatabaseFile);
        Assert.Throws<InvalidDataException>(() => SignIn("Ada"));
        Stop();
        // An empty database beside a full log must be refused too, and the log must outlast the
        // attempt.
        File.WriteAllBytes(DatabaseFile, []);
        File.Copy($"{files[1]}.killed", files[1]);
        Assert.Throws<InvalidDataException>(() => SignIn("Ada"));
        Stop();
        Assert.True(File.Exists(files[1]));

        Assert.All(files, file => File.Move($"{file}.killed", file, overwrite: true));
        Assert.Equal(["Mio"], SignIn("Ada").Get("/api/account/characters").Each("name"));
    }

    private void MakeRecords()
    {
        // Enough sign-ins for a table that has a page above those with its rows.
        for (var i = 0; i < 20; i++)
            SignIn("Bob");

        var ada = SignIn("Ada");
        // Six rounds with two rows each make the 12 that the damage test counts. Only captions
        // hold "#No"; the models' names begin with "No. ".
        for (var i = 0; i < 6; i++)
        {
            // The first one's facts and caption go on in pages of their own.
            var fact = $"unlit\":{{\"x\":\"{new string('x', i == 0 ? 9000 : 0)}\"";
            // The inserted text ends without a comma, so the JSON stays valid only where the
            // template's object is empty.
            var model = ada.AddModel($"No. {i}", Uploads.Vrm(json: Uploads.VrmJson.Replace("unlit\":{", fact)));
            ada.Send("PUT", $"/api/character_models/{model}", Caller.Form(("portrait_image", Uploads.Png())));
            Publish(model, "Ada");
            SignIn("Bob").Post("/api/hearts", ("character_model_id", model));
            ada.License(model);
            var medium = ada.Post("/api/artwork_media/images", ("file", Uploads.Png()), ("character_model_ids[]", model)).Id;
            // The first caption has 5000 characters of three bytes in UTF-8, so its 15000 bytes
            // need several pages and its row is not a short one.
            ada.Post("/api/artworks", ("medium_ids[]", medium), ("caption", $"#No{i} {new string('長', i == 0 ? 5000 : 0)}"));
        }

        // A photo that was never posted.
        ada.Post("/api/artwork_media/images", ("file", Uploads.Png()));
        Stop();
    }

    private List<string> ReadRows()
    {
        // With pooling the file would stay open after Dispose, while the tests go on to overwrite
        // it. ToList runs the queries before the connection closes.
        using var database = new SqliteConnection($"Data Source={DatabaseFile};Pooling=False");
        return database.Query<string>(
            "SELECT name FROM sqlite_schema WHERE type = 'table' AND name NOT LIKE 'sqlite%'").AsList()
            .SelectMany(table => database.Query($"SELECT * FROM {table}").Select(row =>
                $"{table}: {string.Join(", ", ((IDictionary<string, object?>)row).Values)}"))
            .ToList();
    }
}
