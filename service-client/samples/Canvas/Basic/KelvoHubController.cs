namespace KelvoSDK.Example;

/// <summary>Holds a sample's canvases, and reports a loaded model or a cancel to the program around them.</summary>
public class KelvoHubController : UIComponent
{
    private Action<string, SceneObject>? onLoad;
    private Action? onCancel;

    public KelvoHubController(UIRect canvas) => canvas.Layer("Hub").Owner.AddComponent(this);

    /// <summary>The canvases have no place for an error's text, so the program around them may show it.</summary>
    public event Action<string>? ErrorReported;

    public LoginCanvas? LoginCanvas { get; set; }

    public void SetOnLoadHandler(Action<string, SceneObject> handler) => onLoad = handler;

    public void SetOnCancelHandler(Action handler) => onCancel = handler;

    public void Open()
    {
        this.Show(true);
        LoginCanvas?.OpenLoginMenu();
    }

    public void Close() => this.Show(false);

    public void Cancel()
    {
        Close();
        onCancel?.Invoke();
    }

    public void OnLoadModel(string characterModelId, SceneObject vrmModel) => onLoad?.Invoke(characterModelId, vrmModel);

    /// <summary>Leaving the scene can break a load that is running, which is no error.</summary>
    public void ReportError(string? message)
    {
        if (!IsAlive)
            return;

        Log.Error(message ?? "");
        ErrorReported?.Invoke(message ?? "");
    }
}
