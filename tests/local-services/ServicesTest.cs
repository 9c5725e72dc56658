namespace Kelvo.LocalServices.Tests;

/// <summary>
/// Runs real services with a records folder and a clock of the test's own. An error of their own fails the test.
/// </summary>
public abstract class ServicesTest : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("kelvo-");
    private readonly System.Collections.Concurrent.ConcurrentQueue<Exception> errors = [];
    private ServiceHost? host;

    protected ServicesTest() =>
        Options = new ServiceOptions(Folder, RecordsFolder) { Clock = Clock, OnError = errors.Enqueue };

    protected string Folder => folder.FullName;

    protected string RecordsFolder => Path.Combine(Folder, "records");

    protected HandClock Clock { get; } = new();

    protected ServiceOptions Options { get; set; }

    protected ServiceHost Host => host ??= ServiceHost.Start(Options);

    protected Caller Nobody => new(Host.Address);

    public void Dispose()
    {
        Stop();
        folder.Delete(recursive: true);
        Assert.Empty(errors);
    }

    protected Caller SignIn(string name, Scopes scopes = Scopes.All) => new(Host.Address, Host.SignIn(name, scopes).AccessToken);

    /// <summary>The services start again when they are next used.</summary>
    protected void Stop()
    {
        host?.Dispose();
        host = null;
    }

    /// <summary>Does what the owner does on the model's edit page.</summary>
    protected void Publish(string modelId, string owner, bool isPublished = true, string avatarUse = "default") =>
        Host.Records.Models.Update(modelId, Host.Records.Accounts.Find(AccountName.IdOf(owner))!, new ModelChange
        {
            IsPublished = isPublished,
            Terms = new Dictionary<string, string> { [TermsOfUse.AvatarUse] = avatarUse, ["modification"] = "allow" },
        });

    protected string[] StoredFiles() => Directory.GetDirectories(RecordsFolder)
        .SelectMany(kind => Directory.GetFiles(kind, "*", SearchOption.AllDirectories)).ToArray();

    protected sealed class HandClock : TimeProvider
    {
        public DateTimeOffset Now { get; set; } = new(2026, 1, 1, 0, 0, 0, TimeSpan.Zero);

        public override DateTimeOffset GetUtcNow() => Now;
    }
}
