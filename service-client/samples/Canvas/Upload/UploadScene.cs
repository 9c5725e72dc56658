namespace KelvoSDK.Extension.Upload.Example;

/// <summary>Puts the upload sample together: a login and a form.</summary>
public static class UploadScene
{
    public static void Build(SampleStage stage)
    {
        var hub = new KelvoHubController(stage.Canvas);

        // Opening the hub once more would empty the form, so it covers the button that does.
        hub.Rect.Cover();
        hub.LoginCanvas = new LoginCanvas(hub, stage.Configuration, new UploadCanvas(hub, stage.OpenPage));
        stage.Toolbar.Button("Upload a model", hub.Open);
    }
}

/// <summary>This hub has nothing to report.</summary>
public sealed class KelvoHubController(UIRect canvas) : KelvoSDK.Example.KelvoHubController(canvas);

public sealed class LoginCanvas(KelvoHubController hub, SDKConfiguration configuration, UploadCanvas uploadCanvas)
    : KelvoSDK.Example.LoginCanvas(hub, configuration, uploadCanvas);
