namespace KelvoSDK.Extension.Multiplay.Example;

/// <summary>Loads a model by the id of a multiplay licence, which needs no login.</summary>
public sealed class DownloadLicenseCanvas : UIComponent
{
    private readonly KelvoHubController hub;
    private readonly TextField idField;
    private readonly LoadingArea loading;
    private Action? onAccept, onCancel;

    public DownloadLicenseCanvas(KelvoHubController hub)
    {
        this.hub = hub;

        // It hides the hub's other canvases, which stay as they were left.
        var layer = hub.Rect.Layer("Download licence").Owner.AddComponent(this).Rect.Span(Axis.Y, 0, -64);
        layer.Owner.AddComponent(new ImageGraphic { Color = Ui.Backdrop });
        var card = layer.Card("Panel", width: 520).Show(true);
        card.Heading("Download licence id");
        idField = card.Field("Licence id");
        loading = new LoadingArea(card, "Load", OnAcceptButtonClicked, OnCancelButtonClicked);
    }

    public void Init(Action? onAccept, Action? onCancel)
    {
        this.onAccept = onAccept;
        this.onCancel = onCancel;
        this.Show(true);
        loading.Init();
    }

    public void OnAcceptButtonClicked()
    {
        if (idField.Text is not { Length: > 0 } id)
            return;

        loading.UpdateDownloadProgress(0);
        HubMultiplayModelDeserializer.Instance.LoadCharacterAsync(id, LoadingArea.Option, root =>
        {
            loading.ShowLoadFinish();
            Close();
            hub.Close();
            hub.OnLoadModel(id, root);
            onAccept?.Invoke();
        }, loading.UpdateDownloadProgress, loading.ShowFailure);
    }

    public void OnCancelButtonClicked()
    {
        onCancel?.Invoke();
        Close();
    }

    public void Close() => this.Show(false);
}
