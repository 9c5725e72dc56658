namespace Kelvo.LocalServices.Rows;

/// <summary>A photo event, which takes entries from its start until its end.</summary>
public sealed class Contest : Listed
{
    public required string Slug { get; init; }

    public required string Name { get; init; }

    public long StartAt { get; init; }

    public long EndAt { get; init; }

    public string? PictureId { get; init; }
}
