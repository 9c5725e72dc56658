using System.Diagnostics;
using Microsoft.Data.Sqlite;
using SkiaSharp;
using SQLitePCL;

namespace Kelvo.LocalServices;

/// <summary>
/// Replaces a damaged database by one with all of its rows that can still be read, and keeps the damaged file beside it.
/// </summary>
internal static class DatabaseRepair
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(3);

    /// <summary>
    /// The file stays in its place and changes in one transaction under SQLite's own lock, which every build respects: another
    /// process may be waiting to open it, and would go on with a file that was moved away.
    /// </summary>
    /// <exception cref="IOException">Another process has the file open.</exception>
    public static void Run(string path)
    {
        // Closed last, since closing any handle on the file gives up the process's locks on it.
        using var damaged = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
        using var file = OpenAlone(path);
        if (file is null)
            return;

        // What a process that was killed has left in the log beside the file belongs into it.
        raw.sqlite3_wal_checkpoint_v2(file.Handle, "main", raw.SQLITE_CHECKPOINT_TRUNCATE, out _, out _);
        var copy = $"{path}.damaged-{DateTime.UtcNow:yyyyMMdd-HHmmss-fff}";
        try
        {
            using (var kept = new FileStream(copy, FileMode.CreateNew))
            {
                damaged.CopyTo(kept);
                kept.Flush(flushToDisk: true);
            }

            using var successor = MakeSuccessor(File.ReadAllBytes(copy), Path.GetDirectoryName(path)!);
            Treat(file, asEmpty: true);
            successor.BackupDatabase(file);
        }
        catch
        {
            // The file is as it was, and every start would leave another copy.
            File.Delete(copy);
            throw;
        }

        // An exclusive connection leaves its emptied journal behind, and this makes SQLite delete it.
        Treat(file, asEmpty: false);
        raw.sqlite3_exec(
            file.Handle, "PRAGMA locking_mode = NORMAL; PRAGMA journal_mode = PERSIST; PRAGMA journal_mode = DELETE");
    }

    private static SqliteConnection MakeSuccessor(byte[] damaged, string folder)
    {
        var successor = new SqliteConnection("Data Source=:memory:;Foreign Keys=False");
        successor.Open();
        using var transaction = successor.BeginTransaction();
        Database.AddSchema(successor);
        new DamagedDatabase(damaged).CopyTo(successor);
        RestorePictures(successor, Path.Combine(folder, "pictures"));
        successor.Execute(Database.ReadScript("StandIns"));
        transaction.Commit();
        return successor;
    }

    /// <summary>Null when another process has mended the file meanwhile.</summary>
    private static SqliteConnection? OpenAlone(string path)
    {
        for (var waited = Stopwatch.StartNew(); waited.Elapsed < Patience; Thread.Sleep(Random.Shared.Next(10, 50)))
        {
            // Each attempt has a connection of its own, or two that wait for each other would both keep their shared lock.
            var file = Open(path);
            Treat(file, asEmpty: true);
            var result = raw.sqlite3_exec(file.Handle, "PRAGMA locking_mode = EXCLUSIVE; BEGIN EXCLUSIVE; ROLLBACK");
            Treat(file, asEmpty: false);
            if (result == raw.SQLITE_OK && Database.FaultIn(file) is not null)
                return file;

            file.Dispose();
            using var shared = Open(path);
            if (Database.FaultIn(shared) is null)
                return null;
        }

        throw new IOException($"{path} is damaged, and cannot be mended while another process has it open.");
    }

    private static SqliteConnection Open(string path)
    {
        var connection = new SqliteConnection(
            new SqliteConnectionStringBuilder { DataSource = path, Pooling = false, ForeignKeys = false }.ConnectionString);
        connection.Open();
        return connection;
    }

    /// <summary>Lets SQLite take a file whose beginning it cannot read for an empty one.</summary>
    private static void Treat(SqliteConnection file, bool asEmpty) =>
        raw.sqlite3_db_config(file.Handle, raw.SQLITE_DBCONFIG_RESET_DATABASE, asEmpty ? 1 : 0, out _);

    /// <summary>All that the record of a picture says is in its file.</summary>
    private static void RestorePictures(SqliteConnection successor, string folder)
    {
        var lost = successor.Query<string>(
            """
            SELECT PortraitId FROM Models UNION SELECT FullBodyId FROM Models
            UNION SELECT PictureId FROM Media UNION SELECT PictureId FROM Contests EXCEPT SELECT Id FROM Pictures
            """);
        foreach (var id in lost.OfType<string>())
        {
            using var codec = SKCodec.Create(Path.Combine(folder, id, PictureSize.Original));
            if (codec is not null)
                successor.Execute(PictureStore.Insertion, PictureStore.Describe(id, codec));
        }
    }
}
