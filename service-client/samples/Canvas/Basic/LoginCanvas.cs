/*
 * Builds the login card and binds its controls to the model, which the controller changes as
 * sign-in proceeds. Clicks go to the controller, and the results come back through the model's
 * properties. Two of these drive navigation: a false IsLoggedIn resets the next screen and reopens
 * the login menu, and a true MenuCanvasOpenState swaps this card for that screen.
 */
namespace KelvoSDK.Example;

/// <summary>Signs the user in, shows the account, and hands over to the sample's next screen.</summary>
public class LoginCanvas : UIComponent
{
    private readonly LoginCanvasController controller;
    private readonly TextField codeInputField;
    private readonly TextureGraphic userIcon;

    public LoginCanvas(KelvoHubController hub, SDKConfiguration configuration, MenuCanvas menuCanvas)
    {
        var model = new LoginCanvasModel();
        controller = new LoginCanvasController(model, hub, configuration);

        var card = hub.Rect.Card("Login", width: 440);
        card.Heading("Kelvo Hub");
        var account = card.Row();
        userIcon = account.Picture(64);
        var username = account.Heading();
        var codeField = card.Column();
        codeField.Label("Authorization code");
        codeInputField = codeField.Field("Code");

        model.CodeField.Shows(codeField);
        model.ConnectButton.Shows(card.Button("Connect to Kelvo Hub", ConnectHub));
        model.LoginButton.Shows(card.Button("Login", OnLoginButtonClicked));
        model.LogoutButton.Shows(card.Button("Logout", Logout));
        model.LoginFailureMessage.Shows(card.Label("Login Failed", color: Ui.Danger));
        model.ConnectionFailureMessage.Shows(card.Label("Connection Failed", color: Ui.Danger));
        model.AccountInformation.Shows(account);
        model.Username.Subscribe(name => username.Text = name);
        model.MenuCanvas.Shows(menuCanvas);
        model.IsLoggedIn.Subscribe(isLoggedIn =>
        {
            if (isLoggedIn)
                return;

            menuCanvas.OnLogOut();
            // This ends up in the controller's Init, which does not set IsLoggedIn again once it
            // is false, so the handler does not call itself forever.
            OpenLoginMenu();
        });
        model.MenuCanvasOpenState.Subscribe(isOpen =>
        {
            // A sign-in may be answered after the canvas is gone, and then nothing must open.
            if (!isOpen || !IsAlive)
                return;

            this.Show(false);
            menuCanvas.Open();
        });
        card.PlainButton("Close", Close);
        card.Owner.AddComponent(this).Show(true);
    }

    public void OpenLoginMenu() => controller.OpenLoginMenu(LoadIcon);

    /// <summary>
    /// Records the menu as the previous view, so Close leads back there and not out of the hub.
    /// </summary>
    public void OpenAccountMenu()
    {
        controller.OpenAccountMenu(LoadIcon);
        this.Show(true);
    }

    /// <summary>
    /// Unlike the two Open methods, this leaves the previous view as it was.
    /// </summary>
    public void Init()
    {
        controller.Init(LoadIcon);
        this.Show(true);
    }

    public void ConnectHub() => controller.ConnectHub(LoadIcon);

    /// <summary>
    /// Has no effect until ConnectHub has led to a browser sign-in that can take the code.
    /// </summary>
    public void OnLoginButtonClicked() => controller.BrowseRegisterCode(codeInputField.Text);

    public void Logout() => controller.Logout();

    public void Close() => controller.Close();

    /// <summary>
    /// Stops the canvas's running tasks first, so an older icon cannot arrive late and replace this
    /// one.
    /// </summary>
    private void LoadIcon(Account account) =>
        this.StartLoading(LoadUtil.LoadThumbnail(account.user_detail.user.icon.sq170, userIcon));
}
