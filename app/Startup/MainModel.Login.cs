/*
 * Runs a login as a chain of callbacks, in which each step starts the next or ends the attempt
 * through one of the four handlers. The stored token and the browser sign-in differ only at the
 * start and meet in PrepareUser. Failures before that point go to onAuthorizeFailed, later ones to
 * onPrepareFailed. The model stays untouched until Restore, which makes the account the selected
 * one before its icon is fetched.
 */
using Kelvo.Backend;
using Kelvo.Engine.Drawing;
using Kelvo.Main.User;
using Kelvo.Util;
using KelvoSDK;
using KelvoSDK.Extension.Backend;
using KelvoSDK.Extension.KelvoApp;
using KelvoSDK.OAuth;

namespace Kelvo.Main;

// Logging in and out. The services must have been found first.
public sealed partial class MainModel
{
    /// <summary>
    /// Handed back to each callback, so that one set of handlers can serve both ways of logging in.
    /// </summary>
    public enum AuthorizeType
    {
        AuthorizeWithExistAccount = 0,
        AuthorizeWithoutExistAccount = 1,
    }

    /// <summary>Logs in with the stored token. Exactly one of the callbacks runs.</summary>
    public void AuthorizeWithExistAccount(
        Action<AuthorizeType> onSucceeded, Action<AuthorizeType> onUpdateRequired,
        Action<AuthorizeType, string?, Exception?> onAuthorizeFailed, Action<AuthorizeType, Exception?> onPrepareFailed) =>
        new AuthorizeJob(
                this, AuthorizeType.AuthorizeWithExistAccount, onSucceeded, onUpdateRequired, onAuthorizeFailed, onPrepareFailed)
            .UseStoredToken();

    /// <summary>Lets the user sign in. Exactly one of the callbacks runs.</summary>
    public void AuthorizeWithoutExistAccount(
        Action<AuthorizeType> onSucceeded, Action<AuthorizeType> onUpdateRequired,
        Action<AuthorizeType, string?, Exception?> onAuthorizeFailed, Action<AuthorizeType, Exception?> onPrepareFailed) =>
        new AuthorizeJob(
                this, AuthorizeType.AuthorizeWithoutExistAccount, onSucceeded, onUpdateRequired, onAuthorizeFailed,
                onPrepareFailed)
            .AskUser();

    /// <summary>Deletes the stored token. The account's characters stay in memory until the next login replaces them.</summary>
    public void Logout()
    {
        Callback.Run(Authentication.Instance.Logout);
        // Outdates a load that is still running, so its late result cannot become the editor after
        // the logout.
        AbandonEditorRequest();
        SetAssetStorage(null);
        characters.ForEach(character => character.Abandon());
        // With no user selected, a save copies this account from its stored record and no longer
        // from the characters in memory.
        selectedUserIndex = -1;
        AndroidPlugin.RemoveAllInternalBrowserCookiesAsync();
    }

