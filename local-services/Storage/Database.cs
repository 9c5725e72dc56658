using System.Security.Cryptography;
using Microsoft.Data.Sqlite;

namespace Kelvo.LocalServices;

/// <summary>
/// The SQLite file with all records, opened on first use. A write has reached the disk when it returns. Several processes may
/// share the file, as the services of two builds with one data folder do.
/// </summary>
internal sealed class Database(string path, ServiceOptions options) : IDisposable
{
    private const long Version = 1;
    private const int Corrupt = 11;
    private const int NotADatabase = 26;

    private readonly string connectionString = new System.Data.Common.DbConnectionStringBuilder
    {
        ["Data Source"] = path,
        ["Foreign Keys"] = true,
    }.ConnectionString;

    private readonly Lock preparing = new();
    private volatile bool isPrepared;

    public long Now => options.Clock.GetUtcNow().ToUnixTimeSeconds();

    /// <summary>Makes an id that nobody can guess.</summary>
    public static string NewId() => RandomNumberGenerator.GetHexString(32, lowercase: true);

    /// <summary>What is wrong with a file; null when it is sound, also if it is new.</summary>
    public static string? FaultIn(SqliteConnection connection)
    {
        try
        {
            if (connection.ExecuteScalar<string>("PRAGMA integrity_check(1)") is var result and not "ok")
                return result?.Split('\n')[^1];

            return connection.ExecuteScalar<long>("PRAGMA user_version") == Version
                ? connection.ExecuteScalar<string>(ReadScript("BrokenTexts"))
                : null;
        }
        catch (SqliteException error) when (error.SqliteErrorCode is Corrupt or NotADatabase)
        {
            return error.Message;
        }
    }

    public static void AddSchema(SqliteConnection connection)
    {
        connection.Execute(ReadScript("Schema"));
        AccountStore.AddOfficial(connection);
    }

    public static string ReadScript(string name)
    {
        using var script = new StreamReader(typeof(Database).Assembly.GetManifestResourceStream($"{name}.sql")!);
        return script.ReadToEnd();
    }

    public SqliteConnection Open()
    {
        if (!isPrepared)
            PrepareOnce();

        return Connect();
    }

    public T? Find<T>(string sql, object? values = null)
    {
        using var connection = Open();
        return connection.QuerySingleOrDefault<T>(sql, values);
    }

    public List<T> List<T>(string sql, object? values = null)
    {
        using var connection = Open();
        return connection.Query<T>(sql, values).AsList();
    }

    /// <summary>Reads one page of a query whose rows have a cursor, the newest first.</summary>
    public Page<T> Page<T>(string sql, object? values, PageRequest page) where T : Listed
    {
        var all = new DynamicParameters(values);
        all.Add("before", page.Before);
        all.Add("limit", page.Count + 1);
        var rows = List<T>($"SELECT * FROM ({sql}) WHERE Cursor < @before ORDER BY Cursor DESC LIMIT @limit", all);
        return rows.Count > page.Count ? new(rows[..page.Count], rows[page.Count - 1].Cursor) : new(rows, null);
    }

    /// <summary>Runs the statements as one transaction, and gives the number of rows that they changed.</summary>
    public int Execute(string sql, object? values = null)
    {
        var changed = 0;
        Write(connection => changed = connection.Execute(sql, values));
        return changed;
    }

    /// <summary>Makes all of the changes, or none if <paramref name="change"/> throws.</summary>
    public void Write(Action<SqliteConnection> change)
    {
        using var connection = Open();
        using var transaction = connection.BeginTransaction();
        change(connection);
        transaction.Commit();
    }

    public void Dispose() => ClosePool();

    private SqliteConnection Connect()
    {
        var connection = new SqliteConnection(connectionString);
        connection.Open();
        return connection;
    }

    private void ClosePool()
    {
        using var connection = new SqliteConnection(connectionString);
        SqliteConnection.ClearPool(connection);
    }

    private void PrepareOnce()
    {
        lock (preparing)
        {
            if (isPrepared)
                return;

            Check();
            Prepare();
            isPrepared = true;
        }
    }

    /// <summary>
    /// Only private services mend a damaged database, or go on without a lost one. In shared ones the names of lost accounts
    /// would be free for whoever comes first.
    /// </summary>
    private void Check()
    {
        // SQLite would delete the log beside a file without a byte, though it may be all that is left. Beside any other file, the
        // log may still hold every table.
        var isEmpty = new FileInfo(path) is not { Exists: true, Length: > 0 };
        string? fault = null;
        if (!isEmpty)
        {
            using var connection = Connect();
            fault = FaultIn(connection);
            isEmpty = fault is null && connection.ExecuteScalar<long>("PRAGMA user_version") == 0;
        }

        if (isEmpty && options.IsShared && HasModels())
        {
            throw new InvalidDataException(
                $"The records in {path} are gone, but the models beside them are not. Nothing was changed. Put a copy of their "
                + "folder in its place. To start afresh, with every name free for whoever comes first, move the folder away.");
        }

        if (fault is null)
            return;

        if (options.IsShared)
        {
            throw new InvalidDataException(
                $"The records in {path} are damaged ({fault}), and were left as they are. Restore their folder from a copy.");
        }

        ClosePool();
        try
        {
            DatabaseRepair.Run(path);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or SqliteException)
        {
            // What is still sound serves until the next start.
            options.OnError(error);
        }
    }

    private bool HasModels() =>
        new DirectoryInfo(Path.Combine(Path.GetDirectoryName(path)!, "models")) is { Exists: true } models
        && models.EnumerateFiles().Any();

    private void Prepare()
    {
        using var connection = Connect();
        connection.Execute("PRAGMA journal_mode = WAL");
        using var transaction = connection.BeginTransaction();
        var version = connection.ExecuteScalar<long>("PRAGMA user_version");
        if (version > Version)
            throw new InvalidOperationException($"The records in {path} were written by a newer version of Kelvo.");

        if (version == 0)
            AddSchema(connection);

        connection.Execute(ReadScript("Additions"));
        transaction.Commit();
    }
}
