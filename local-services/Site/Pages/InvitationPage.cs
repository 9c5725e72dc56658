namespace Kelvo.LocalServices;

/// <summary>Turns the web form of an invitation to a room into the link that the program follows.</summary>
internal static class InvitationPage
{
    public static IResult Show(Visit visit)
    {
        string Escaped(string name) => Uri.EscapeDataString(visit.Context.Query(name) ?? "");
        // The order here is the order of the link's path. A missing value becomes an empty text,
        // so the test below catches absent and empty ones alike.
        string[] segments = [Escaped("roomVersion"), Escaped("worldType"), Escaped("regionCode"), Escaped("roomId")];
        if (visit.Context.Query("type") != "world" || segments.Contains(""))
        {
            throw Refusal.Malformed(visit.Say(
                "This invitation is not complete. Ask for the whole link again.", "招待リンクが途中で切れています。もう一度送ってもらってください。"));
        }

        // Escaping turns a slash within a value into %2F, so a value can't add a segment. The
        // pattern wants at least one character: without an assetId the link has no query.
        var link = $"kelvo://world/{string.Join('/', segments)}{(Escaped("assetId") is [_, ..] id ? $"?assetId={id}" : "")}";
        return visit.Page(
            visit.Say("You are invited", "ルームへの招待"),
            Html.Of($"""
                <p>{visit.Say("Somebody would like to take photos with you in Kelvo.", "Kelvoで一緒に撮影しませんか？")}</p>
                <p><a class="button" href="{link}">{visit.Say("Join in Kelvo", "Kelvoで参加する")}</a></p>
                <p class="note">{visit.Say(
                    "If nothing happens, copy this link and paste it into Kelvo's window, outside any text field.",
                    "開かないときは、このリンクをコピーして、Kelvoのウィンドウ（入力欄の外）に貼り付けてください。")}</p>
                <p><code class="copy">{link}</code></p>
                """),
            Layout.Narrow);
    }
}
