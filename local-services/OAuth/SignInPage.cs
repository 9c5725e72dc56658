/*
 * Shows the name and password form and handles its post for two callers, which differ only in the
 * onSignedIn that they pass to Submit. Submit checks the name, the length of a new password, the
 * number of attempts and then the account, and the first failure shows the form again with a
 * complaint. Success begins a browser session before the caller's answer is made. Services that
 * are not shared show a text in place of the form.
 */
namespace Kelvo.LocalServices;

/// <summary>
/// Asks for name and password, whoever the browser is signed in as, so that one can change account. It serves the program's
/// sign-in and the site's own.
/// </summary>
internal sealed class SignInPage(ServiceOptions options, Records records)
{
    /// <summary>The site's own sign-in, which goes on to the path in its query field "next".</summary>
    public const string Path = "/oauth/sign-in";

    /// <summary>
    /// Holds for new accounts only. At sign-in a short password goes to Verify like any other.
    /// </summary>
    private const int ShortestPassword = 8;

    /// <summary>
    /// Holds the attempt counts in memory, so the page must live as long as the services: one made
    /// for each request would count from zero.
    /// </summary>
    private readonly SignInGuard guard = new(options, records);

    /// <summary>
    /// Escaping keeps a path with a query of its own in one field: "/a?b=1&amp;c=2" becomes
    /// "%2Fa%3Fb%3D1%26c%3D2".
    /// </summary>
    public static string PathTo(string next) => $"{Path}?next={Uri.EscapeDataString(next)}";

    public static IResult GoOn(Visit visit) => Visit.RedirectWithin(visit.Context.Query("next"));

    public static IResult ShowCode(Visit visit, string code) => visit.Page(
        visit.Say("Your code", "認証コード"),
        Html.Of($"""
            <p>{visit.Say("Copy this code into the program that asked for it.", "このコードをアプリに貼り付けてください。")}</p>
            <p><code>{code}</code></p>
            """),
        Layout.Narrow);

    public IResult Show(Visit visit)
    {
        // The first showing is no error, so it passes 200 in place of Ask's usual 400.
        if (options.IsShared)
            return Ask(visit, "", null, StatusCodes.Status200OK);

        var (title, body) = Html.ReadText("private-sign-in", visit.Language);
        return visit.Page(title, body, Layout.Narrow);
    }

    /// <summary>Signs the browser in and goes on, or asks again and says why.</summary>
    public IResult Submit(Visit visit, Form form, Func<Account, IResult> onSignedIn)
    {
        var name = form["name"] ?? "";
        var password = form["password"] ?? "";
        var isNew = form["intent"] == "create";
        // Stands before the guard, so a mistyped name uses up no attempt.
        if ((isNew ? AccountName.FaultOfNew(name) : AccountName.FaultOf(name)) is { } fault)
            return Ask(visit, name, Explain(visit, fault));

        if (isNew && password.Length < ShortestPassword)
        {
            return Ask(visit, name, visit.Say(
                $"Choose a password of at least {ShortestPassword} characters.", $"パスワードは{ShortestPassword}文字以上にしてください。"));
        }

        // Must come before the password is looked at, since the guard counts attempts under way.
        // The action it gives is kept until the account is certain.
        if (guard.TryCount(AccountName.IdOf(name), isNew, visit.Context.Connection.RemoteIpAddress) is not { } succeed)
        {
            var wait = visit.Say("Too many attempts. Try again in five minutes.", "試行回数が多すぎます。5分後にもう一度お試しください。");
            return Ask(visit, name, wait, StatusCodes.Status429TooManyRequests);
        }

        // Either call gives null on failure. Returning without succeed() leaves the attempt
        // counted.
        if ((isNew ? records.Accounts.Register(name, password) : records.Accounts.Verify(name, password)) is not { } account)
        {
            return Ask(visit, name, isNew
                ? visit.Say("That name is taken.", "この名前はすでに使われています。")
                : visit.Say("The name or the password is wrong.", "名前またはパスワードが違います。"));
        }

        // Takes back a right guess and remembers the address for this name. For a new account it
        // only remembers, so creations stay counted.
        succeed();
        new BrowserSessions(records).Begin(visit.Context, account.Id);
        return onSignedIn(account);
    }

    /// <summary>
    /// The last arm takes in every fault not named above it, so a new kind of fault would read as a
    /// reserved name until it gets an arm.
    /// </summary>
    private static string Explain(Visit visit, NameFault fault) => fault switch
    {
        NameFault.Empty => visit.Say("Enter a name.", "名前を入力してください。"),
        NameFault.TooLong => visit.Say(
            $"A name has at most {AccountName.Longest} characters.", $"名前は{AccountName.Longest}文字までです。"),
        NameFault.Unprintable => visit.Say("The name has a character that cannot be shown.", "名前に表示できない文字が含まれています。"),
        _ => visit.Say("That name is reserved.", "この名前は使用できません。"),
    };

    /// <summary>
    /// The form names no action, so the browser posts to the address it is on, and the OAuth fields
    /// or "next" in the query survive each retry. Both buttons send "intent"; the Enter key acts as
    /// the first, which signs in. The name is filled in again, the password is not.
    /// </summary>
    private static IResult Ask(Visit visit, string name, string? complaint, int status = StatusCodes.Status400BadRequest) =>
        visit.Page(
            visit.Say("Sign in to Kelvo", "Kelvoにログイン"),
            Html.Of($"""
                {Pieces.Complaint(complaint)}
                <form method="post">
                  {visit.AntiForgeryField}
                  <label>{visit.Say("Name", "名前")}
                    <input name="name" value="{name}" autocomplete="username" required autofocus>
                  </label>
                  <label>{visit.Say("Password", "パスワード")}
                    <input name="password" type="password" autocomplete="current-password" required>
                  </label>
                  <button name="intent" value="sign-in">{visit.Say("Sign in", "ログイン")}</button>
                  <button name="intent" value="create" class="quiet">{visit.Say("Create an account", "アカウントを作成")}</button>
                </form>
                <p class="note">{visit.Say(
                    $"New here? Choose a name and a password of at least {ShortestPassword} characters. If you have used Kelvo "
                    + "before, take the same name: your characters are kept under it.",
                    $"はじめての方は、名前と{ShortestPassword}文字以上のパスワードを決めてください。"
                    + "Kelvoを使ったことがある方は、同じ名前にするとキャラクターを引き継げます。")}</p>
                """),
            Layout.Narrow, status);
}
