/*
 * Starts the character-model app on a stage and receives its events. Build makes a MainSystem,
 * whose constructor creates the routes with itself as event handler and fills the toolbar. Build
 * then attaches it to the model root and calls OnLangChanged once. After that, calls come from the
 * routes when the language changes and from LoadedCharacterModelController when a model is loaded.
 */
namespace KelvoSDK.Examples.CharacterModelExample;

/// <summary>The program around the app hears of its results through this.</summary>
public abstract class CharacterModelExampleEventHandler : SceneComponent
{
    public abstract void OnModelLoaded(string modelId, SceneObject model);

    public abstract void OnLangChanged(Translator.Locales locale);
}

/// <summary>Has the three main buttons, and takes each loaded model below its own object.</summary>
public sealed class MainSystem : CharacterModelExampleEventHandler
{
    private readonly TextGraphic selectModelText, licenseCheckText, modelPropertyText;

    private MainSystem(SampleStage stage)
    {
        var routes = new Routes(stage, this);
        // The captions start empty, and OnLangChanged writes them.
        selectModelText = stage.Toolbar.Button("", routes.ShowCharacterModels).Caption();
        licenseCheckText = stage.Toolbar.PlainButton("", routes.ShowLoadedCharacterModel).Caption();
        modelPropertyText = stage.Toolbar.PlainButton("", routes.ShowCharacterModelProperty).Caption();
        stage.Toolbar.PlainButton("↺", stage.ModelRoot.AddComponent<ModelRotationController>().Reset);
    }

    public static void Build(SampleStage stage) =>
        stage.ModelRoot.AddComponent(new MainSystem(stage)).OnLangChanged(Translator.Locales.JA);

    /// <summary>
    /// Owner is the model root, to which Build attached this object; the new model takes the place
    /// of the children there.
    /// </summary>
    public override void OnModelLoaded(string modelId, SceneObject model) => ComponentUtil.ReplaceChildren(Owner, model);

    public override void OnLangChanged(Translator.Locales locale)
    {
        // Any locale other than EN gets the Japanese captions.
        var isEnglish = locale == Translator.Locales.EN;
        selectModelText.Text = isEnglish ? "Select Model" : "モデル選択";
        licenseCheckText.Text = isEnglish ? "License" : "ライセンス";
        modelPropertyText.Text = isEnglish ? "Model Property" : "モデル情報";
    }
}
