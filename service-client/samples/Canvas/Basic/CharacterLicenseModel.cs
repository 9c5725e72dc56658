/*
 * Turns a model's record into the texts of a licence view. The view subscribes to the properties
 * once; SetLicenseInfo then refills them for each model, and Reset puts the rows back before the
 * next one. The rows do their own wording from the licence, while the names are put together here.
 */
using static KelvoSDK.Decorator.TextDecorator;

namespace KelvoSDK.Example;

/// <summary>Words a model's names, and its terms of use row by row. Each row begins with the label that is given here.</summary>
public sealed class CharacterLicenseModel(
    string avatar, string violence, string sexuality, string corporate, string personal, string modify, string redistribute,
    string credit)
{
    public readonly ReactiveStringProperty CharacterInfoText = new();
    /// <summary>
    /// The labels are all strings and go by position, so swapping two of them would compile and
    /// mislabel two rows.
    /// </summary>
    public readonly CanUseAvatarProperty CanUseAvatarProperty = new(avatar);
    public readonly CanUseViolenceProperty CanUseViolenceProperty = new(violence);
    public readonly CanUseSexuality CanUseSexualityProperty = new(sexuality);
    public readonly CanUseCorporateCommercialProperty CanUseCorporateCommercialProperty = new(corporate);
    public readonly CanUsePersonalCommercialProperty CanUsePersonalCommercialProperty = new(personal);
    public readonly CanModifyProperty CanModifyProperty = new(modify);
    public readonly CanRedistributeProperty CanRedistributeProperty = new(redistribute);
    public readonly ShowCreditProperty ShowCreditProperty = new(credit);

    /// <summary>
    /// The list is new at each call but holds the same properties, in the order in which the panel
    /// shows them.
    /// </summary>
    public List<LicensePropertyBase> Rows =>
    [
        CanUseAvatarProperty, CanUseViolenceProperty, CanUseSexualityProperty, CanUseCorporateCommercialProperty,
        CanUsePersonalCommercialProperty, CanModifyProperty, CanRedistributeProperty, ShowCreditProperty,
    ];

    /// <summary>
    /// Gives three lines: the character's name in size 28, then the model's name and the
    /// character's user in size 24.
    /// </summary>
    public static string MakeInfoText(CharacterModel model) =>
        $"<b><size=28>{QuoteName(model.character.name)}</size></b>\n<size=24>{QuoteName(model.name)}</size>\n"
        + $"<size=24>作者：<b>{QuoteName(model.character.user.name)}</b></size>";

    public void SetLicenseInfo(CharacterModel model)
    {
        CharacterInfoText.Set(MakeInfoText(model));
        Rows.ForEach(row => row.UpdateLicenseText(model.license));
    }

    /// <summary>
    /// The names stay until the next SetLicenseInfo replaces them.
    /// </summary>
    public void Reset() => Rows.ForEach(row => row.Reset());
}
