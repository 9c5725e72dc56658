namespace KelvoSDK.Examples.MultiplayExample;

/// <summary>The program around the app hears of its results through this.</summary>
public abstract class MultiplayExampleEventHandler : SceneComponent
{
    public abstract void OnDownloadLicenseLoaded(string licenseId);

    public abstract void OnModelLoaded(SceneObject model);

    public abstract void OnLangChanged(Translator.Locales locale);
}

/// <summary>Has the field for a licence's id between the two main buttons, and takes each loaded model.</summary>
public sealed class MainSystem : MultiplayExampleEventHandler
{
    private readonly TextField idField;
    private readonly TextGraphic idLabel, modelSelectionLabel, useLabel;

    private MainSystem(SampleStage stage)
    {
        var routes = new Routes(stage, this);
        modelSelectionLabel = stage.Toolbar.Button("", routes.ShowCharacterModels).Caption();
        idLabel = stage.Toolbar.Label(size: 14);
        idField = stage.Toolbar.Field("Licence id");
        idField.Rect.Width(330);

        // The field also reports a text that is set from code, such as the id of a new licence.
        idField.Changed.AddListener(routes.ChangeDownloadLicenseId);
        useLabel = stage.Toolbar.Button("", routes.UseDownloadLicense).Caption();
    }

    public static void Build(SampleStage stage) =>
        stage.ModelRoot.AddComponent(new MainSystem(stage)).OnLangChanged(Translator.Locales.JA);

    public override void OnDownloadLicenseLoaded(string licenseId) => idField.Text = licenseId;

    public override void OnModelLoaded(SceneObject model) => ComponentUtil.ReplaceChildren(Owner, model);

    public override void OnLangChanged(Translator.Locales locale)
    {
        var isEnglish = locale == Translator.Locales.EN;
        idLabel.Text = isEnglish ? "Download License Id" : "ダウンロードライセンスID";
        modelSelectionLabel.Text = isEnglish ? "Select Model" : "モデル選択";
        useLabel.Text = isEnglish ? "Use Download License" : "ダウンロードライセンスIDで利用";
    }
}