    /// <summary>One attempt to log in: token, back-end, title data, account, stored characters and icon, in this order.</summary>
    private sealed class AuthorizeJob(
        MainModel model, AuthorizeType type, Action<AuthorizeType> onSucceeded, Action<AuthorizeType> onUpdateRequired,
        Action<AuthorizeType, string?, Exception?> onAuthorizeFailed, Action<AuthorizeType, Exception?> onPrepareFailed)
    {
        public void UseStoredToken() => Authentication.Instance.AuthorizeWithExistAccount(isValid =>
        {
            // A token that is merely invalid gives neither reason nor error; only an exception
            // brings an error along.
            if (isValid)
                PrepareUser();
            else
                onAuthorizeFailed(type, null, null);
        }, error => onAuthorizeFailed(type, null, new InvalidOperationException("認証時に例外が発生しました", error)));

        public void AskUser() => Callback.Report(() => model.signIn!.Start((isSignedIn, reason) =>
        {
            if (isSignedIn)
                PrepareUser();
            else
                GiveUp(reason, null);
        }), () => { }, error => GiveUp(null, new InvalidOperationException("ブラウザ認証時に例外が発生しました", error)));

        private void GiveUp(string? reason, Exception? error)
        {
            // Removes a browser sign-in that is still open before the failure is reported.
            BrowserAuthorize.Current?.Owner.Destroy();
            onAuthorizeFailed(type, reason, error);
        }

        /// <summary>
        /// The steps are nested because the answer may come after the outer one has returned, when
        /// it can no longer catch what the callback throws.
        /// </summary>
        private void PrepareUser() => Step(() => HubBackendApi.PostBackendUser(
            backendUser => Step(() => EnterBackend(backendUser?.custom_id)),
            error => Fail($"The custom id for the back-end could not be had, {KelvoHubApiUtil.Describe(error)}")));

        private void EnterBackend(string? customId)
        {
            if (string.IsNullOrEmpty(customId))
                Fail("The sharing service gave no custom id for the back-end.");
            else
                BackendClient.Login(customId, ReadTitleData, error => Fail(error.Report));
        }

        private void ReadTitleData(BackendLogin login) => Step(() => BackendUserModel.GetBackendTitleData(titleData =>
        {
            // Checked before the account is read, so a required update ends the login with the
            // model's state unchanged.
            if (titleData.updateRequired)
                onUpdateRequired(type);
            else
                ReadAccount(login);
        }, error => onPrepareFailed(type, error)));

        private void ReadAccount(BackendLogin login) => Step(() => HubKelvoAppApi.GetAccount(
            account => Step(() => FetchUserIcon(Restore(account, login), account.user_detail.user.icon.sq170.url)),
            error => Fail($"アカウント情報の取得に失敗しました, {KelvoHubApiUtil.Describe(error)}")));

        private UserModel Restore(KelvoAccount account, BackendLogin login)
        {
            var remote = account.user_detail.user;
            // The id is the key of the stored record, so a login without one cannot go on; the
            // exception reaches onPrepareFailed through the Step in ReadAccount.
            if (string.IsNullOrEmpty(remote.id))
                throw new InvalidDataException("The account has no user id.");

            var user = model.RestoreUser(remote.id, remote.name ?? "");
            user.backendId = Present(login.PlayerId, "The back-end gave no player id.");
            user.orvaneUserId = Present(remote.orvane_user_id, "orvane user ID の取得に失敗しました, orvane_user_id がnullまたは空文字です");
            user.isAgreePrivacyPolicy = account.is_user_privacy_policy_accepted;
            return user;

            // A missing id is logged and becomes null, and the login continues, unlike the missing
            // user id above.
            static string? Present(string? id, string complaint)
            {
                if (!string.IsNullOrEmpty(id))
                    return id;

                Log.Error(complaint);
                return null;
            }
        }

        /// <summary>
        /// The icon is part of the login: a null address becomes an empty one, which Uri rejects,
        /// and that ends in onPrepareFailed just as a failed download or decoding does.
        /// </summary>
        private void FetchUserIcon(UserModel user, string? url) => model.Fetch(
            url, result => Picture.Decode(result.ThrowIfFailed().Body), icon => Step(() => Finish(user, icon)),
            error => onPrepareFailed(type, new InvalidOperationException("ユーザアイコン取得に失敗しました", error)));

        private void Finish(UserModel user, Picture icon)
        {
            // RestoreUser carries the picture over from the user it replaces, so a repeated login
            // finds the old texture here and must free it before the reference is overwritten.
            user.image?.Destroy();
            user.image = new Texture2D(icon, hasMipmaps: true) { Wrap = TextureWrap.Clamp };
            onSucceeded(type);
        }

        /// <summary>A step that throws must end the login too, or the user would wait for ever.</summary>
        private void Step(Action step) => Callback.Report(step, () => { }, error => onPrepareFailed(type, error));

        /// <summary>
        /// The cause goes only to the log, and the handler gets null, whereas Step passes on its
        /// exception.
        /// </summary>
        private void Fail(string cause)
        {
            Log.Error(cause);
            onPrepareFailed(type, null);
        }
    }
}
