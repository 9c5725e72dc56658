namespace Kelvo.Desktop;

public enum AnalyticsKind
{
    Event,
    CustomEvent,
    UserId,
    UserProperty,
    Screen,
}

/// <summary>One thing that the program reports about its use.</summary>
public sealed record AnalyticsEntry(AnalyticsKind Kind, string Name, params (string Key, string? Value)[] Parameters)
{
    /// <summary>Reads like <c>Event view screen_name=Home item_id=</c>.</summary>
    public override string ToString() => $"{Kind} {Name}{string.Concat(Parameters.Select(pair => $" {pair.Key}={pair.Value}"))}";
}
