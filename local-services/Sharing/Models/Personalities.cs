namespace Kelvo.LocalServices;

/// <summary>
/// Gives a model the personality by which programs choose its movements. Nobody is asked for one: it follows from the base
/// model that the items of an upload were made for.
/// </summary>
internal sealed class Personalities(string contentFolder)
{
    private static readonly PersonalityReply Standard = new("standard", "スタンダード", "Standard");
    private static readonly PersonalityReply Energetic = new("energetic", "元気", "Energetic");

    private List<ProductCatalog.Item> Items => field ??= ProductCatalog.Read(contentFolder) ?? [];

    private HashSet<string> MaleItems => field ??= [.. ItemsOf("M00").Select(item => item.HubId)];

    public PersonalityReply Of(ModelVersion? version) =>
        version is not null && version.AttachedItems.Any(id => MaleItems.Contains(id)) ? Energetic : Standard;

    /// <summary>The skin that every model of a base wears, which is enough to tell the base.</summary>
    public string[] SkinOf(string? modelType) =>
        [.. ItemsOf(modelType).Where(item => item.ItemId.Contains("/Skin/")).Select(item => item.HubId)];

    private IEnumerable<ProductCatalog.Item> ItemsOf(string? modelType) =>
        Items.Where(item => item.ItemId.Contains($"/{modelType}/"));
}
