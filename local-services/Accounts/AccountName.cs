using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;

namespace Kelvo.LocalServices;

/// <summary>Why nobody can sign in under a name. The window knows these by their names.</summary>
internal enum NameFault
{
    Empty,
    TooLong,
    Unprintable,
    Reserved,
}

/// <summary>Says which names accounts can have, and which id each name gives.</summary>
public static partial class AccountName
{
    /// <summary>The account that publishes what comes with the services. Nobody can sign in as it.</summary>
    public const string Official = "Kelvo";

    public const int Longest = 32;

    public static string OfficialId => field ??= IdOf(Official);

    /// <summary>Windows keep their characters under this id, so the way in which it follows must never change.</summary>
    public static string IdOf(string name) => Convert.ToHexStringLower(
        SHA256.HashData(Encoding.UTF8.GetBytes(name.Trim().Normalize(NormalizationForm.FormKC).ToLowerInvariant())), 0, 16);

    internal static NameFault? FaultOf(string name)
    {
        var letters = name.Trim().EnumerateRunes().ToList();
        if (letters is [])
            return NameFault.Empty;

        if (letters.Count > Longest)
            return NameFault.TooLong;

        if (letters.Exists(IsUnprintable))
            return NameFault.Unprintable;

        return IdOf(name) == OfficialId ? NameFault.Reserved : null;
    }

    /// <summary>Nobody new on shared services may look like somebody else. Who has such a name already keeps it.</summary>
    internal static NameFault? FaultOfNew(string name) =>
        FaultOf(name) ?? (Invisible.IsMatch(name) ? NameFault.Unprintable : null);

    /// <summary>
    /// Finds letters and signs that show nothing, and variation selectors that belong to no emoji or, with two code units, to no
    /// ideograph.
    /// </summary>
    [GeneratedRegex(
        @"[\u034F\u115F\u1160\u2800\u3164\uFFA0]"
        + @"|(?<![\p{So}\p{Sm}\p{Cs}\u203C\u2049\u2139\u3030])[\uFE00-\uFE0F](?!\u20E3)"
        + @"|(?<![\p{Lo}\p{Cs}])\uDB40[\uDD00-\uDDEF]")]
    private static partial Regex Invisible { get; }

    private static bool IsUnprintable(Rune letter) => letter == Rune.ReplacementChar
        || Rune.GetUnicodeCategory(letter) is UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.LineSeparator
            or UnicodeCategory.ParagraphSeparator or UnicodeCategory.OtherNotAssigned;
}
