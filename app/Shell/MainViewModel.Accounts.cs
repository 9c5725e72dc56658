using System.Collections.Immutable;
using Kelvo.Main.User;
using Kelvo.Util;
using KelvoSDK.Extension.KelvoApp;

namespace Kelvo.Main;

// The accounts known on this machine, and the privacy policy that the signed-in one must have accepted.
public sealed partial class MainViewModel
{
    public ImmutableArray<UserViewModel> Users { get; private set => Set(ref field, value); } = [];

    /// <summary>The account that is signed in.</summary>
    public UserViewModel? User => Users.ElementAtOrDefault(model.selectedUserIndex);

    public UserViewModel? UserToDelete { get; set => Set(ref field, value); }

    public string? LatestPrivacyPolicyUpdateText { get; set => Set(ref field, value); }

    private bool IsPrivacyPolicyDue => User is { IsAgreePrivacyPolicy: false };

    public void UpdateUsers() => Users = [.. model.users.Select(user => new UserViewModel(this, model, user))];

    public void ReloadUserIcons()
    {
        foreach (var user in Users)
            user.ReloadIcon();
    }

    public void UpdatePrivacyPolicyConfirmation()
    {
        if (!IsPrivacyPolicyDue)
            return;

        model.FetchLatestPrivacyPolicyUpdateText(Messages.Translation.KelvoUrlLanguageCode, text =>
        {
            LatestPrivacyPolicyUpdateText = text;
            Ask(Overlay.PrivacyPolicyConfirmation);
        }, error =>
        {
            Ask(Overlay.RetryFetchPrivacyPolicyUpdateText);
            Log.Exception(error);
        });

        // The user may have logged out while the text was on its way, and the question has no way out but an answer.
        void Ask(Overlay question)
        {
            if (IsPrivacyPolicyDue && !IsLoggingIn)
                ActiveOverlay = question;
        }
    }

    /// <summary>The acceptance holds for this run even if the service does not get it.</summary>
    public void AgreePrivacyPolicy()
    {
        User?.IsAgreePrivacyPolicy = true;
        Callback.Run(() => HubKelvoAppApi.PostOrvanePrivacyPolicyAgreementAccept(
            _ => { }, KelvoHubApiUtil.Wrapping("PostOrvanePrivacyPolicyAgreementAccept", error => Log.Exception(error))));
    }
}
