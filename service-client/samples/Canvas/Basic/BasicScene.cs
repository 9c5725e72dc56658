namespace KelvoSDK.Example;

/// <summary>Puts the basic sample together: a login, a list of models, a licence panel, and the loaded model.</summary>
public static class BasicScene
{
    public static void Build(SampleStage stage)
    {
        var hub = new KelvoHubController(stage.Canvas);
        hub.ErrorReported += stage.Notify;
        var list = new CharacterListMenuCanvas(hub);
        list.LicensePanel = new CharacterLicensePanel(hub);
        hub.LoginCanvas = new LoginCanvas(hub, stage.Configuration, list);

        var main = stage.ModelRoot.AddComponent(new MainSystem(hub, stage.Toolbar));
        stage.Toolbar.Button("Choose a model", () =>
        {
            main.CloseCanvas();
            hub.Open();
        });
        stage.Toolbar.PlainButton("Face front", stage.ModelRoot.AddComponent<ModelRotationController>().Reset);
    }
}

/// <summary>Takes each loaded model below its own object, and shows its view whenever the hub has closed.</summary>
public sealed class MainSystem(KelvoHubController controller, UIRect view) : SceneComponent
{
    public void CloseCanvas() => view.Show(false);

    protected override void OnStarted()
    {
        controller.SetOnLoadHandler((_, model) =>
        {
            view.Show(true);
            ComponentUtil.ReplaceChildren(Owner, model);
        });
        controller.SetOnCancelHandler(() => view.Show(true));
    }
}
