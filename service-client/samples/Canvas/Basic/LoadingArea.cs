/*
 * Runs the button row, progress bar and message at the foot of a card while a model loads. The
 * constructor binds the controls to two models, and the methods then only set values on those. A
 * caller starts with Init, passes progress to UpdateDownloadProgress as it comes, and ends with
 * ShowLoadFinish or ShowFailure.
 */
namespace KelvoSDK.Example;

/// <summary>Says which buttons a panel that loads a model shows.</summary>
public sealed class CharacterLicensePanelModel
{
    public readonly ReactiveBoolProperty AcceptButtonRow = new(), CancelButtonRow = new();
    public readonly ReactiveBoolProperty AcceptButton = new(), RetryButton = new(), LoadingMessageText = new();

    public void ShowAcceptButton()
    {
        AcceptButton.Set(true);
        RetryButton.Set(false);
    }

    public void ShowRetryButton()
    {
        AcceptButton.Set(false);
        RetryButton.Set(true);
    }

    public void ShowLoadingAreaButtons()
    {
        AcceptButtonRow.Set(true);
        CancelButtonRow.Set(true);
    }

    /// <summary>
    /// Hides the columns around the buttons and leaves the choice between Accept and Retry as it
    /// was.
    /// </summary>
    public void HideLoadingAreaButtons()
    {
        AcceptButtonRow.Set(false);
        CancelButtonRow.Set(false);
    }
}

/// <summary>The foot of a panel that loads a model goes from its buttons to a progress bar, to a message, and back.</summary>
public sealed class LoadingArea
{
    private readonly CharacterLicensePanelModel panel = new();
    private readonly ProgressBarModel progressBar = new();

    /// <summary>
    /// Binding does not apply a property's present value, so the message is hidden by hand here,
    /// and Init must run to choose between Accept and Retry.
    /// </summary>
    public LoadingArea(UIRect card, string acceptText, Action onAccept, Action onCancel)
    {
        var buttons = card.Row();
        var cancelRow = buttons.Column();
        var acceptRow = buttons.Column();
        cancelRow.PlainButton("Cancel", onCancel);
        panel.AcceptButtonRow.Shows(acceptRow);
        panel.CancelButtonRow.Shows(cancelRow);
        panel.AcceptButton.Shows(acceptRow.Button(acceptText, onAccept));
        // Retry runs the same action as Accept.
        panel.RetryButton.Shows(acceptRow.Button("Retry", onAccept));
        panel.LoadingMessageText.Shows(card.Label("Loading ...").Show(false));
        progressBar.Shows(card.ProgressBar());
    }

    public static HubModelDeserializerOption Option => new() { MaxCacheCount = 10, DownloadTimeout = 300 };

    public void Init() => panel.ShowAcceptButton();

    public void UpdateDownloadProgress(float progress)
    {
        panel.HideLoadingAreaButtons();
        progressBar.UpdateProgress(progress);
        // At 0.4 the bar stays visible at 0.4. At 1 it is filled, then hidden in favour of the
        // message, which stays until ShowLoadFinish.
        if (progress < 1)
            return;

        progressBar.ProgressBarActive.Set(false);
        panel.LoadingMessageText.Set(true);
    }

    public void ShowLoadFinish()
    {
        panel.ShowLoadingAreaButtons();
        panel.LoadingMessageText.Set(false);
        progressBar.ProgressBarActive.Set(false);
    }

    public void ShowFailure(Exception error)
    {
        // The rows must come back first, because Retry sits in the accept row and would stay
        // hidden with it.
        ShowLoadFinish();
        panel.ShowRetryButton();
        Log.Error(error.Message);
    }
}
