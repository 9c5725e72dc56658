namespace KelvoSDK.Decorator;

/// <summary>Builds rich text. Each call wraps all that has been built so far.</summary>
public sealed class TextDecorator(string baseText)
{
    private const int LongestName = 40;

    public string Text { get; private set; } = baseText;

    /// <summary>Shows the tags in somebody else's words as they were written; an invisible character makes them none.</summary>
    public static string Quote(string? words) => (words ?? "").Replace("<", "<\u2060");

    /// <summary>Quotes a name without its line breaks, and cuts what would take the room of others.</summary>
    public static string QuoteName(string? name)
    {
        var letters = (name ?? "").ReplaceLineEndings(" ").EnumerateRunes().ToList();
        return Quote(string.Concat(letters.Take(LongestName)) + (letters.Count > LongestName ? "…" : ""));
    }

    public TextDecorator Color(string colorKey)
    {
        Text = $"<color={colorKey}>{Text}</color>";
        return this;
    }

    public TextDecorator Bold()
    {
        Text = $"<b>{Text}</b>";
        return this;
    }
}
