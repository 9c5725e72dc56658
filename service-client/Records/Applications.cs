namespace KelvoSDK;

/// <summary>This is the application that took a photo.</summary>
public sealed class CaptureApplication
{
    public string? id;
    public string? name;
    public string? web_site;
    public OauthApplication? application;
}

/// <summary>This wraps a <see cref="CaptureApplication"/> with its name and site.</summary>
public struct CaptureApplicationDetail
{
    public string? id;
    public string? name;
    public string? web_site;
    public CaptureApplication? application;
}

/// <summary>This is an application that is registered with the service.</summary>
public sealed class OauthApplication
{
    public string? id;
    public string? name;
    public string? web_site;
    public string? description;
    public List<DescriptionFragment>? description_fragments;
    public ApplicationIcon? icon;
    public AgeLimit age_limit;
    public EyecatchImage? primary_eyecatch_image;
}
