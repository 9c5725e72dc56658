/*
 * Turns a character's terms of use into label texts that a panel can subscribe to. The base class
 * asks its verdict function for one EnumLicense value, picks a word and colour for it, and
 * publishes label and word through Text. The small subclasses differ only in the term they read,
 * while the one for personal commercial use also publishes two flags.
 */
using KelvoSDK.Decorator;

namespace KelvoSDK.Example;

/// <summary>A row of the licence panel shows one term of use.</summary>
public interface ILicenseProperty
{
    void UpdateLicenseText(CharacterLicense license);

    void Reset();
}

/// <summary>A row's text is its label and a coloured verdict.</summary>
public abstract class LicensePropertyBase(string defaultValue, Func<CharacterLicense, EnumLicense> verdictOf) : ILicenseProperty
{
    /// <summary>
    /// Does not hold the label until UpdateLicenseText or Reset has run.
    /// </summary>
    public ReactiveStringProperty Text { get; } = new();

    public string Label => defaultValue;

    /// <summary>
    /// Permission with or without profit reads as OK here, and a verdict with no arm of its own
    /// falls to NG. For example, need gives the label followed by 必要 in bold #FD3737.
    /// </summary>
    public virtual void UpdateLicenseText(CharacterLicense license) => Text.Set(verdictOf(license) switch
    {
        EnumLicense.ok or EnumLicense.profit or EnumLicense.nonprofit => OkText(Label),
        EnumLicense.notset => NotSetText(Label),
        EnumLicense.need => NeedText(Label),
        EnumLicense.noneed => NoNeedText(Label),
        _ => NgText(Label),
    });

    /// <summary>
    /// Drops the verdict of the last character and leaves the bare label.
    /// </summary>
    public virtual void Reset() => Text.Set(Label);

    private static string OkText(string label) => label + DecorateBoldColorText("OK", "#B1CC29");

    private static string NgText(string label) => label + DecorateBoldColorText("NG", "#ADADAD");

    private static string NotSetText(string label) => label + DecorateBoldColorText("未設定", "#ADADAD");

    private static string NeedText(string label) => label + DecorateBoldColorText("必要", "#FD3737");

    private static string NoNeedText(string label) => label + DecorateBoldColorText("不要", "#5C5C5C");

    private static string DecorateBoldColorText(string word, string color) => new TextDecorator(word).Color(color).Bold().Text;
}

/// <summary>
/// The base class keeps the function and calls it at each update, so a row can be reused for
/// another character.
/// </summary>
public sealed class CanUseAvatarProperty(string label) : LicensePropertyBase(label, terms => terms.WhatCanUseAvatar());

public sealed class CanUseViolenceProperty(string label) : LicensePropertyBase(label, terms => terms.WhatCanUseViolence());

public sealed class CanUseSexuality(string label) : LicensePropertyBase(label, terms => terms.WhatCanUseSexuality());

public sealed class CanUseCorporateCommercialProperty(string label)
    : LicensePropertyBase(label, terms => terms.WhatCanUseCorporateCommercial());

public sealed class CanModifyProperty(string label) : LicensePropertyBase(label, terms => terms.WhatModification());

public sealed class CanRedistributeProperty(string label) : LicensePropertyBase(label, terms => terms.WhatRedistribution());

public sealed class ShowCreditProperty(string label) : LicensePropertyBase(label, terms => terms.WhatShowCredit());

/// <summary>Commercial use by individuals also says whether it may be for profit.</summary>
public sealed class CanUsePersonalCommercialProperty(string defaultValue)
    : LicensePropertyBase(defaultValue, terms => terms.WhatCanUsePersonalCommercial())
{
    public readonly ReactiveBoolProperty CanUsePersonalCommercialProfitOk = new(), CanUsePersonalCommercialNonProfitOk = new();

    public override void UpdateLicenseText(CharacterLicense license)
    {
        // Text is published before the flags, so a subscriber to Text still finds the flags of the
        // previous license.
        base.UpdateLicenseText(license);
        Mark(license.WhatCanUsePersonalCommercial());
    }

    public override void Reset()
    {
        base.Reset();
        // The verdict ng matches neither test in Mark, so both flags go off.
        Mark(EnumLicense.ng);
    }

    private void Mark(EnumLicense verdict)
    {
        CanUsePersonalCommercialProfitOk.Set(verdict == EnumLicense.profit);
        // An unset term counts as non-profit here: notset turns this flag on and the profit flag
        // off, while the row's text says 未設定.
        CanUsePersonalCommercialNonProfitOk.Set(verdict is EnumLicense.nonprofit or EnumLicense.notset);
    }
}
