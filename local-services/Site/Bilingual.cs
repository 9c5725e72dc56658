namespace Kelvo.LocalServices;

/// <summary>A text in both of the site's languages.</summary>
public sealed record Bilingual(string English, string Japanese)
{
    /// <param name="language">"ja" gives Japanese, anything else English.</param>
    public string In(string? language) => language == "ja" ? Japanese : English;
}
