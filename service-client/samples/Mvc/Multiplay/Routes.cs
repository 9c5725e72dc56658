/*
 * Builds the controllers and the root view of the multiplay app, and offers the methods that its
 * buttons and text field call. Most of these hand Rendering to a controller, which answers with
 * renderers for the root view. One download controller serves both halves: the detail controller
 * reports a new licence through it, and UseDownloadLicense loads by the id it holds.
 */
using KelvoSDK.Examples.CharacterModelExample;

namespace KelvoSDK.Examples.MultiplayExample;

/// <summary>These are the routes of the multiplay app.</summary>
public sealed class Routes : ModelListRoutes
{
    private readonly MultiplayExampleEventHandler? eventHandler;
    private readonly AccountCharacterModelDetailController ownModel = new();
    private readonly DownloadProgressController download;

    public Routes(SampleStage stage, MultiplayExampleEventHandler? eventHandler) : base(stage)
    {
        this.eventHandler = eventHandler;
        // Made before Detail, which takes it as an argument.
        download = new DownloadProgressController(LoginController, eventHandler);
        Detail = new CharacterModelDetailController(LoginController, Models, ownModel, download);
        RootView = new MultiplayRootView(stage.Canvas, this);
        // Matches the JA locale that MainSystem.Build gives to OnLangChanged, so the panels and
        // the toolbar start in one language.
        Translator.Lang = new JaMultiplayEx();
    }

    /// <summary>
    /// The narrow return type lets CreateDownloadLicense be called below without a cast.
    /// </summary>
    protected override CharacterModelDetailController Detail { get; }

    protected override RootView RootView { get; }

    public void CreateDownloadLicense() => Detail.CreateDownloadLicense(Rendering);

    public void ChangeDownloadLicenseId(string licenseId) => download.SetLicenseId(licenseId);

    public void UseDownloadLicense() => download.UseDownloadLicense(Rendering);

    public void HideDownloadModel() => ownModel.Close(Rendering);

    public override void LocalizeChanged(Translator.Locales locale)
    {
        Translator.ChangeTo<JaMultiplayEx, EnMultiplayEx>(locale);
        // The toolbar's labels do not use the Translator, so the handler has to change them
        // itself.
        eventHandler?.OnLangChanged(locale);
    }
}

/// <summary>
/// DownloadProgressRenderer casts the root view to this type, so Routes has to supply this one.
/// </summary>
public sealed class MultiplayRootView : ModelListRootView
{
    public readonly AccountCharacterModelDetailView accountCharacterModelView;
    public readonly DownloadProgressView downloadProgressView;

    public MultiplayRootView(UIRect canvas, Routes routes)
        : base(canvas, routes, routes.CreateDownloadLicense, MultiplayExampleViewKey.ViewMultiplayCreateDownloadLicense)
    {
        accountCharacterModelView = new(canvas.Card("Own model", width: 560), routes);
        downloadProgressView = new(canvas.Card("Download", width: 480));
    }
}
