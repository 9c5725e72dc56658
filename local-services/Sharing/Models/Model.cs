namespace Kelvo.LocalServices.Rows;

/// <summary>One model of a character. It is its owner's alone until they publish it.</summary>
public sealed class Model : Listed
{
    public required string Id { get; init; }

    public required string OwnerId { get; init; }

    public required string CharacterId { get; init; }

    public required string Name { get; init; }

    public required string Description { get; init; }

    public string? PortraitId { get; init; }

    public string? FullBodyId { get; init; }

    /// <summary>"normal", "r15" or "r18".</summary>
    public required string AgeLimit { get; init; }

    /// <summary>The latest version; null until a file has been uploaded.</summary>
    public string? VersionId { get; init; }

    public required string TagsJson { private get; init; }

    public IReadOnlyList<string> Tags => Fields.Texts(TagsJson);

    public required string TermsInForceJson { private get; init; }

    /// <summary>All eight terms of use: the owner's, except where the uploading program has fixed one.</summary>
    public IReadOnlyDictionary<string, string> Terms => TermsOfUse.Complete(TermsInForceJson);

    /// <summary>Whether others may get a licence to use it in a program.</summary>
    public bool IsOpenToOthers { get; init; }

    /// <summary>Whether others may take its file from the site.</summary>
    public bool IsDownloadable { get; init; }

    public long CreatedAt { get; init; }

    public long? PublishedAt { get; init; }

    public long? PickedAt { get; init; }

    public long HeartCount { get; init; }

    public long DownloadCount { get; init; }

    public long UsageCount { get; init; }

    public long ViewCount { get; init; }
}
