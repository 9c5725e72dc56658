/*
 * Reads the fields of calls about photos, hands them to the stores and has the call's Replies word
 * the result. Posting takes two steps: AddMedium stores a picture and returns its id, then Add
 * gathers such ids into one artwork.
 */
namespace Kelvo.LocalServices;

/// <summary>Answers the API's calls about photos, their tags and their contests.</summary>
internal sealed class ArtworkHandlers(Records records)
{
    /// <summary>
    /// Lists of photos and contests use this spelling, while CompleteTag keeps the default of
    /// ApiCall.List.
    /// </summary>
    private const string Cursor = "maxId";

    public MediumReply AddMedium(ApiCall call, Form form) => call.Replies.Medium(
        records.Artworks.AddMedium(call.Account, form.RequiredFile("file"), form.List("character_model_ids[]") ?? []));

    public ArtworkDetailReply Add(ApiCall call, Form form) => call.Replies.ArtworkDetail(records.Artworks.Add(
        call.Account,
        new NewArtwork(
            form.List("medium_ids[]") ?? [], form["caption"], form["age_limit"], NullIfEmpty(form["contest_slug"]),
            NullIfEmpty(form["capture_application_id"]))));

    public ArtworkDetailReply Get(ApiCall call) => call.Replies.ArtworkDetail(records.Artworks.Get(call.Id));

    /// <summary>
    /// An unknown user is refused from within the reading of the page, rather than answered with an
    /// empty list.
    /// </summary>
    public ListReply OfUser(ApiCall call) => call.List(
        page => records.Artworks.OwnedBy(records.Accounts.Find(call.Id) ?? throw Refusal.NotFound("user"), page),
        call.Replies.Artwork, Cursor);

    public ListReply CompleteTag(ApiCall call) =>
        call.List(page => records.Tags.BeginningWith(call.Context.Query("prefix") ?? "", page), tag => new TagReply(tag.Name));

    public ListReply Contests(ApiCall call) => call.List(records.Contests.All, call.Replies.Contest, Cursor);

    /// <summary>
    /// A field sent empty counts as not sent. Otherwise an empty contest_slug would be looked up as
    /// a contest.
    /// </summary>
    private static string? NullIfEmpty(string? text) => text is "" ? null : text;
}
