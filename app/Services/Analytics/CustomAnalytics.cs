using Kelvo.Desktop;

namespace Kelvo.Util;

/// <summary>Reports the events that go past <see cref="AnalyticsUtil"/>, and need no start-up check.</summary>
public static class CustomAnalytics
{
    public static void CustomEvent(string name, params (string Key, string? Value)[] parameters) =>
        Device.Current.Record(new(AnalyticsKind.CustomEvent, name, parameters));
}
