namespace Kelvo.LocalServices.Rows;

/// <summary>A posted photo, which everybody may see.</summary>
public sealed class Artwork : Listed
{
    public required string Id { get; init; }

    public required string OwnerId { get; init; }

    public required string Caption { get; init; }

    /// <summary>"normal", "r15" or "r18".</summary>
    public required string AgeLimit { get; init; }

    public string? ContestSlug { get; init; }

    public string? CaptureApplicationId { get; init; }

    public long ViewCount { get; init; }

    public long CreatedAt { get; init; }
}
