using System.Globalization;

namespace KelvoSDK;

/// <summary>Reads the service's ISO 8601 texts; one with an offset becomes local time.</summary>
internal static class ServiceDate
{
    public static DateTime Parse(string? text) => DateTime.Parse(text ?? "", CultureInfo.InvariantCulture);

    public static DateTime? ParseOptional(string? text) => string.IsNullOrEmpty(text) ? null : Parse(text);
}
