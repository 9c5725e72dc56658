/*
 * Builds the layer that apps share, with the language buttons, the login panel and the error
 * banner, and draws the login state onto it. The controls only call routes; the controller answers
 * with a LoginViewRenderer, which copies the model's state when it is made and writes it to the
 * view in Rendering. The login buttons start with empty captions, so their texts appear with the
 * first rendering and change language with a later one.
 */
using static KelvoSDK.Examples.Core.ExampleViewKey;
using static KelvoSDK.Examples.Core.LoginModel.State;

namespace KelvoSDK.Examples.Core;

/// <summary>Holds an app's panels. What all apps have lies on a layer over those that a derived class adds.</summary>
public class RootView : Component
{
    public readonly LoginView loginView;
    public readonly Message ApiErrorMessage;

    public RootView(UIRect canvas, BaseRoutes routes) : base(canvas.Layer("Top").Show(true))
    {
        var top = (UIRect)Transform;
        var corner = top.Row().Fix(Axis.X, 330, anchor: 1, position: -12, pivot: 1).Fix(Axis.Y, 64, anchor: 1, pivot: 1);
        corner.PlainButton("日本語", () => routes.LocalizeChanged(Translator.Locales.JA));
        corner.PlainButton("English", () => routes.LocalizeChanged(Translator.Locales.EN));
        corner.PlainButton("Account", routes.ShowLoginPanel);
        loginView = new LoginView(top.Shade("Login"), routes);
        ApiErrorMessage = new Message(top.Banner().Rect.ParentRect!);
    }

    /// <summary>
    /// The base constructor makes this layer before a derived one can add its own, so it has to
    /// move to the end of the sibling order afterwards: among four children its index becomes 3.
    /// </summary>
    protected override void OnStarted() => Owner.SiblingIndex = Owner.Parent!.Children.Count - 1;
}

/// <summary>The login panel has the parts for all five states.</summary>
public sealed class LoginView : Component
{
    public readonly IconText accountInfo;
    public readonly LabelCodeField codeField;
    public readonly Button loginButton, logoutButton, loginConnectButton;
    public readonly Message connectionFailureMessageText, loginFailureMessageText;

    public LoginView(UIRect layer, BaseRoutes routes) : base(layer)
    {
        var card = layer.Card("Panel", width: 440).Show(true);
        var header = card.Row();
        header.Column().Heading("Kelvo Hub");
        header.PlainButton("×", routes.CloseLoginPanel).Rect.Width(50);
        accountInfo = new IconText(card.Row()) { Active = false };
        codeField = new LabelCodeField(card.Column(), "Code");
        loginButton = new Button(card.Button("", () => routes.SendAuthorizeCode(codeField.Input)));
        logoutButton = new Button(card.Button("", routes.Logout));
        loginConnectButton = new Button(card.Button("", routes.Login));
        connectionFailureMessageText = new Message(card.Label(color: Ui.Danger));
        loginFailureMessageText = new Message(card.Label(color: Ui.Danger));
    }
}

public sealed class LoginViewRenderer(LoginModel model) : IRenderer
{
    private readonly bool panelActive = model.Active;
    private readonly LoginModel.State state = model.AuthorizationState;
    /// <summary>
    /// This is null until the account has been fetched, which can be later than the state
    /// AUTHORIZED.
    /// </summary>
    private readonly User? user = model.CurrentUser?.user_detail.user;

    public void Rendering(RootView root)
    {
        // A login rendering also clears an error that ApiErrorRenderer has shown.
        root.ApiErrorMessage.Active = false;
        var view = root.loginView;
        view.Active = panelActive;
        view.accountInfo.Active = state == AUTHORIZED && user?.name is not null;
        // Without a name the old text and icon stay in place, but the line above has hidden them.
        if (user is { name: { } name, icon.sq170: var icon })
            view.accountInfo.Set(name, icon);

        view.codeField.Active = state == AUTHORIZATION_CODE_REQUESTED;
        view.codeField.Label.Translate(ViewLoginAuthorizationCode);
        view.loginButton.Translate(ViewLoginLogin).Active = state == AUTHORIZATION_CODE_REQUESTED;
        view.logoutButton.Translate(ViewLoginLogout).Active = state == AUTHORIZED;
        // After CONNECTION_FAILED, for example, this button returns for another try beside the
        // connection message, while the code field and the logout button are hidden.
        view.loginConnectButton.Translate(ViewLoginLoginConnect).Active =
            state is NOT_AUTHORIZED or CONNECTION_FAILED or REQUEST_FAILED;
        view.connectionFailureMessageText.Translate(ViewLoginConnectionFailureMessage).Active = state == CONNECTION_FAILED;
        view.loginFailureMessageText.Translate(ViewLoginLoginFailureMessage).Active = state == REQUEST_FAILED;
    }
}
