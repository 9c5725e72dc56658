/*
 * Builds a panel whose labels follow the properties of a CharacterLicenseModel, and runs one model
 * through it at a time. Init stores the model, opens the panel and fills it; accepting starts the
 * load, which ends in Deliver or Fail. Close empties the view, so that the next Init does not
 * begin with old terms.
 */
namespace KelvoSDK.Example;

/// <summary>Shows a model's terms of use, and loads the model once they are accepted.</summary>
public class CharacterLicensePanel : LoadingPanel
{
    private readonly TextureGraphic characterImage;
    private CharacterModel characterModel;

    public CharacterLicensePanel(KelvoHubController hub) : base(hub)
    {
        var card = hub.Rect.Shade("Licence").Owner.AddComponent(this).Rect.Card("Panel", width: 560).Show(true);
        var header = card.Row();
        characterImage = header.Picture(120);
        var info = header.Column().Label();
        LicenseModel.CharacterInfoText.Subscribe(text => info.Text = text);

        var rows = card.Column(spacing: 8);
        foreach (var property in LicenseModel.Rows)
        {
            var row = rows.Row();
            var label = row.Label(property.Label);
            property.Text.Subscribe(text => label.Text = text);
            // The row for personal commercial use alone gets two more labels, each shown by its
            // own flag.
            if (property is not CanUsePersonalCommercialProperty personal)
                continue;

            personal.CanUsePersonalCommercialProfitOk.Shows(row.Label("(for profit)"));
            personal.CanUsePersonalCommercialNonProfitOk.Shows(row.Label("(not for profit)"));
        }

        AddFoot(card, PanelModel, "Accept and load");
    }

    protected CharacterLicenseModel LicenseModel { get; } = new(
        "Avatar use: ", "Violence: ", "Sexual acts: ", "Commercial use by corporates: ", "Commercial use by individuals: ",
        "Alterations: ", "Redistribution: ", "Attribution: ");

    protected CharacterLicensePanelModel PanelModel { get; } = new();

    /// <summary>
    /// Made at first use, since an initializer cannot reach other instance members; after that the
    /// same controller is kept.
    /// </summary>
    protected override CharacterLicensePanelController Controller => field ??= new(LicenseModel, PanelModel, ProgressBar);

    public void Init(CharacterModel characterModel, Action? onAccept, Action? onCancel)
    {
        // Stored first, because UpdateView and a later accept read the model from this field.
        this.characterModel = characterModel;
        Open(onAccept, onCancel);
        this.StartLoading(LoadUtil.LoadThumbnail(characterModel, characterImage));
        UpdateView();
    }

    public void UpdateView() => Controller.UpdateView(characterModel);

    public override void OnAcceptButtonClicked()
    {
        Controller.ShowAcceptButton();
        Load(characterModel);
        // This follows the start of the load and does not wait for its result, so the caller can
        // go on while the model is on its way.
        OnAccept?.Invoke();
    }

    public override void Close()
    {
        characterImage.Clear();
        Controller.ResetLicenseText();
        base.Close();
    }

    /// <summary>
    /// The callback takes the id from the parameter, not from the field, so a result keeps the id
    /// it was asked for even if Init has run again. An override must also end in Deliver or Fail.
    /// </summary>
    protected virtual void Load(CharacterModel model) =>
        Controller.LoadCharacterAsync(model, root => Deliver(model.id, root), UpdateDownloadProgress, Fail);
}
