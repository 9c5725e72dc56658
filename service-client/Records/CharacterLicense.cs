/*
 * Translates the service's wording of a model's terms into EnumLicense. The fields keep the text
 * as it came, and each method works out its answer anew on every call. Plain permissions share one
 * helper, while credit and personal commercial use have words of their own. In all of them
 * "default" becomes notset.
 */
namespace KelvoSDK;

/// <summary>This is what one term of use says.</summary>
public enum EnumLicense
{
    ok,
    ng,
    need,
    noneed,
    profit,
    nonprofit,
    notset,
}

/// <summary>These are a model's terms of use. A permission in words that we don't know counts as refused.</summary>
public struct CharacterLicense
{
    public string? modification;
    public string? redistribution;
    public string? credit;
    public string? characterization_allowed_user;
    public string? sexual_expression;
    public string? violent_expression;
    public string? corporate_commercial_use;
    public string? personal_commercial_use;

    public readonly EnumLicense WhatModification() => Permission(modification);

    public readonly EnumLicense WhatRedistribution() => Permission(redistribution);

    /// <summary>
    /// The granting word here is "everyone"; "allow" would give ng.
    /// </summary>
    public readonly EnumLicense WhatCanUseAvatar() => Permission(characterization_allowed_user, granted: "everyone");

    public readonly EnumLicense WhatCanUseCorporateCommercial() => Permission(corporate_commercial_use);

    public readonly EnumLicense WhatCanUseSexuality() => Permission(sexual_expression);

    public readonly EnumLicense WhatCanUseViolence() => Permission(violent_expression);

    /// <summary>
    /// Null, "allow" and other unlisted words give ng.
    /// </summary>
    public readonly EnumLicense WhatCanUsePersonalCommercial() => personal_commercial_use switch
    {
        "profit" => EnumLicense.profit,
        "nonprofit" => EnumLicense.nonprofit,
        "default" => EnumLicense.notset,
        _ => EnumLicense.ng,
    };

    /// <summary>
    /// Unlike the permissions, null or an unknown word gives noneed, not ng.
    /// </summary>
    public readonly EnumLicense WhatShowCredit() => credit switch
    {
        "necessary" => EnumLicense.need,
        "default" => EnumLicense.notset,
        _ => EnumLicense.noneed,
    };

    /// <summary>
    /// The match is exact and minds case: "allow" gives ok, but "Allow" or null gives ng.
    /// </summary>
    private static EnumLicense Permission(string? term, string granted = "allow") =>
        term == granted ? EnumLicense.ok : term == "default" ? EnumLicense.notset : EnumLicense.ng;
}
