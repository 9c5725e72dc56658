namespace KelvoSDK.Example;

/// <summary>Shows a model's terms of use, and loads the model once they are accepted.</summary>
public class CharacterLicensePanel : UIComponent
{
    private readonly CharacterLicenseModel license = new(
        "Avatar use: ", "Violence: ", "Sexual acts: ", "Commercial use by corporates: ", "Commercial use by individuals: ",
        "Alterations: ", "Redistribution: ", "Attribution: ");

    private readonly KelvoHubController hub;
    private readonly TextureGraphic characterImage;
    private CharacterModel characterModel;
    private Action? onAccept, onCancel;

    public CharacterLicensePanel(KelvoHubController hub)
    {
        this.hub = hub;
        var card = hub.Rect.Shade("Licence").Owner.AddComponent(this).Rect.Card("Panel", width: 560).Show(true);
        var header = card.Row();
        characterImage = header.Picture(120);
        var info = header.Column().Label();
        license.CharacterInfoText.Subscribe(text => info.Text = text);

        var rows = card.Column(spacing: 8);
        foreach (var property in license.Rows)
        {
            var row = rows.Row();
            var label = row.Label(property.Label);
            property.Text.Subscribe(text => label.Text = text);
            if (property is not CanUsePersonalCommercialProperty personal)
                continue;

            personal.CanUsePersonalCommercialProfitOk.Shows(row.Label("(for profit)"));
            personal.CanUsePersonalCommercialNonProfitOk.Shows(row.Label("(not for profit)"));
        }

        Loading = new LoadingArea(card, "Accept and load", OnAcceptButtonClicked, OnCancelButtonClicked);
    }

    protected LoadingArea Loading { get; }

    public void Init(CharacterModel characterModel, Action? onAccept, Action? onCancel)
    {
        this.characterModel = characterModel;
        this.onAccept = onAccept;
        this.onCancel = onCancel;
        this.Show(true);
        Loading.Init();
        this.StartLoading(LoadUtil.LoadThumbnail(characterModel, characterImage));
        UpdateView();
    }

    public void UpdateView() => license.SetLicenseInfo(characterModel);

    public void OnAcceptButtonClicked()
    {
        Loading.UpdateDownloadProgress(0);
        Load(characterModel);
        onAccept?.Invoke();
    }

    public void OnCancelButtonClicked()
    {
        onCancel?.Invoke();
        Close();
    }

    public void Close()
    {
        characterImage.Clear();
        license.Reset();
        this.Show(false);
    }

    protected virtual void Load(CharacterModel model) => HubModelDeserializer.Instance.LoadCharacterAsync(
        model, LoadingArea.Option, root => OnLoadFinished(model.id, root), Loading.UpdateDownloadProgress, Loading.ShowFailure);

    protected void OnLoadFinished(string? id, SceneObject root)
    {
        Loading.ShowLoadFinish();
        Close();
        hub.Close();
        hub.OnLoadModel(id ?? "", root);
    }
}
