using Kelvo.Engine.Drawing;

namespace Kelvo.Main.User;

/// <summary>An account as the drawer and the list of accounts show it.</summary>
public sealed class UserViewModel(MainViewModel main, MainModel mainModel, UserModel user) : ViewModel(main.Resources)
{
    public Texture2D? Image => user.image.OrNull();

    public string Name => user.name;

    public string? OrvaneUserId => user.orvaneUserId;

    public bool IsAgreePrivacyPolicy
    {
        get => user.isAgreePrivacyPolicy;
        set => user.isAgreePrivacyPolicy = value;
    }

    public void ShowDeletionConfirmationDialog()
    {
        main.UserToDelete = this;
        main.ActiveOverlay = Overlay.DeleteAccountDataConfirmation;
    }

    /// <summary>Deletes the account's data from this machine. Nobody may be signed in, since the others' indices move.</summary>
    public void Delete()
    {
        mainModel.users.RemoveAll(known => known.id == user.id);
        user.image?.Destroy();
        main.UpdateUsers();
        main.SaveState(true);
        mainModel.ForgetAccount(user.id);
    }

    public void ReloadIcon()
    {
        user.ReloadIcon();
        OnPropertyChanged(nameof(Image));
    }
}
