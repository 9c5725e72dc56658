using Kelvo.Engine.Vrm;

namespace KelvoSDK.Examples.ArtworkExample;

/// <summary>The program around the app hears of a change of language through this.</summary>
public abstract class ArtworkExampleEventHandler : SceneComponent
{
    public abstract void OnLangChanged(Translator.Locales locale);
}

/// <summary>Has the two main buttons, and the switch that keeps posts from being sent.</summary>
public sealed class MainSystem : ArtworkExampleEventHandler
{
    private readonly TextGraphic showArtworksText, createArtworkText;

    private MainSystem(SampleStage stage)
    {
        var routes = new Routes(stage, this);
        showArtworksText = stage.Toolbar.Button("", routes.ShowArtworks).Caption();
        createArtworkText = stage.Toolbar.Button("", routes.ShowArtworkCreateMenu).Caption();
        var simulation = stage.Toolbar.CheckBox("Upload Simulation");
        simulation.IsOn = routes.UploadSimulation;
        simulation.Changed.AddListener(isOn => routes.UploadSimulation = isOn);
        stage.ModelRoot.AddComponent<Blockman>();
    }

    public static void Build(SampleStage stage) =>
        stage.ModelRoot.AddComponent(new MainSystem(stage)).OnLangChanged(Translator.Locales.JA);

    public override void OnLangChanged(Translator.Locales locale)
    {
        var isEnglish = locale == Translator.Locales.EN;
        showArtworksText.Text = isEnglish ? "Your media" : "写真一覧";
        createArtworkText.Text = isEnglish ? "Upload media" : "写真を投稿";
    }
}

/// <summary>Stands the figure of boxes below its object, so that there is something to photograph.</summary>
public sealed class Blockman : SceneComponent
{
    protected override void OnStarted()
    {
        var model = VrmImporter.Parse(SampleStage.ReadBlockman()).Load();
        model.SetParent(Owner);
        VrmImporter.ShowMeshes(model);
    }
}
