using KelvoSDK.Decorator;

namespace KelvoSDK.Example;

/// <summary>One term of use is its label and a coloured verdict.</summary>
public abstract class LicensePropertyBase(string defaultValue, Func<CharacterLicense, EnumLicense> verdictOf)
{
    public ReactiveStringProperty Text { get; } = new();

    public string Label => defaultValue;

    public virtual void UpdateLicenseText(CharacterLicense license)
    {
        var (word, color) = verdictOf(license) switch
        {
            EnumLicense.ok or EnumLicense.profit or EnumLicense.nonprofit => ("OK", "#B1CC29"),
            EnumLicense.notset => ("未設定", "#ADADAD"),
            EnumLicense.need => ("必要", "#FD3737"),
            EnumLicense.noneed => ("不要", "#5C5C5C"),
            _ => ("NG", "#ADADAD"),
        };
        Text.Set(Label + new TextDecorator(word).Color(color).Bold().Text);
    }

    public virtual void Reset() => Text.Set(Label);
}

public sealed class CanUseAvatarProperty(string label)
    : LicensePropertyBase(label, terms => terms.WhatCanUseAvatar());

public sealed class CanUseViolenceProperty(string label)
    : LicensePropertyBase(label, terms => terms.WhatCanUseViolence());

public sealed class CanUseSexuality(string label)
    : LicensePropertyBase(label, terms => terms.WhatCanUseSexuality());

public sealed class CanUseCorporateCommercialProperty(string label)
    : LicensePropertyBase(label, terms => terms.WhatCanUseCorporateCommercial());

public sealed class CanModifyProperty(string label)
    : LicensePropertyBase(label, terms => terms.WhatModification());

public sealed class CanRedistributeProperty(string label)
    : LicensePropertyBase(label, terms => terms.WhatRedistribution());

public sealed class ShowCreditProperty(string label)
    : LicensePropertyBase(label, terms => terms.WhatShowCredit());

/// <summary>Commercial use by individuals also says whether it may be for profit.</summary>
public sealed class CanUsePersonalCommercialProperty(string defaultValue)
    : LicensePropertyBase(defaultValue, terms => terms.WhatCanUsePersonalCommercial())
{
    public readonly ReactiveBoolProperty CanUsePersonalCommercialProfitOk = new(), CanUsePersonalCommercialNonProfitOk = new();

    public override void UpdateLicenseText(CharacterLicense license)
    {
        base.UpdateLicenseText(license);
        Mark(license.WhatCanUsePersonalCommercial());
    }

    public override void Reset()
    {
        base.Reset();
        Mark(EnumLicense.ng);
    }

    private void Mark(EnumLicense verdict)
    {
        CanUsePersonalCommercialProfitOk.Set(verdict == EnumLicense.profit);
        CanUsePersonalCommercialNonProfitOk.Set(verdict is EnumLicense.nonprofit or EnumLicense.notset);
    }
}
