namespace Kelvo.LocalServices;

/// <summary>Keeps who has hearted which model. Giving or taking back a heart twice is the same as once.</summary>
public sealed class HeartStore
{
    private readonly Database database;

    internal HeartStore(Database database) => this.database = database;

    public bool Has(Account? account, Model model) => account is not null && database.Find<bool>(
        "SELECT 1 FROM Hearts WHERE AccountId = @Id AND ModelId = @modelId", new { account.Id, modelId = model.Id });

    /// <summary>The latest heart first. A model that has been withdrawn is left out while it is.</summary>
    /// <param name="terms">Only models that have all these terms of use.</param>
    public Page<Model> Of(Account account, PageRequest page, IReadOnlyDictionary<string, string>? terms = null) =>
        // The heart's cursor comes first and so keeps the name; the model's own is renamed by SQLite.
        database.Page<Model>(
            $"""
            SELECT Hearts.Cursor, ModelsNow.* FROM Hearts JOIN ModelsNow ON ModelsNow.Id = ModelId
            WHERE AccountId = @viewerId AND {ModelStore.Visible} AND {ModelStore.HasTerms}
            """,
            new { viewerId = account.Id, terms = terms is null ? "{}" : TermsOfUse.Pack(terms) }, page);

    public void Add(Account account, Model model) => database.Execute(
        "INSERT OR IGNORE INTO Hearts (AccountId, ModelId) VALUES (@Id, @modelId)", new { account.Id, modelId = model.Id });

    internal void AddForEverybody(Model model) => database.Execute(
        "INSERT OR IGNORE INTO Hearts (AccountId, ModelId) SELECT Id, @Id FROM Accounts WHERE Id <> @OwnerId",
        new { model.Id, model.OwnerId });

    public void Remove(Account account, string modelId) =>
        database.Execute("DELETE FROM Hearts WHERE AccountId = @Id AND ModelId = @modelId", new { account.Id, modelId });
}
