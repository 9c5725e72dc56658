namespace KelvoSDK.Extension.Multiplay.Example;

/// <summary>Asks for the id of a multiplay licence, and loads its model.</summary>
public sealed class DownloadLicenseCanvas : LoadingPanel
{
    private readonly TextField idField;

    public DownloadLicenseCanvas(KelvoHubController hub) : base(hub)
    {
        var model = new DownloadLicenseCanvasModel();
        Controller = new DownloadLicenseCanvasController(model, ProgressBar);

        // It hides the hub's other canvases, which stay as they were left.
        var card = hub.Rect.Layer("Download licence").Owner.AddComponent(this).Rect.Cover().Card("Panel", width: 520).Show(true);
        card.Heading("Download licence id");
        idField = card.Field("Licence id");
        AddFoot(card, model, "Load");
    }

    protected override DownloadLicenseCanvasController Controller { get; }

    public void Init(Action? onAccept, Action? onCancel) => Open(onAccept, onCancel);

    public override void OnAcceptButtonClicked()
    {
        if (idField.Text is not { Length: > 0 } id)
            return;

        UpdateDownloadProgress(0);
        Controller.LoadCharacterAsync(id, root =>
        {
            Deliver(id, root);
            OnAccept?.Invoke();
        }, UpdateDownloadProgress, Fail);
    }
}

public sealed class DownloadLicenseCanvasModel : LoadingPanelModel;

/// <summary>Loads a model by the id of a multiplay licence, which needs no login.</summary>
public sealed class DownloadLicenseCanvasController(DownloadLicenseCanvasModel canvasModel, ProgressBarModel progressBar)
    : LoadingPanelController(canvasModel, progressBar)
{
    public void LoadCharacterAsync(
        string licenseId, Action<SceneObject> onSuccess, Action<float> onDownloadProgress, Action<Exception> onError) =>
        HubMultiplayModelDeserializer.Instance.LoadCharacterAsync(licenseId, Option, onSuccess, onDownloadProgress, onError);
}
