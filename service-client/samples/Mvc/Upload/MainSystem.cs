namespace KelvoSDK.Examples.UploadExample;

/// <summary>The program around the app hears of its results through this.</summary>
public abstract class UploadExampleEventHandler : SceneComponent
{
    public abstract void OnCharacterModelUploaded(CharacterModelDetail model);

    public abstract void OnLangChanged(Translator.Locales locale);
}

/// <summary>Has the main button, and logs the id of each new model.</summary>
public sealed class MainSystem : UploadExampleEventHandler
{
    private readonly TextGraphic createCharacterModelText;

    private MainSystem(SampleStage stage) =>
        createCharacterModelText = stage.Toolbar.Button("", new Routes(stage, this).ShowUploadCharacterModel).Caption();

    public static void Build(SampleStage stage) =>
        stage.ModelRoot.AddComponent(new MainSystem(stage)).OnLangChanged(Translator.Locales.JA);

    public override void OnCharacterModelUploaded(CharacterModelDetail model) => Log.Information(model.character_model.id ?? "");

    public override void OnLangChanged(Translator.Locales locale) =>
        createCharacterModelText.Text = locale == Translator.Locales.EN ? "Submit a character" : "キャラクターを登録";
}
