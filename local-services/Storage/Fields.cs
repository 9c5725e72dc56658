/*
 * Each check returns the value it was given, so a caller can validate and use it in one
 * expression, and throws a refusal naming the field when a rule is broken. Null passes where the
 * parameter allows it. Json and Texts are a pair: one packs a value as JSON text, the other reads
 * such text back as strings.
 */
using System.Text.Json;

namespace Kelvo.LocalServices;

/// <summary>Checks the values that several kinds of record have, and packs lists for their columns.</summary>
internal static class Fields
{
    public static string? Name(string field, string? name) =>
        name is null || (name.Length <= 200 && !string.IsNullOrWhiteSpace(name))
            ? name
            : throw Refusal.Invalid(field, "must have 1 to 200 characters");

    public static string? Text(string field, string? text, int longest = 3000) =>
        text?.Length > longest ? throw Refusal.Invalid(field, $"has more than {longest} characters") : text;

    public static IReadOnlyList<string> Ids(string field, IReadOnlyList<string> ids, int most) =>
        ids.Count <= most && ids.All(id => id.Length <= 64)
            ? ids
            : throw Refusal.Invalid(field, $"must be at most {most} ids of at most 64 characters");

    /// <summary>Shortens a text, but never by half a character.</summary>
    public static string Cut(string text, int longest)
    {
        if (text.Length <= longest)
            return text;

        // A cut right after a high surrogate would strand half a pair, so that half goes too: with
        // longest 5 and a pair at indexes 4 and 5, 4 chars remain.
        return text[..(char.IsHighSurrogate(text[longest - 1]) ? longest - 1 : longest)];
    }

    public static string? AgeLimit(string? limit) =>
        limit is null or "normal" or "r15" or "r18" ? limit : throw Refusal.Invalid("age_limit", "must be normal, r15 or r18");

    public static string? Json<T>(T? value) => value is null ? null : JsonSerializer.Serialize(value);

    public static IReadOnlyList<string> Texts(string json) => JsonSerializer.Deserialize<string[]>(json)!;
}
