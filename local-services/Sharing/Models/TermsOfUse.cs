/*
 * Defines the terms of use and converts them between a full dictionary and the compact JSON that
 * is stored. Pack drops what is not set and checks the rest; Complete fills the gaps again when a
 * row is read. ModelStore and HeartStore also pack their search filters, so a filter is checked
 * like a stored value.
 */
using System.Text.Json;

namespace Kelvo.LocalServices;

/// <summary>The eight things that a model's author allows or forbids.</summary>
public static class TermsOfUse
{
    public const string NotSet = "default";
    public const string AvatarUse = "characterization_allowed_user";
    public const string Everyone = "everyone";

    /// <summary>Each term with what it can be, besides <see cref="NotSet"/>.</summary>
    public static readonly IReadOnlyDictionary<string, string[]> Choices = new OrderedDictionary<string, string[]>
    {
        ["modification"] = ["allow", "disallow"],
        ["redistribution"] = ["allow", "disallow"],
        ["credit"] = ["necessary", "unnecessary"],
        [AvatarUse] = [Everyone, "author"],
        ["sexual_expression"] = ["allow", "disallow"],
        ["violent_expression"] = ["allow", "disallow"],
        ["corporate_commercial_use"] = ["allow", "disallow"],
        ["personal_commercial_use"] = ["profit", "nonprofit", "disallow"],
    };

    /// <summary>Checks the terms, and packs those that are set.</summary>
    internal static string Pack(IReadOnlyDictionary<string, string> terms)
    {
        // Terms that are all NotSet pack to "{}", which as a filter demands nothing.
        var set = terms.Where(term => term.Value != NotSet).ToDictionary();
        foreach (var (term, value) in set)
        {
            // An unknown term gets an empty list of choices, so it fails just as "credit" with
            // "allow" does.
            if (!Choices.GetValueOrDefault(term, []).Contains(value))
                throw Refusal.Invalid(term, "is no term of use, or has a value that it cannot have");
        }

        return JsonSerializer.Serialize(set);
    }

    /// <summary>
    /// From {"credit":"necessary"} come eight entries, seven of them NotSet. A stored key outside
    /// Choices is left out.
    /// </summary>
    internal static IReadOnlyDictionary<string, string> Complete(string packed)
    {
        var set = JsonSerializer.Deserialize<Dictionary<string, string>>(packed)!;
        return Choices.Keys.ToDictionary(term => term, term => set.GetValueOrDefault(term, NotSet));
    }
}
