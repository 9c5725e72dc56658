/*
 * Loads a model by a licence id and draws how far the load has come. The controller keeps one
 * state object: SetLicenseId fills in the id, and UseDownloadLicense reads it later. Each change
 * of state goes to onResponse as a new renderer, which writes it into the download panel of
 * MultiplayRootView. A finished model goes to the event handler, not to the view.
 */
using KelvoSDK.Extension.Multiplay;

namespace KelvoSDK.Examples.MultiplayExample;

public sealed class DownloadProgressModel : ApplicationModel
{
    public string DownloadLicenseId = "";
    public float Progress;
}

/// <summary>Loads a model by the id of a licence. The load needs no login; the check here is the app's own.</summary>
public sealed class DownloadProgressController(LoginController login, MultiplayExampleEventHandler? eventHandler)
    : BaseController
{
    private readonly DownloadProgressModel model = new();

    public void SetLicenseId(string licenseId) => model.DownloadLicenseId = licenseId;

    /// <summary>
    /// The id is not stored here. MainSystem puts it in its text field, and the field's change
    /// event brings it back through SetLicenseId.
    /// </summary>
    public void InvokeLicenseLoadedEvent(string licenseId) => eventHandler?.OnDownloadLicenseLoaded(licenseId);

    public void UseDownloadLicense(Action<IRenderer> onResponse) => CheckLogin(login, onResponse, _ =>
    {
        if (model.DownloadLicenseId == "")
            return;

        Show(isActive: true);
        try
        {
            HubMultiplayModelDeserializer.Instance.LoadCharacterAsync(
                model.DownloadLicenseId, new HubModelDeserializerOption { DownloadTimeout = 300 }, OnLoaded, OnProgress, OnError);
        }
        catch (Exception error)
        {
            // An exception thrown by the call itself ends like one reported later, so the panel
            // does not stay open.
            OnError(error);
        }

        void OnLoaded(SceneObject root)
        {
            Show(isActive: false);
            eventHandler?.OnModelLoaded(root);
        }

        void OnProgress(float progress)
        {
            model.Progress = progress;
            // Passes on the present state instead of true, so a report that comes after the end
            // does not open the panel again.
            Show(model.Active);
        }

        void OnError(Exception error)
        {
            // The renderer switches ApiErrorMessage off, so the panel is closed before the error
            // is shown, not after.
            Show(isActive: false);
            ShowError(model, error, onResponse);
        }

        void Show(bool isActive)
        {
            model.Active = isActive;
            onResponse(new DownloadProgressRenderer(model));
        }
    });
}

public sealed class DownloadProgressView(UIRect card) : Component(card)
{
    public readonly Message title = new(card.Heading());
    public readonly ProgressBar downloadProgress = new(card.ProgressBar());
    public readonly Message loadingText = new(card.Label());
}

public sealed class DownloadProgressRenderer(DownloadProgressModel model) : IRenderer
{
    /// <summary>
    /// Both values are copied when the renderer is made, so later changes to the model do not alter
    /// what it draws.
    /// </summary>
    private readonly bool isActive = model.Active;
    private readonly float progress = model.Progress;

    public void Rendering(RootView root)
    {
        root.ApiErrorMessage.Active = false;
        var panels = (MultiplayRootView)root;
        var view = panels.downloadProgressView;
        view.Active = panels.overlay.Active = isActive;
        view.title.Translate(MultiplayExampleViewKey.ViewMultiplayUseDownloadLicense);
        // The bar and the text take turns: 0.4 shows the bar, while 1 shows the loading text until
        // the model is ready and the panel closes.
        view.downloadProgress.Active = progress < 1;
        view.downloadProgress.Value = progress;
        view.loadingText.Translate(ExampleViewKey.ViewCharacterModelDetailLoading).Active = progress >= 1;
    }
}
