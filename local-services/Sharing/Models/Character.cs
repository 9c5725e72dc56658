namespace Kelvo.LocalServices.Rows;

/// <summary>A character, which groups the models that show it. Others see it once one of them is published.</summary>
public sealed class Character : Listed
{
    public required string Id { get; init; }

    public required string OwnerId { get; init; }

    public required string Name { get; init; }

    public required string Description { get; init; }

    public required string WebsitesJson { private get; init; }

    public IReadOnlyList<string> Websites => Fields.Texts(WebsitesJson);

    public long CreatedAt { get; init; }

    public long? PublishedAt { get; init; }
}
