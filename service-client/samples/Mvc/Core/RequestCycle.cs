using KelvoSDK.OAuth;

namespace KelvoSDK.Examples.Core;

/// <summary>A controller changes its model, and answers with a renderer that is made from it.</summary>
public abstract class ApplicationModel
{
    /// <summary>Whether the model's panel is shown.</summary>
    public bool Active;

    public ApiErrorFormat? ApiError;
}

/// <summary>A renderer copies what it shows when it is made, so later changes of the model do not reach it.</summary>
public interface IRenderer
{
    void Rendering(RootView root);
}

/// <summary>Logs a model's error, and shows its message.</summary>
public sealed class ApiErrorRenderer : IRenderer
{
    private readonly string message;

    public ApiErrorRenderer(ApplicationModel model)
    {
        var error = model.ApiError ?? throw new ArgumentException("The model has no error.", nameof(model));
        message = error.message ?? "";
        Log.Error($"{error.code} {message}".Trim());
    }

    public void Rendering(RootView root)
    {
        root.ApiErrorMessage.Active = true;
        root.ApiErrorMessage.Text = message;
    }
}

/// <summary>Every call to the service begins with a check of the login, and may end in an error.</summary>
public abstract class BaseController
{
    public static void CheckLogin(LoginController login, Action<IRenderer> onResponse, Action<Account> onLoggedIn)
    {
        if (!login.IsAuthorized())
            login.OpenLogin(onResponse);

        login.LoginToKelvoHub(onResponse, onLoggedIn);
    }

    protected static void ShowError(ApplicationModel model, ApiErrorFormat error, Action<IRenderer> onResponse)
    {
        model.ApiError = error;
        onResponse(new ApiErrorRenderer(model));
    }

    protected static void ShowError(ApplicationModel model, Exception error, Action<IRenderer> onResponse) =>
        ShowError(model, new ApiErrorFormat { message = error.Message }, onResponse);
}

/// <summary>An app's controls call its routes, which call its controllers and render their answers.</summary>
public abstract class BaseRoutes : SceneComponent
{
    protected BaseRoutes(SampleStage stage)
    {
        Authentication.Instance.Init(stage.Configuration.AuthenticateMetaData);
        LoginController = new LoginController(Authentication.Instance, stage.Configuration);
        Translator.ChangeTo(Translator.Locales.JA);
        stage.Canvas.Owner.AddComponent(this);
    }

    protected LoginController LoginController { get; }

    protected abstract RootView RootView { get; }

    public void Rendering(IRenderer renderer)
    {
        // An answer may come after the scene has been left.
        if (IsAlive)
            renderer.Rendering(RootView);
    }

    public void SendAuthorizeCode(TextField code) => LoginController.SendAuthorizationCode(code.Text);

    public void ShowLoginPanel() => LoginController.OpenLogin(Rendering);

    public void CloseLoginPanel() => LoginController.CloseLogin(Rendering);

    public void Login() => LoginController.Login(Rendering);

    public virtual void Logout() => LoginController.Logout(Rendering);

    public abstract void LocalizeChanged(Translator.Locales locale);

    protected override void OnDestroyed() => LoginController.Stop();
}
