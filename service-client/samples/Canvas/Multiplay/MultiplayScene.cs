namespace KelvoSDK.Extension.Multiplay.Example;

/// <summary>Puts the multiplay sample together, and plays the program around it: it shows the model and its licence.</summary>
public static class MultiplayScene
{
    public static void Build(SampleStage stage)
    {
        var hub = new KelvoHubController(stage.Canvas);
        hub.ErrorReported += stage.Notify;
        var list = new CharacterListMenuCanvas(hub);
        list.LicensePanel = new CharacterLicensePanel(hub);
        hub.LoginCanvas = new LoginCanvas(hub, stage.Configuration, list);
        hub.DownloadLicenseCanvas = new DownloadLicenseCanvas(hub);

        var toolbar = stage.Toolbar;
        toolbar.Button("Choose a model", () => Open(hub.Open));
        toolbar.Button("Load by licence", () => Open(hub.OpenDownloadLicenseCanvas));
        var idField = toolbar.Field("Loaded licence").Show(false);
        idField.Rect.Width(380);
        hub.SetOnCancelHandler(() => toolbar.Show(true));
        hub.SetOnLoadHandler((downloadLicenseId, model) =>
        {
            ComponentUtil.ReplaceChildren(stage.ModelRoot, model);
            toolbar.Show(true);
            idField.Show(true).Text = downloadLicenseId;
        });

        void Open(Action open)
        {
            toolbar.Show(false);
            open();
        }
    }
}

/// <summary>This hub reports the id of a download licence with each model, and can also ask for one.</summary>
public sealed class KelvoHubController(UIRect canvas) : KelvoSDK.Example.KelvoHubController(canvas)
{
    public DownloadLicenseCanvas? DownloadLicenseCanvas { get; set; }

    public void OpenDownloadLicenseCanvas() => this.Show(true).DownloadLicenseCanvas?.Init(Cancel, Cancel);
}

public sealed class LoginCanvas(KelvoHubController hub, SDKConfiguration configuration, CharacterListMenuCanvas menuCanvas)
    : KelvoSDK.Example.LoginCanvas(hub, configuration, menuCanvas);

/// <summary>A listed record is all that a licence needs, so no detail is asked for.</summary>
public sealed class CharacterListMenuCanvas(KelvoHubController hub) : KelvoSDK.Example.CharacterListMenuCanvas(hub)
{
    protected override void FetchModel(CharacterModel listed, Action<CharacterModel> onSuccess, Action<ApiErrorFormat> onError) =>
        onSuccess(listed);
}
