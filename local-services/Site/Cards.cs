/*
 * Builds grids of cards from a query that the caller passes in, so the caller decides which models
 * or photos can appear. Models and Photos both go through Grid, which takes its position from the
 * address, reads one page, turns each item into a card and links to the next page. Words, hearts
 * and links come from the visit, so an instance serves one request.
 */
namespace Kelvo.LocalServices;

/// <summary>Shows models and photos as cards in a grid, one page at a time.</summary>
internal sealed class Cards(Records records, Visit visit)
{
    private const int PageSize = 24;
    /// <summary>
    /// The names differ so that each grid finds its own position in the address and does not take
    /// the other's.
    /// </summary>
    private const string ModelCursor = "max_id", PhotoCursor = "max_photo";

    /// <param name="whenEmpty">What stands in place of an empty grid.</param>
    public Html Models(Func<PageRequest, Page<Model>> read, string whenEmpty) => Grid(read, ModelCursor, Of, whenEmpty);

    public Html Photos(Func<PageRequest, Page<Artwork>> read) =>
        Grid(read, PhotoCursor, Of, visit.Say("No photo has been posted yet.", "投稿された写真はまだありません。"));

    /// <summary>
    /// The id of the list item is the place that the heart's form returns to, so the two must keep
    /// the same pattern. The owner's account is expected to exist.
    /// </summary>
    public Html Of(Model model) => Html.Of($"""
        <li class="card" id="model-{model.Id}">
          <a href="{Pieces.PathOf(model)}">
            {Thumbnail(model.PortraitId, "w600", model.AgeLimit)}
            <strong>{model.Name}</strong>
            {(model.PublishedAt is null ? Pieces.Badge(visit.Say("Private", "非公開")) : Html.Empty)}
          </a>
          <div>{Pieces.Person(records.Accounts.Find(model.OwnerId)!)}{Heart(model)}</div>
        </li>
        """);

    /// <summary>Gives or takes back the viewer's heart, and comes back to this place.</summary>
    public Html Heart(Model model)
    {
        var isHearted = records.Hearts.Has(visit.Viewer, model);
        // The button sends what it is to do, not a plain toggle: a model shown as hearted sends
        // "remove", so sending an outdated page twice asks for the same thing twice.
        return Html.Of($"""
            <form method="post" action="/hearts">
              {visit.AntiForgeryField}
              <input type="hidden" name="character_model_id" value="{model.Id}">
              <input type="hidden" name="next" value="{visit.Address}#model-{model.Id}">
              <button class="heart" name="intent" value="{(isHearted ? "remove" : "add")}"
                aria-pressed="{(isHearted ? "true" : "false")}" title="{visit.Say("Heart", "ハート")}">
                <svg viewBox="0 0 24 24" role="img" aria-label="{visit.Say("Heart", "ハート")}">
                  <path d="M12 20.5C5 15.5 2.5 12 2.5 8.5a5 5 0 0 1 9.5-2 5 5 0 0 1 9.5 2c0 3.5-2.5 7-9.5 12z"/>
                </svg>{model.HeartCount}
              </button>
            </form>
            """);
    }

    /// <summary>
    /// Counts on the photo having at least one medium, as the first one gives the picture.
    /// </summary>
    private Html Of(Artwork photo) => Html.Of($"""
        <li class="card photo">
          <a href="/artworks/{photo.Id}" aria-label="{visit.Say("Photo", "写真")} {Fields.Cut(photo.Caption, 100)}">
            {Thumbnail(records.Artworks.MediaOf(photo)[0].PictureId, "sq600", photo.AgeLimit)}
          </a>
          <div>{Pieces.Person(records.Accounts.Find(photo.OwnerId)!)}</div>
        </li>
        """);

    /// <summary>
    /// Only "normal" shows the picture. Any other limit, such as "r18", puts a label in its place,
    /// and the picture's address is then left out of the page too.
    /// </summary>
    private Html Thumbnail(string? pictureId, string size, string ageLimit) => ageLimit == "normal"
        ? Html.Of($"""<img class="thumbnail" src="{records.Pictures.Of(pictureId).PathOf(size)}" alt="">""")
        : Html.Of($"""<span class="thumbnail">{Pieces.AgeLimit(visit, ageLimit)}</span>""");

    private Html Grid<T>(Func<PageRequest, Page<T>> read, string cursor, Func<T, Html> card, string whenEmpty)
    {
        // Without a number in the address, the first page is asked for with the largest long, so
        // that no id lies above it.
        var page = read(new PageRequest(PageSize, visit.Context.Number(cursor) ?? long.MaxValue));
        // This also answers a cursor with nothing left behind it, not just a list that never had
        // items.
        if (page.Items is [])
            return Html.Of($"<p class='empty'>{whenEmpty}</p>");

        // The holes are filled before the condition is looked at, so they have to work on the last
        // page too, where Next is null and formats as nothing.
        var more = Html.When(page.Next is not null, $"""
            <p class="more"><a class="button quiet" rel="next" href="{visit.QueryWith(cursor, $"{page.Next}")}">
              {visit.Say("See more", "もっと見る")}
            </a></p>
            """);
        // The builder joins a sequence of Html without escaping it again, so the cards arrive as
        // markup.
        return Html.Of($"<ul class='cards'>{page.Items.Select(card)}</ul>{more}");
    }
}
