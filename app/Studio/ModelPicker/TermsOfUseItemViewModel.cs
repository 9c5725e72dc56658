/*
 * Turns the raw settings of a licence into rows of ready text. Each factory method picks the
 * condition's name and maps the setting to a pair of value and type; most go through Permission
 * for a plain yes or no, while personal commercial use and credit have their own tables. Row then
 * makes the item from the pair.
 */
using static Kelvo.Main.Studio.Model.TermsOfUseLicenseType;
using RowTexts = Kelvo.Messages.Main.Studio.Model.TermsOfUseItemViewModel.TermsOfUseItemViewModel;

namespace Kelvo.Main.Studio.Model;

/// <summary>What a creator's setting means for the user; it chooses the colour of the row's value.</summary>
public enum TermsOfUseLicenseType
{
    Default,
    Approval,
    Disapproval,
    Important,
}

/// <summary>One condition of a model's licence, in the words of the language that was current when it was made.</summary>
public sealed class TermsOfUseItemViewModel(Resources resources, string terms, string license, TermsOfUseLicenseType type)
    : ViewModel(resources)
{
    /// <summary>
    /// Tested first in each table, and matched exactly, case included. A null setting does not
    /// match it and falls to the table's last arm.
    /// </summary>
    private const string NotSet = "default";

    /// <summary>The name of the condition.</summary>
    public string Terms { get; } = terms;

    /// <summary>What the creator has set it to.</summary>
    public string License { get; } = license;

    public TermsOfUseLicenseType Type { get; } = type;

    /// <summary>
    /// A property rather than a stored value, so rows made after a change of language get the new
    /// words.
    /// </summary>
    private static RowTexts Words => Texts.Current.Main.Studio.Model.TermsOfUseItemViewModel;

    /// <summary>
    /// Here the setting names who may use the model, so "everyone" is what counts as OK; "allow"
    /// would read as NG.
    /// </summary>
    public static TermsOfUseItemViewModel CreateCharacterizationAllowedUserTermsItem(Resources resources, string? setting) =>
        Permission(resources, Words.Characterization, setting, allowing: "everyone");

    public static TermsOfUseItemViewModel CreateViolentTermsItem(Resources resources, string? setting) =>
        Permission(resources, Words.ViolentExpression, setting);

    public static TermsOfUseItemViewModel CreateSexualTermsItem(Resources resources, string? setting) =>
        Permission(resources, Words.SexualExpression, setting);

    public static TermsOfUseItemViewModel CreateCorporateCommercialUseTermsItem(Resources resources, string? setting) =>
        Permission(resources, Words.CorporateCommercialUse, setting);

    /// <summary>
    /// Two different settings give approval, with different words, which Permission's single
    /// allowing value cannot express.
    /// </summary>
    public static TermsOfUseItemViewModel CreatePersonalCommercialUseTermsItem(Resources resources, string? setting) =>
        Row(resources, Words.PersonalCommercialUse, setting switch
        {
            NotSet => (Words.Undefined, Default),
            "disallow" => (Words.NG, Disapproval),
            "profit" => (Words.CommercialUseOK, Approval),
            _ => (Words.PersonalUseOK, Approval),
        });

    public static TermsOfUseItemViewModel CreateModificationTermsItem(Resources resources, string? setting) =>
        Permission(resources, Words.Modification, setting);

    public static TermsOfUseItemViewModel CreateRedistributionTermsItem(Resources resources, string? setting) =>
        Permission(resources, Words.Redistribution, setting);

    /// <summary>
    /// Speaks of a duty rather than a permission: "necessary" gets the type that stands out, and an
    /// optional credit stays neutral.
    /// </summary>
    public static TermsOfUseItemViewModel CreateCreditTermsItem(Resources resources, string? setting) =>
        Row(resources, Words.Credit, setting switch
        {
            NotSet => (Words.Undefined, Default),
            "necessary" => (Words.Required, Important),
            _ => (Words.Optional, Default),
        });

    /// <summary>
    /// With the usual allowing value, "default" gives Undefined, "allow" gives OK, and anything
    /// else, null included, gives NG. The allowing value is a parameter and not a constant, so it
    /// needs a when clause instead of a pattern.
    /// </summary>
    private static TermsOfUseItemViewModel Permission(
        Resources resources, string terms, string? setting, string allowing = "allow") =>
        Row(resources, terms, setting switch
        {
            NotSet => (Words.Undefined, Default),
            _ when setting == allowing => (Words.OK, Approval),
            _ => (Words.NG, Disapproval),
        });

    private static TermsOfUseItemViewModel Row(
        Resources resources, string terms, (string License, TermsOfUseLicenseType Type) value) =>
        new(resources, terms, value.License, value.Type);
}
