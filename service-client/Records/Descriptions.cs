namespace KelvoSDK;

/// <summary>A piece of a description is plain text, a link or a tag.</summary>
public enum EnumDescriptionFragmentType
{
    plain,
    url,
    tag,
}

/// <summary>The service cuts a description into pieces, so that links and tags can be shown as such.</summary>
public struct DescriptionFragment
{
    public EnumDescriptionFragmentType type;
    public string? body;
    public string? normalized_body;
}

/// <summary>This is a page that a character links to.</summary>
public struct WebSite
{
    public string? id;
    public string? url;
}

/// <summary>A tag has a name, and may have translations.</summary>
public struct Tag
{
    public string? name;
    public string? locale;
    public string? en_name;
    public string? ja_name;
}

/// <summary>This is a tag without its translations.</summary>
public struct SimpleTag
{
    public string? name;
}
