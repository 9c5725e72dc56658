/*
 * Turns the keys and values of a model's terms into texts in two languages. The keys of All also
 * decide which query fields the list of published models takes as filters, so a new entry adds a
 * row to each model's page and a filter to that list.
 */
namespace Kelvo.LocalServices;

/// <summary>Words the terms of use as the program's own dialog does.</summary>
internal static class TermNames
{
    /// <summary>In the order in which pages list them.</summary>
    public static readonly OrderedDictionary<string, Bilingual> All = new()
    {
        [TermsOfUse.AvatarUse] = new("Avatar use", "アバターでの利用"),
        ["violent_expression"] = new("Violence", "暴力表現での利用"),
        ["sexual_expression"] = new("Sexual acts", "性的表現での利用"),
        ["corporate_commercial_use"] = new("Commercial use by corporates", "法人の商用利用"),
        ["personal_commercial_use"] = new("Commercial use by individuals", "個人の商用利用"),
        ["redistribution"] = new("Redistribution", "再配布"),
        ["modification"] = new("Alterations", "改変"),
        ["credit"] = new("Credits", "クレジット表記"),
    };

    /// <summary>
    /// A value reads the same whichever term it belongs to, so the key isn't needed. An unknown
    /// one, which a query can hold, gives "Undefined" and doesn't throw.
    /// </summary>
    public static Bilingual OfValue(string value) => value switch
    {
        "allow" or TermsOfUse.Everyone => new("Yes", "OK"),
        "disallow" or "author" => new("No", "NG"),
        "profit" => new("Yes, for profit", "OK - ギフティング"),
        "nonprofit" => new("Yes, non-profit", "OK - 同人"),
        "necessary" => new("Required", "必要"),
        "unnecessary" => new("Optional", "不要"),
        _ => new("Undefined", "未設定"),
    };
}
