/*
 * Looks up the texts for a model's terms of use by key, in English or Japanese. A lookup in Ja
 * tries the Japanese table, then goes to En through base.Get, and En answers with the key itself
 * when it has no text either. For example, "license.type.ok" gives "OK" from Ja and "YES" from En,
 * while an unknown "x" comes back as "x" from both. The tables are filled once and only read
 * afterwards.
 */
using static KelvoSDK.Localize.Key;

namespace KelvoSDK.Localize;

/// <summary>Gives the texts of one language.</summary>
public interface ILocalize
{
    /// <summary>
    /// Both implementations return the key for an unknown one instead of failing, but a null key
    /// throws, since a dictionary does not take it.
    /// </summary>
    string Get(string key);
}

/// <summary>These keys name the terms of use and their verdicts.</summary>
public static class Key
{
    /// <summary>
    /// Constants are copied into the assemblies that use them, so after a change of value those
    /// must be built again. The value is also what a reader sees when a text is missing.
    /// </summary>
    public const string LicenseTypeOk = "license.type.ok";
    public const string LicenseTypeNg = "license.type.ng";
    public const string LicenseTypeNeed = "license.type.need";
    public const string LicenseTypeNoNeed = "license.type.no_need";
    public const string LicenseTypeProfit = "license.type.profit";
    public const string LicenseTypeNonProfit = "license.type.non_profit";
    public const string LicenseTypeNotSet = "license.type.not_set";
    public const string LicenseTextTitle = "license.text.title";
    public const string LicenseTextCanUseAvatar = "license.text.can_use_avatar";
    public const string LicenseTextCanUseViolence = "license.text.can_use_violence";
    public const string LicenseTextCanUseSexuality = "license.text.can_use_sexuality";
    public const string LicenseTextCanUseCorporateCommercial = "license.text.can_use_corporate_commercial";
    public const string LicenseTextCanUsePersonalCommercial = "license.text.can_use_personal_commercial";
    public const string LicenseTextCanModify = "license.text.can_modify";
    public const string LicenseTextCanRedistribute = "license.text.can_redistribute";
    public const string LicenseTextShowCredit = "license.text.show_credit";
}

/// <summary>These are the English texts; a key without one stands for itself.</summary>
public class En : ILocalize
{
    /// <summary>
    /// Setting entries by index lets a key that is listed twice take its last text without an
    /// error.
    /// </summary>
    private static readonly Dictionary<string, string> Texts = new()
    {
        [LicenseTypeOk] = "YES",
        [LicenseTypeNg] = "NO",
        [LicenseTypeNeed] = "Necessary",
        [LicenseTypeNoNeed] = "Unnecessary",
        [LicenseTypeProfit] = "YES - For-profit use (donations)",
        [LicenseTypeNonProfit] = "YES - Individual non-profit use",
        [LicenseTypeNotSet] = "DEFAULT",
        [LicenseTextTitle] = "Conditions of use for this model",
        [LicenseTextCanUseAvatar] = "Avatar use",
        [LicenseTextCanUseViolence] = "Violence",
        [LicenseTextCanUseSexuality] = "Sexual acts",
        [LicenseTextCanUseCorporateCommercial] = "Commercial use by corporates",
        [LicenseTextCanUsePersonalCommercial] = "Commercial use by individuals",
        [LicenseTextCanModify] = "Alterations",
        [LicenseTextCanRedistribute] = "Redistribution",
        [LicenseTextShowCredit] = "Attribution",
    };

    /// <summary>
    /// Only a missing entry falls back to the key; an empty text would be returned as it is.
    /// </summary>
    public virtual string Get(string key) => Texts.GetValueOrDefault(key) ?? key;
}

/// <summary>These are the Japanese texts; other keys are left to <see cref="En"/>.</summary>
public class Ja : En
{
    /// <summary>
    /// This table is separate from the private one of the same name in En. A key left out here
    /// shows its English text.
    /// </summary>
    private static readonly Dictionary<string, string> Texts = new()
    {
        [LicenseTypeOk] = "OK",
        [LicenseTypeNg] = "NG",
        [LicenseTypeNeed] = "必要",
        [LicenseTypeNoNeed] = "不要",
        [LicenseTypeProfit] = "OK - ギフティング",
        [LicenseTypeNonProfit] = "OK - 同人",
        [LicenseTypeNotSet] = "未設定",
        [LicenseTextTitle] = "モデルデータの利用条件",
        [LicenseTextCanUseAvatar] = "アバターでの利用",
        [LicenseTextCanUseViolence] = "暴力表現での利用",
        [LicenseTextCanUseSexuality] = "性的表現での利用",
        [LicenseTextCanUseCorporateCommercial] = "法人の商用利用",
        [LicenseTextCanUsePersonalCommercial] = "個人の商用利用",
        [LicenseTextCanModify] = "改変",
        [LicenseTextCanRedistribute] = "再配布",
        [LicenseTextShowCredit] = "クレジット表記",
    };

    /// <summary>
    /// Calling base.Get keeps the fallback in one place: a key added to En alone works here at
    /// once.
    /// </summary>
    public override string Get(string key) => Texts.GetValueOrDefault(key) ?? base.Get(key);
}
