using KelvoSDK.Extension.Upload;
using KelvoSDK.Networking;

namespace KelvoSDK;

/// <summary><see cref="HubApi"/> takes this for the form of <see cref="PostArtworkMediaParams"/>.</summary>
public sealed class PostArtworkMediaImagesParams(byte[]? file) : IHttpParam
{
    public byte[]? file = file;
    public List<string> character_model_ids = [];

    public WebForm GetParam() => new PostArtworkMediaParams(file, character_model_ids).GetParam();
}

/// <summary><see cref="HubApi"/> takes this for the form of <see cref="PostArtworkParams"/>.</summary>
public sealed class PostArtworksParams(string? caption, EnumAgeLimit? age_limit, List<string>? medium_ids) : IHttpParam
{
    public string? caption = caption;
    public string? capture_application_id;
    public string? contest_slug;
    public EnumAgeLimit? age_limit = age_limit;
    public List<string>? medium_ids = medium_ids;

    public WebForm GetParam() =>
        new PostArtworkParams(caption, capture_application_id, contest_slug, age_limit, medium_ids).GetParam();
}
