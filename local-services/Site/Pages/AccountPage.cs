/*
 * Makes the settings page for the viewer and signs the browser out. Show sends a visitor who is
 * not signed in to do so first, with this address to come back to; otherwise it sets the account's
 * form above a grid that Cards reads from the viewer's own models. That form posts to the address
 * for signing out, and SignOut ends the session and goes to the home page.
 */
namespace Kelvo.LocalServices;

/// <summary>Shows whom the browser is signed in as, with all that they have uploaded, and signs it out.</summary>
internal sealed class AccountPage(Records records)
{
    public IResult Show(Visit visit)
    {
        if (visit.Viewer is not { } viewer)
            return Visit.SignInFirst(visit.Address);

        var noModels = visit.Say(
            "In Kelvo, share a character and choose “Publish a character on Kelvo Hub”. It is private at first.",
            "Kelvoの共有から「Kelvo Hubでキャラクターを公開する」を選ぶと、ここに表示されます。公開するまでは非公開です。");
        // The whole body is built here, and the grid's query runs while the string is put
        // together.
        var body = Html.Of($"""
            <form class="sheet account" method="post" action="/settings/sign-out">
              {visit.AntiForgeryField}
              {Pieces.Person(viewer)}
              <p class="note">{visit.Say(
                  "Kelvo keeps your characters under this name, so it cannot be changed.",
                  "キャラクターはこの名前に結び付けて保存されるため、名前は変更できません。")}</p>
              <button class="quiet">{visit.Say("Sign this browser out", "このブラウザからログアウト")}</button>
            </form>
            <h2>{visit.Say("Your models", "自分のモデル")}</h2>
            {new Cards(records, visit).Models(page => records.Models.OwnedBy(viewer.Id, viewer, page), noModels)}
            """);
        return visit.Page(visit.Say("Account settings", "アカウント設定"), body, Layout.Wide);
    }

    /// <summary>
    /// Asks for no viewer, since End works from this browser's cookie alone.
    /// </summary>
    public IResult SignOut(Visit visit, Form form)
    {
        new BrowserSessions(records).End(visit.Context);
        return Results.Redirect("/");
    }
}
