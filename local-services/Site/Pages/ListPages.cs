/*
 * Answers the addresses that show models as cards: the front page, the published models, those of
 * a tag, a character or a user, and the viewer's hearts. Most handlers only choose a title, a lead
 * and a function that reads one page of models, and hand these to List, which leaves the cards to
 * a Cards object made for the visit. SetHeart is the one that changes data; it ends in a redirect
 * instead of a page. No state is kept between requests but the shared records.
 */
namespace Kelvo.LocalServices;

/// <summary>The pages that list models, and the heart button that they all have.</summary>
internal sealed class ListPages(Records records)
{
    private const int FrontCount = 6;

    public IResult Front(Visit visit)
    {
        // Cards are made for one visit, since they take the visit as well as the records; don't
        // keep them in a field.
        var cards = new Cards(records, visit);
        var latest = records.Models.Published(new PageRequest(FrontCount)).Items;
        return visit.Page(
            visit.Say("Characters made with Kelvo", "Kelvoで生まれたキャラクター"),
            Html.Of($"""
                <p class="lead">{visit.Say(
                    "Heart a character, and it waits for you in the photo studio. Publish your own, and others can meet it.",
                    "ハートを付けたキャラクターは、撮影スタジオに呼び出せます。自分のキャラクターを公開することもできます。")}</p>
                <ul class="cards">{latest.Select(cards.Of)}</ul>
                <p class="more"><a class="button quiet" href="/models">{visit.Say("All models", "すべてのモデル")}</a></p>
                <h2>{visit.Say("News", "お知らせ")}</h2>
                {NewsPages.Headlines(visit)}
                """),
            Layout.Wide);
    }

    /// <summary>The query may name terms of use that the models must have, as the studio's link does.</summary>
    public IResult Published(Visit visit)
    {
        // Goes through the known terms, not through the query, so other fields are ignored. With
        // modification=allow, terms holds that one pair. A value that no term has, such as
        // modification=x, is kept as a condition too.
        var terms = TermNames.All.Keys.Where(term => visit.Context.Query(term) is not (null or TermsOfUse.NotSet))
            .ToDictionary(term => term, term => visit.Context.Query(term)!);
        var onlyOpen = visit.Context.Query("is_other_users_available") == "1";
        // Puts the active conditions in words for the badges, such as "Alterations: Yes". With
        // none the list is empty, and the line with its "Show all" link is left out.
        var conditions = terms
            .Select(term => $"{visit.Say(TermNames.All[term.Key])}: {visit.Say(TermNames.OfValue(term.Value))}")
            .Concat(onlyOpen ? [visit.Say("Open to others", "他の人も利用できる")] : [])
            .ToList();
        var filter = Html.When(conditions is not [], $"""
            <p class="tags">{conditions.Select(Pieces.Badge)} <a href="/models">{visit.Say("Show all", "すべて表示")}</a></p>
            """);
        return List(
            visit, visit.Say("Published models", "公開されているモデル"), filter,
            page => records.Models.Published(page, terms, onlyOpen: onlyOpen));
    }

    /// <summary>
    /// A model's page links the tag "a/b" as /tags/a%2Fb. It arrives as "a%2Fb" and is looked up as
    /// "a/b". An unknown tag is refused as not found instead of giving an empty list.
    /// </summary>
    public IResult Tagged(Visit visit)
    {
        // The router leaves an escaped slash as it is.
        var tag = visit.Context.Route("name").Replace("%2F", "/", StringComparison.OrdinalIgnoreCase);
        return records.Tags.Has(tag)
            ? List(visit, $"#{tag}", Html.Empty, page => records.Models.Published(page, tag: tag))
            : throw Refusal.NotFound("tag");
    }

    public IResult Character(Visit visit)
    {
        var character = records.Characters.Get(visit.Context.Route("id"), visit.Viewer);
        return List(
            visit, character.Name, Pieces.Words(character.Description), page => records.Models.Of(character, visit.Viewer, page));
    }

    /// <summary>
    /// The address holds the maker id, while models are looked up by the account's own id, so the
    /// account must be found first. The viewer goes along to the models but not to the photos.
    /// </summary>
    public IResult User(Visit visit)
    {
        var user = records.Accounts.FindByMakerId(visit.Context.Route("id")) ?? throw Refusal.NotFound("user");
        var cards = new Cards(records, visit);
        return visit.Page(
            user.Name,
            Html.Of($"""
                <h2>{visit.Say("Models", "モデル")}</h2>
                {cards.Models(page => records.Models.OwnedBy(user.Id, visit.Viewer, page), NoModels(visit))}
                <h2>{visit.Say("Photos", "写真")}</h2>
                {cards.Photos(page => records.Artworks.OwnedBy(user, page))}
                """),
            Layout.Wide);
    }

    public IResult Hearted(Visit visit)
    {
        if (visit.Viewer is not { } viewer)
            return Visit.SignInFirst(visit.Address);

        var lead = visit.Say(
            "You can call these up when shooting alone, and in rooms those with “Avatar use: Yes”.",
            "「ひとりで撮影」に呼び出せます。ルームでは「アバターでの利用」がOKのものだけです。");
        return List(
            visit, visit.Say("Your hearts", "ハートを付けたモデル"), Html.Of($"<p class='lead'>{lead}</p>"),
            page => records.Hearts.Of(viewer, page));
    }

    /// <summary>
    /// Serves both directions of the heart button: the intent "remove" takes the heart away, and
    /// any other value or none adds it.
    /// </summary>
    public IResult SetHeart(Visit visit, Form form)
    {
        // The heart is not set after signing in. The browser only comes back to the page in
        // "next", where the button must be pressed again.
        if (visit.Viewer is not { } viewer)
            return Visit.SignInFirst(form["next"] ?? "/");

        var modelId = form.Required("character_model_id");
        // Removing needs just the id. Adding first gets the model on behalf of the viewer.
        if (form["intent"] == "remove")
            records.Hearts.Remove(viewer, modelId);
        else
            records.Hearts.Add(viewer, records.Models.Get(modelId, viewer));

        // A missing "next", or one that is not a path of this site, leads to the front page.
        return Visit.RedirectWithin(form["next"]);
    }

    private static string NoModels(Visit visit) => visit.Say("There is no model here yet.", "モデルはまだありません。");

    /// <summary>
    /// The read function is passed on uncalled, so that the cards can ask it for the page of
    /// results they need.
    /// </summary>
    private IResult List(Visit visit, string title, Html lead, Func<PageRequest, Page<Model>> read) =>
        visit.Page(title, Html.Of($"{lead}{new Cards(records, visit).Models(read, NoModels(visit))}"), Layout.Wide);
}
