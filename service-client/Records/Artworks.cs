namespace KelvoSDK;

/// <summary>An artwork is a post of one or more photos.</summary>
public sealed class Artwork
{
    public string? id;
    public int medium_count;
    public bool is_archived;
    public bool is_hearted;
    public string? created_at;
    public ArtworkMediumSimple? primary_medium;
    public User user;
    public AgeLimit age_limit;
}

/// <summary>This is an artwork with its caption and all its media.</summary>
public sealed class ArtworkDetail
{
    public Artwork? artwork;
    public string? caption;
    public List<ArtworkMedium>? media;
    public List<DescriptionFragment>? caption_fragments;
    public Contest? contest;
    public CaptureApplication? capture_application;
    public int view_count;
    public int heart_count;
}

/// <summary>A photo event goes through these states in order.</summary>
public enum EnumContestStatusType
{
    scheduled,
    open,
    selecting,
    closed,
}

/// <summary>A contest is a photo event that an artwork can be entered in.</summary>
public sealed class Contest
{
    public string? slug;
    public string? name;
    public string? start_at;
    public string? end_at;
    public EnumContestStatusType status;
    public ContestOgpImage? ogp_image;
}
