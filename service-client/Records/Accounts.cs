namespace KelvoSDK;

/// <summary>A user has an <c>id</c> for the API, and a second one, of their account with the maker, for their page.</summary>
public struct User
{
    public string? id;
    public string? orvane_user_id;
    public string? name;
    public UserIcon icon;
}

/// <summary>This is a user with what they wrote about themselves.</summary>
public struct UserDetail
{
    public User user;
    public string? description;
    public List<DescriptionFragment>? description_fragments;
}

/// <summary>This is the account that is signed in.</summary>
public struct Account
{
    public string? locale;
    public UserDetail user_detail;
    public AgeLimit age_limit;
}

/// <summary>A language has a code, its own name and an English one.</summary>
public struct Locale
{
    public string? value;
    public string? label;
    public string? label_en;
}
