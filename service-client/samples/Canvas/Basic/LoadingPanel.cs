/*
 * Gives panels that load a model a common foot and a common course from opening to result. A
 * subclass supplies the Controller and the accept action, builds the foot with AddFoot and starts
 * with Open. It then reports progress and ends with Deliver, which closes panel and hub, or with
 * Fail, which keeps them open for another try.
 */
namespace KelvoSDK.Example;

/// <summary>A panel that loads a model shows the progress in its foot, and hands the model to the hub.</summary>
public abstract class LoadingPanel(KelvoHubController hub) : UIComponent
{
    /// <summary>
    /// The Controller has to work on this same instance, or its progress does not reach the slider
    /// that AddFoot binds.
    /// </summary>
    protected ProgressBarModel ProgressBar { get; } = new();

    protected abstract LoadingPanelController Controller { get; }

    protected Action? OnAccept { get; private set; }

    private Action? OnCancel { get; set; }

    public abstract void OnAcceptButtonClicked();

    public void OnCancelButtonClicked()
    {
        // The callback runs while the panel is still shown.
        OnCancel?.Invoke();
        Close();
    }

    public void UpdateDownloadProgress(float progress)
    {
        Controller.UpdateDownloadProgress(progress);
        // At 1 the message replaces the bar, since ShowLoadingMessage sets the progress back to 0
        // and that hides it.
        if (progress >= 1)
            OnLoading();
    }

    public void OnLoading() => Controller.ShowLoadingMessage();

    public void OnLoadFinished()
    {
        Controller.ShowLoadFinish();
        Close();
        hub.Close();
    }

    public virtual void Close() => this.Show(false);

    protected void AddFoot(UIRect card, LoadingPanelModel model, string acceptText)
    {
        var buttons = card.Row();
        var cancelRow = buttons.Column();
        var acceptRow = buttons.Column();
        cancelRow.PlainButton("Cancel", OnCancelButtonClicked);
        model.AcceptButtonRow.Shows(acceptRow);
        model.CancelButtonRow.Shows(cancelRow);
        model.AcceptButton.Shows(acceptRow.Button(acceptText, OnAcceptButtonClicked));
        model.RetryButton.Shows(acceptRow.Button("Retry", OnAcceptButtonClicked));
        model.LoadingMessageText.Shows(card.Label("Loading ...").Show(false));
        ProgressBar.Shows(card.ProgressBar());
    }

    protected void Open(Action? onAccept, Action? onCancel)
    {
        OnAccept = onAccept;
        OnCancel = onCancel;
        this.Show(true);
        // Brings back Accept when an earlier failure had left Retry showing.
        Controller.Init();
    }

    protected void Deliver(string? id, SceneObject model)
    {
        // Panel and hub close before the handler gets the model, so a handler that opens the hub
        // again is not undone.
        OnLoadFinished();
        hub.OnLoadModel(id ?? "", model);
    }

    protected void Fail(Exception error) => Fail(error.Message);

    protected void Fail(string? message)
    {
        Controller.ShowRetryButton();
        hub.ReportError(message);
    }
}
