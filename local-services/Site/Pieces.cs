namespace Kelvo.LocalServices;

/// <summary>The small things that several pages show.</summary>
internal static class Pieces
{
    public static string PathOf(Model model) => $"/characters/{model.CharacterId}/models/{model.Id}";

    public static Html Complaint(string? text) => Html.When(text is not null, $"<p class='complaint' role='alert'>{text}</p>");

    /// <param name="address">By default the person's own page.</param>
    public static Html Person(Account account, string? address = null) => Html.Of($"""
        <a class="person" href="{address ?? $"/users/{account.MakerId}"}">
          <img src="{PictureService.IconPath(account.Id, "sq50")}" alt=""><span>{account.Name}</span>
        </a>
        """);

    public static Html Badge(string text) => Html.Of($"<span class='badge'>{text}</span>");

    public static string AgeLimit(Visit visit, string limit) =>
        limit switch { "r15" => "R-15", "r18" => "R-18", _ => visit.Say("All ages", "全年齢") };

    /// <summary>Folds away what is not for all ages, until the reader asks for it.</summary>
    public static Html Veiled(Visit visit, string ageLimit, Html content) => ageLimit == "normal" ? content : Html.Of($"""
        <details><summary>{AgeLimit(visit, ageLimit)} · {visit.Say("Show", "表示する")}</summary>{content}</details>
        """);

    /// <summary>Says what will happen, and asks once more: nothing brings back what is deleted.</summary>
    public static Html DeleteForm(Visit visit, string address, string consequence) => Html.Of($"""
        <details class="delete">
          <summary>{visit.Say("Delete", "削除")}</summary>
          <form method="post" action="{address}">
            {visit.AntiForgeryField}
            <p>{consequence}</p>
            <button>{visit.Say("Delete for good", "完全に削除する")}</button>
          </form>
        </details>
        """);

    /// <summary>A description or a caption, in which web addresses are links.</summary>
    public static Html Words(string text) => Html.When(text != "", $"""
        <p class="words">{Fragments.Of(text).Select(fragment => fragment.Type == "url"
            ? Html.Of($"<a href='{fragment.Body}' rel='nofollow ugc'>{fragment.Body}</a>")
            : Html.Of($"{fragment.Body}"))}</p>
        """);
}
