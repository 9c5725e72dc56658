namespace KelvoSDK.Example;

/// <summary>Says which buttons a panel that loads a model shows.</summary>
public abstract class LoadingPanelModel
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

    public void HideLoadingAreaButtons()
    {
        AcceptButtonRow.Set(false);
        CancelButtonRow.Set(false);
    }
}

/// <summary>Takes the foot of a panel from its buttons to a progress bar, to a message, and back.</summary>
public abstract class LoadingPanelController(LoadingPanelModel panelModel, ProgressBarModel progressBar)
{
    protected static HubModelDeserializerOption Option => new() { MaxCacheCount = 10, DownloadTimeout = 300 };

    public void Init() => panelModel.ShowAcceptButton();

    /// <summary>The rows stay hidden until the load has ended.</summary>
    public void ShowAcceptButton()
    {
        panelModel.HideLoadingAreaButtons();
        panelModel.ShowAcceptButton();
    }

    public void ShowRetryButton()
    {
        ShowLoadFinish();
        panelModel.ShowRetryButton();
    }

    public void UpdateDownloadProgress(float progress)
    {
        panelModel.HideLoadingAreaButtons();
        progressBar.UpdateProgress(progress);
    }

    public void ShowLoadingMessage()
    {
        UpdateDownloadProgress(0);
        panelModel.LoadingMessageText.Set(true);
    }

    public void ShowLoadFinish()
    {
        panelModel.ShowLoadingAreaButtons();
        panelModel.LoadingMessageText.Set(false);
        progressBar.ProgressBarActive.Set(false);
    }
}
