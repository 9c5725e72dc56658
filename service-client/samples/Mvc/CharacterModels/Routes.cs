/*
 * Puts the character-model app together: the constructor creates the controllers, joins them and
 * builds the panels on top. The routes for the list and the licence panel are inherited from
 * ModelListRoutes; those added here serve the download, the loaded model and its property. They
 * pass the Rendering callback to a controller, which answers with a renderer for
 * CharacterModelRootView.
 */
namespace KelvoSDK.Examples.CharacterModelExample;

/// <summary>These are the routes of the character-model app.</summary>
public sealed class Routes : ModelListRoutes
{
    private readonly CharacterModelExampleEventHandler? eventHandler;
    private readonly CharacterModelDownloadController download = new();
    private readonly CharacterModelPropertyController property;
    private readonly LoadedCharacterModelController loaded;

    public Routes(SampleStage stage, CharacterModelExampleEventHandler? eventHandler) : base(stage)
    {
        this.eventHandler = eventHandler;
        // The order matters: loaded needs property, Detail needs loaded, and the views come last
        // because they take their routes from this object. Models already exists, as the base
        // constructor made it.
        property = new CharacterModelPropertyController(LoginController);
        loaded = new LoadedCharacterModelController(property, eventHandler);
        Detail = new CharacterModelDetailController(LoginController, Models, download, loaded);
        RootView = new CharacterModelRootView(stage.Canvas, this);
    }

    /// <summary>
    /// The override narrows the type, so UseCharacterModel can be called without a cast.
    /// </summary>
    protected override CharacterModelDetailController Detail { get; }

    protected override RootView RootView { get; }

    public void UseCharacterModel() => Detail.UseCharacterModel(Rendering);

    /// <summary>
    /// The button for this shows only while the panel asks whether to begin. The choice stays
    /// stored in Detail until another replaces it or it is cleared there.
    /// </summary>
    public void HideDownloadModel() => download.Close(Rendering);

    public void ShowLoadedCharacterModel() => loaded.ShowLoadedCharacterModel(Rendering);

    public void ShowCharacterModelProperty() => property.ShowCharacterModelProperty(Rendering);

    public void HideCharacterModelProperty() => property.HideCharacterModelProperty(Rendering);

    public override void LocalizeChanged(Translator.Locales locale)
    {
        Translator.ChangeTo(locale);
        eventHandler?.OnLangChanged(locale);
    }
}

public sealed class CharacterModelRootView : ModelListRootView
{
    public readonly CharacterModelDownloadView characterModelDownloadView;
    public readonly CharacterModelPropertyView characterModelPropertyView;

    public CharacterModelRootView(UIRect canvas, Routes routes)
        : base(canvas, routes, routes.UseCharacterModel, ExampleViewKey.ViewCharacterModelDetailModelUse)
    {
        // The base constructor has run by now, so both cards are created after the overlay. The
        // licence panel's accept button and the one in the download panel call the same route.
        characterModelDownloadView = new(canvas.Card("Download", width: 560), routes);
        characterModelPropertyView = new(canvas.Card("Property", width: 760), routes);
    }
}
