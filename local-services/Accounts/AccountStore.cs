using System.Security.Cryptography;
using Microsoft.AspNetCore.Identity;
using Microsoft.Data.Sqlite;

namespace Kelvo.LocalServices;

/// <summary>Keeps the accounts, and for shared services the hashes of their passwords.</summary>
public sealed class AccountStore
{
    private static readonly PasswordHasher<string> Hasher = new();

    private readonly Database database;
    private readonly Bilingual policy;

    internal AccountStore(Database database, Bilingual policy)
    {
        this.database = database;
        this.policy = policy;
    }

    private string PolicyHash => field ??= SecretStore.Hash(policy.English + policy.Japanese);

    public Account? Find(string id) => database.Find<Account>("SELECT * FROM Accounts WHERE Id = @id", new { id });

    public Account? FindByMakerId(string id) => database.Find<Account>("SELECT * FROM Accounts WHERE MakerId = @id", new { id });

    /// <summary>The names that have signed in, the latest first. Those that were forgotten since are left out.</summary>
    public IReadOnlyList<string> Names() => database.List<string>(
        "SELECT Name FROM Accounts WHERE SignedInAt > 0 AND Name <> '' ORDER BY SignedInAt DESC, rowid DESC");

    /// <summary>Lists the account's name no more until it signs in again. It keeps all that it has here.</summary>
    public void Forget(string id) => database.Execute("UPDATE Accounts SET SignedInAt = 0 WHERE Id = @id", new { id });

    /// <summary>Signs in by name alone, and makes the account if it is new.</summary>
    public Account Enter(string name)
    {
        TryAdd(name, passwordHash: null);
        return SignedIn(name);
    }

    /// <summary>Null when the name is taken.</summary>
    public Account? Register(string name, string password) =>
        TryAdd(name, Hasher.HashPassword(name, password)) ? SignedIn(name) : null;

    /// <summary>Null when there is no such account, or the password is not its own.</summary>
    public Account? Verify(string name, string password) =>
        database.Find<string>("SELECT PasswordHash FROM Accounts WHERE Id = @id", new { id = AccountName.IdOf(name) }) is { } hash
        && Hasher.VerifyHashedPassword(name, hash, password) != PasswordVerificationResult.Failed
            ? SignedIn(name)
            : null;

    public bool HasAcceptedPolicy(Account account) => account.AcceptedPolicy == PolicyHash;

    public Account AcceptPolicy(Account account) => database.Find<Account>(
        "UPDATE Accounts SET AcceptedPolicy = @PolicyHash WHERE Id = @Id RETURNING *", new { account.Id, PolicyHash })!;

    internal static void AddOfficial(SqliteConnection connection) => connection.Execute(
        "INSERT INTO Accounts VALUES (@OfficialId, @Official, @makerId, NULL, '', 0)",
        new { AccountName.OfficialId, AccountName.Official, makerId = NewMakerId() });

    private static string NewMakerId() => "1" + RandomNumberGenerator.GetString("0123456789", 14);

    /// <summary>Gives the account its name back if that was lost with a damaged database.</summary>
    private Account SignedIn(string name) => database.Find<Account>(
        "UPDATE Accounts SET SignedInAt = @Now, Name = coalesce(nullif(Name, ''), @name) WHERE Id = @id RETURNING *",
        new { id = AccountName.IdOf(name), name = name.Trim(), database.Now })!;

    /// <summary>
    /// A new account has accepted the policy, which the window has just shown. It has the official models hearted, so that its
    /// model picker is not empty.
    /// </summary>
    private bool TryAdd(string name, string? passwordHash)
    {
        if (AccountName.FaultOf(name) is { } fault)
            throw Refusal.Invalid("name", $"cannot be an account's name: {fault}");

        var id = AccountName.IdOf(name);
        return database.Execute(
            """
            INSERT INTO Accounts VALUES (@id, @name, @makerId, @passwordHash, @PolicyHash, 0) ON CONFLICT (Id) DO NOTHING;
            INSERT INTO Hearts (AccountId, ModelId)
            SELECT @id, Id FROM Models WHERE changes() = 1 AND OwnerId = @OfficialId AND PublishedAt IS NOT NULL ORDER BY Cursor
            """,
            new { id, name = name.Trim(), makerId = NewMakerId(), passwordHash, PolicyHash, AccountName.OfficialId }) > 0;
    }
}
