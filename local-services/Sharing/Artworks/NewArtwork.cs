namespace Kelvo.LocalServices;

/// <summary>What an artwork is posted with.</summary>
public sealed record NewArtwork(
    IReadOnlyList<string> MediumIds, string? Caption = null, string? AgeLimit = null, string? ContestSlug = null,
    string? CaptureApplicationId = null);
