/*
 * Shows the posted photos under banners of the open events, shows one photo with the models in it,
 * and deletes a photo for its viewer. Show offers the delete form only to the owner; that form
 * posts to Delete, which ends on the user's own page. Text, dates and the viewer come from the
 * visit, everything else from the records.
 */
namespace Kelvo.LocalServices;

/// <summary>Shows the posted photos, all together under the running event, and each by itself.</summary>
internal sealed class PhotoPages(Records records)
{
    public IResult List(Visit visit)
    {
        // The first 20 contests are read, and only then are those that are not open left out, so
        // there may be fewer banners or none.
        var banners = records.Contests.All(new PageRequest(20)).Items
            .Where(contest => records.Contests.StatusOf(contest) == ContestStore.Open)
            .Select(contest => Banner(visit, contest));
        var photos = new Cards(records, visit).Photos(records.Artworks.All);
        return visit.Page(visit.Say("Photos", "写真"), Html.Of($"{banners}{photos}"), Layout.Wide);
    }

    public IResult Show(Visit visit)
    {
        var photo = records.Artworks.Get(visit.Context.Route("id"));
        // Owners don't raise the view count of their own photos.
        if (photo.OwnerId != visit.Viewer?.Id)
            records.Artworks.CountView(photo);

        var owner = records.Accounts.Find(photo.OwnerId)!;
        var media = records.Artworks.MediaOf(photo);
        // A photo can have several media, each with its own models, so their ids are joined into
        // one lookup on behalf of the viewer. The result becomes a list because it is used twice
        // below: for the heading, which is left out when it is empty, and for the cards.
        var models = records.Models.Find(media.SelectMany(medium => medium.ModelIds), visit.Viewer).ToList();
        var pictures = media.Select(medium => records.Pictures.Of(medium.PictureId)).Select(picture => Html.Of($"""
            <a class="artwork" href="{picture.PathOf(PictureSize.Original)}">
              <img src="{picture.PathOf("shrinked1200x1200@2x")}" alt="{visit.Say("Photo", "写真")}">
            </a>
            """));
        // Only the pictures are veiled by the age limit; the byline and the caption stay readable.
        var body = Html.Of($"""
            {Pieces.Veiled(visit, photo.AgeLimit, Html.Of($"{pictures}"))}
            <div class="sheet">
              <p class="byline">
                {Pieces.Person(owner)}<span>{visit.Date(Replies.Time(photo.CreatedAt))}</span>
                {(records.Contests.Find(photo.ContestSlug) is { } contest ? Pieces.Badge(contest.Name) : Html.Empty)}
              </p>
              {Pieces.Words(photo.Caption)}
              {(photo.OwnerId == visit.Viewer?.Id ? DeleteForm(visit, photo) : Html.Empty)}
            </div>
            {Html.When(models is not [], $"<h2>{visit.Say("In this photo", "写っているモデル")}</h2>")}
            <ul class="cards">{models.Select(new Cards(records, visit).Of)}</ul>
            """);
        return visit.Page(visit.Say($"A photo by {owner.Name}", $"{owner.Name}の写真"), body, Layout.Wide);
    }

    public IResult Delete(Visit visit, Form form)
    {
        // Signing in leads to the list and not back here, because this address answers only a post
        // and the browser would come back with a get.
        if (visit.Viewer is not { } viewer)
            return Visit.SignInFirst("/artworks");

        // The viewer is passed along with the id, since this method doesn't compare the owner
        // itself.
        records.Artworks.Delete(visit.Context.Route("id"), viewer);
        return Results.Redirect($"/users/{viewer.MakerId}");
    }

    /// <summary>
    /// The address must match the route that SiteService enters for Delete.
    /// </summary>
    private static Html DeleteForm(Visit visit, Artwork photo) => Pieces.DeleteForm(
        visit, $"/artworks/{photo.Id}/delete", visit.Say("It disappears from this site.", "このサイトから消えます。"));

    private Html Banner(Visit visit, Contest contest)
    {
        // One step before the end still lies on the last open day: an event that ends at midnight,
        // as 1 June begins, reads "Open until 31 May".
        var lastDay = visit.Date(Replies.Time(contest.EndAt - 1));
        return Html.Of($"""
            <section class="event">
              <img src="{records.Pictures.Of(contest.PictureId).PathOf("w1200")}" alt="">
              <div>
                {Pieces.Badge(visit.Say($"Open until {lastDay}", $"{lastDay}まで開催"))}
                <h2>{contest.Name}</h2>
                <p>{visit.Say(
                    "Take a photo in the studio, choose “Post to Kelvo Hub”, and pick this event.",
                    "スタジオで写真を撮り、「Kelvo Hubに投稿」でこのイベントを選ぶと参加できます。")}</p>
              </div>
            </section>
            """);
    }
}
