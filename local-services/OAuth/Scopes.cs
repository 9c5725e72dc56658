namespace Kelvo.LocalServices;

/// <summary>What an access token may be used for. The numbers are stored.</summary>
[Flags]
public enum Scopes
{
    None = 0,
    Multiplay = 1,
    Upload = 2,

    /// <summary>What only our own program does: handing the sign-in on to a browser.</summary>
    Studio = 4,
    Default = 8,
    Heart = 16,
    All = Multiplay | Upload | Studio | Default | Heart,
}

/// <summary>Reads and writes scopes as OAuth spells them.</summary>
internal static class ScopeNames
{
    private static readonly string[] ByBit = ["multiplay", "upload", "kelvo_studio", "default", "heart"];

    /// <summary>Null when a name is unknown. The client leaves a space for every scope that it does not ask for.</summary>
    public static Scopes? Parse(string text)
    {
        var bits = text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(name => Array.IndexOf(ByBit, name)).ToList();
        if (bits.Contains(-1))
            return null;

        return bits is [] ? Scopes.Default : (Scopes)bits.Distinct().Sum(bit => 1 << bit);
    }

    public static string Format(Scopes scopes) => string.Join(' ', ByBit.Where((_, bit) => scopes.HasFlag((Scopes)(1 << bit))));
}
