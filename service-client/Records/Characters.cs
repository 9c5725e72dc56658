namespace KelvoSDK;

/// <summary>A character belongs to a user and groups their models of one figure.</summary>
public struct Character
{
    public string? id;
    public string? name;
    public bool is_private;
    public string? created_at;
    public string? published_at;
    public User user;

    public readonly DateTime? CreatedAt() => ServiceDate.ParseOptional(created_at);

    public readonly DateTime? PublishedAt() => ServiceDate.ParseOptional(published_at);
}

/// <summary>This is a character with its description and links.</summary>
public struct CharacterDetail
{
    public Character character;
    public string? description;
    public List<DescriptionFragment>? description_fragments;
    public List<WebSite>? websites;
}
