namespace Kelvo.LocalServices.Rows;

/// <summary>
/// Leave to download one version of a model, for a time. It is its holder's alone, unless it is for multiplay: then it serves
/// whoever has been told its id.
/// </summary>
public sealed class License
{
    public required string Id { get; init; }

    public required string HolderId { get; init; }

    public required string ModelId { get; init; }

    public required string VersionId { get; init; }

    public bool IsMultiplay { get; init; }

    public long ExpiresAt { get; init; }
}
