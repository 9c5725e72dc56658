namespace KelvoSDK;

/// <summary>A personality chooses how a model moves.</summary>
public enum PersonalityName
{
    Standard,
    Innocent,
    Cool,
    LadyLike,
    Shy,
    Energetic,
    Flamboyant,
    Gentleman,
    Powerful,
}

/// <summary>A model's personality has a key in lower case, and labels to show.</summary>
public sealed class Personality
{
    public string? name;
    public string? label;
    public string? label_en;

    /// <summary>An unknown key counts as the standard personality.</summary>
    public PersonalityName PersonalityName => Array.Find(
        Enum.GetValues<PersonalityName>(), known => name is not null && name.Equals(KeyOf(known), StringComparison.Ordinal));

    private static string KeyOf(PersonalityName personality) => personality.ToString().ToLowerInvariant();
}
