namespace Kelvo.LocalServices;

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

/// <summary>One picture of an artwork. It is uploaded first, and then taken into one artwork.</summary>
public sealed class Medium
{
    public required string Id { get; init; }

    public required string PictureId { get; init; }

    public required string ModelIdsJson { private get; init; }

    /// <summary>The models in the picture, as its owner named them: some may be private, or unknown.</summary>
    public IReadOnlyList<string> ModelIds => Fields.Texts(ModelIdsJson);
}

/// <summary>What an artwork is posted with.</summary>
public sealed record NewArtwork(
    IReadOnlyList<string> MediumIds, string? Caption = null, string? AgeLimit = null, string? ContestSlug = null,
    string? CaptureApplicationId = null);
