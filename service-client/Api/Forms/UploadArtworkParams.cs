using KelvoSDK.Networking;

namespace KelvoSDK.Extension.Upload;

/// <summary>Holds a photo, and the models that appear in it.</summary>
public struct PostArtworkMediaParams(byte[]? file, List<string>? character_model_ids) : IHttpParam
{
    public byte[]? file = file;
    public List<string>? character_model_ids = character_model_ids;

    public readonly WebForm GetParam() =>
        new WebForm().AddFile("file", file).AddEach("character_model_ids[]", character_model_ids);
}

/// <summary>Describes a post of media that have been uploaded. What is null is not sent.</summary>
public struct PostArtworkParams(
    string? caption, string? capture_application_id, string? contest_slug, EnumAgeLimit? age_limit, List<string>? medium_ids)
    : IHttpParam
{
    public string? caption = caption;
    public string? capture_application_id = capture_application_id;
    public string? contest_slug = contest_slug;
    public EnumAgeLimit? age_limit = age_limit;
    public List<string>? medium_ids = medium_ids;

    public readonly WebForm GetParam() => new WebForm()
        .Add("caption", caption)
        .Add("capture_application_id", capture_application_id)
        .Add("contest_slug", contest_slug)
        .Add("age_limit", age_limit?.ToString())
        .AddEach("medium_ids[]", medium_ids);
}
