/*
 * Turns a licence into eight rows once, at construction, and holds the state of the tick box. The
 * three answers are passed on to the callbacks given by whoever opened the terms, and change
 * nothing here.
 */
using System.Collections.Immutable;
using KelvoSDK;
using static Kelvo.Main.Studio.Model.TermsOfUseItemViewModel;

namespace Kelvo.Main.Studio.Model;

/// <summary>The conditions under which a model may be used, and the user's answer. One is made for each opening.</summary>
public sealed class TermsOfUseViewModel(
    Resources resources, CharacterLicense license, Action? onAccept, Action? onCancel, Action? onClose) : ViewModel(resources)
{
    /// <summary>
    /// Starts unticked for each new instance. Set lets the bound box and Use button follow.
    /// </summary>
    public bool AcceptCheckBoxIsOn { get; set => Set(ref field, value); }

    /// <summary>
    /// The order here is the order of the rows on screen.
    /// </summary>
    public ImmutableArray<TermsOfUseItemViewModel> Items { get; } =
    [
        CreateCharacterizationAllowedUserTermsItem(resources, license.characterization_allowed_user),
        CreateViolentTermsItem(resources, license.violent_expression),
        CreateSexualTermsItem(resources, license.sexual_expression),
        CreateCorporateCommercialUseTermsItem(resources, license.corporate_commercial_use),
        CreatePersonalCommercialUseTermsItem(resources, license.personal_commercial_use),
        CreateModificationTermsItem(resources, license.modification),
        CreateRedistributionTermsItem(resources, license.redistribution),
        CreateCreditTermsItem(resources, license.credit),
    ];

    /// <summary>
    /// Does not test the tick itself; a missing callback makes the answer do nothing.
    /// </summary>
    public void OnAccept() => onAccept?.Invoke();

    public void OnCancel() => onCancel?.Invoke();

    public void OnClose() => onClose?.Invoke();
}
