/*
 * Builds and fills the licence panel. CharacterModelDetailView creates the controls once; a
 * CharacterModelDetailRenderer is made for each change, copies the state it needs and writes it
 * into them in Rendering. The panel serves two cases, told apart by the renderer's constructors: a
 * model that waits for an answer, and a loaded one whose terms are only read. Both the rows and
 * their texts come from Conditions, so number and order agree. ModelHeader is used by the download
 * panel as well.
 */
using KelvoSDK.Decorator;
using static KelvoSDK.Examples.Core.ExampleViewKey;
using static KelvoSDK.Localize.Key;

namespace KelvoSDK.Examples.CharacterModelExample;

/// <summary>Every panel about one model begins with its portrait and its three names.</summary>
public sealed class ModelHeader : Component
{
    private readonly TextureGraphic portrait;
    private readonly LoadImage characterModelIcon;
    private readonly TextGraphic characterName, characterModelName, characterModelPublisherName;

    public ModelHeader(UIRect row) : base(row)
    {
        portrait = row.Picture(104);
        characterModelIcon = LoadImage.On(portrait);
        var names = row.Column();
        characterName = names.Heading();
        characterModelName = names.Label();
        characterModelPublisherName = names.Label();
    }

    public void Set(CharacterModel model)
    {
        // Cleared first, so that the previous model's picture does not stand beside the new names
        // until the new one is loaded.
        portrait.Clear();
        characterModelIcon.Load(model.portrait_image.sq150);
        characterName.Text = TextDecorator.QuoteName(model.character.name);
        characterModelName.Text = TextDecorator.QuoteName(model.name);
        characterModelPublisherName.Text = TextDecorator.QuoteName(model.character.user.name);
    }
}

/// <summary>The licence panel lists a model's terms of use.</summary>
public sealed class CharacterModelDetailView : Component
{
    public readonly ModelHeader header;
    public readonly Message modelUseConditions;
    public readonly Message[] conditions;
    public readonly ToggleBox isAccepted;
    public readonly ButtonGroup buttonGroup;
    /// <summary>
    /// The key is kept rather than the text, because Rendering translates it each time and so
    /// follows the current language.
    /// </summary>
    public readonly string acceptKey;

    public CharacterModelDetailView(UIRect card, ModelListRoutes routes, Action onAccept, string acceptKey) : base(card)
    {
        this.acceptKey = acceptKey;
        header = new ModelHeader(card.Row());
        var rows = card.Column();
        modelUseConditions = new Message(rows.Heading());
        // Only the number of entries matters here, and the verdicts are dropped: Conditions gives
        // eight, so eight rows are made. An entry added there gets its row without a change here.
        conditions = [.. CharacterModelDetailRenderer.Conditions(default).Select(_ => new Message(rows.Label()))];
        isAccepted = new ToggleBox(card.CheckBox(), routes.CheckAccept);
        buttonGroup = new ButtonGroup(card.Row(), onAccept, routes.HideCharacterModel);
    }
}

public sealed class CharacterModelDetailRenderer : IRenderer
{
    /// <summary>
    /// Null means that the panel is to be closed. An inactive model counts as none, so this one
    /// field decides both whether the panel shows and whether there is anything to fill in.
    /// </summary>
    private readonly CharacterModel? shown;
    private readonly bool isLoaded, licenseAccepted;

    public CharacterModelDetailRenderer(CharacterModelDetailModel model)
    {
        shown = model.Active ? model.CharacterModel : null;
        licenseAccepted = model.IsLicenseAccepted;
    }

    /// <summary>The terms of a model that is loaded can be read, but need no answer.</summary>
    public CharacterModelDetailRenderer(LoadedCharacterModelModel model)
    {
        shown = model.Active ? model.CharacterModel : null;
        // The field licenseAccepted stays false here, which has no visible effect, as the toggle
        // and the accept button are both hidden for a loaded model.
        isLoaded = true;
    }

    /// <summary>
    /// The order of the entries is the order of the rows on the panel, since Rendering pairs the
    /// two by position.
    /// </summary>
    public static (string Key, EnumLicense Verdict)[] Conditions(CharacterLicense license) =>
    [
        (LicenseTextCanUseAvatar, license.WhatCanUseAvatar()),
        (LicenseTextCanUseViolence, license.WhatCanUseViolence()),
        (LicenseTextCanUseSexuality, license.WhatCanUseSexuality()),
        (LicenseTextCanUseCorporateCommercial, license.WhatCanUseCorporateCommercial()),
        (LicenseTextCanUsePersonalCommercial, license.WhatCanUsePersonalCommercial()),
        (LicenseTextCanModify, license.WhatModification()),
        (LicenseTextCanRedistribute, license.WhatRedistribution()),
        (LicenseTextShowCredit, license.WhatShowCredit()),
    ];

    /// <summary>
    /// Gives the verdict as a bold, coloured word in the current language: ok becomes the text of
    /// LicenseTypeOk in #B1CC29, a colour it shares with profit and nonprofit. A value that is not
    /// listed gives an empty text instead of an exception.
    /// </summary>
    public static string LicenseTypeText(EnumLicense verdict) => verdict switch
    {
        EnumLicense.ok => Word(LicenseTypeOk, "#B1CC29"),
        EnumLicense.ng => Word(LicenseTypeNg, "#ADADAD"),
        EnumLicense.need => Word(LicenseTypeNeed, "#FF2B00"),
        EnumLicense.noneed => Word(LicenseTypeNoNeed, "#5C5C5C"),
        EnumLicense.profit => Word(LicenseTypeProfit, "#B1CC29"),
        EnumLicense.nonprofit => Word(LicenseTypeNonProfit, "#B1CC29"),
        EnumLicense.notset => Word(LicenseTypeNotSet, "#ADADAD"),
        _ => "",
    };

    public void Rendering(RootView root)
    {
        var panels = (ModelListRootView)root;
        var view = panels.characterModelDetailView;
        // Set before the early return, so that a null model still closes the panel. The overlay is
        // shared with other panels, so closing this one also turns it off for them until one of
        // them is rendered again.
        view.Active = panels.overlay.Active = shown is not null;
        if (shown is not { } model)
            return;

        view.header.Set(model);
        view.modelUseConditions.Translate(LicenseTextTitle);
        foreach (var (row, (key, verdict)) in view.conditions.Zip(Conditions(model.license)))
            row.Translate(key, LicenseTypeText(verdict));

        // Written at each rendering in both cases, because the same view may have shown a loaded
        // model just before and would otherwise keep its hidden controls.
        view.isAccepted.Active = !isLoaded;
        view.isAccepted.Checked = licenseAccepted;
        view.isAccepted.Message.Translate(ViewCharacterModelDetailAcceptLicense);
        view.buttonGroup.acceptButton.Translate(view.acceptKey).Active = !isLoaded;
        // A tick calls CheckAccept(true), which makes a new renderer with licenseAccepted set;
        // this line then enables the button. Taking the tick away disables it again in the same
        // way.
        view.buttonGroup.acceptButton.Enable = licenseAccepted;
        view.buttonGroup.cancelButton.Translate(ViewCharacterModelDetailModelUseCancel);
    }

    /// <summary>
    /// The word is looked up at each call, so a panel rendered after a change of language shows the
    /// new one.
    /// </summary>
    private static string Word(string key, string color) => new TextDecorator(Translator.Lang.Get(key)).Color(color).Bold().Text;
}
