/*
 * Turns API calls into calls on the character, model, version and heart stores, and their rows
 * into replies. Each handler passes the calling account on, and the stores decide what it may see
 * or change. Form fields become change records through CharacterChangeIn and ModelChangeIn, where
 * a field that was not sent should arrive as null and so leave its column alone.
 */
namespace Kelvo.LocalServices;

/// <summary>Answers the API's calls about characters, models and hearts.</summary>
internal sealed class ModelHandlers(Records records)
{
    public ListReply OwnCharacters(ApiCall call) =>
        call.List(page => records.Characters.OwnedBy(call.Account, page), call.Replies.Character);

    public ListReply OwnModels(ApiCall call) =>
        call.List(page => records.Models.OwnedBy(call.Account.Id, call.Account, page), call.Replies.Model);

    public CharacterDetailReply GetCharacter(ApiCall call) =>
        call.Replies.CharacterDetail(records.Characters.Get(call.Id, call.Account));

    /// <summary>
    /// The empty prefix reads plain "name" here, whereas a model's form holds the character's
    /// fields as "character_name" and so on.
    /// </summary>
    public CharacterDetailReply UpdateCharacter(ApiCall call, Form form) =>
        call.Replies.CharacterDetail(records.Characters.Update(call.Id, call.Account, CharacterChangeIn(form, "")));

    /// <summary>
    /// The character is fetched with the viewer, so a hidden one refuses the call instead of giving
    /// an empty list.
    /// </summary>
    public ListReply ModelsOfCharacter(ApiCall call) => call.List(
        page => records.Models.Of(records.Characters.Get(call.Id, call.Account), call.Account, page), call.Replies.Model);

    /// <summary>
    /// With a null character the store makes a new one, named by "character_name".
    /// </summary>
    public ModelDetailReply AddCharacter(ApiCall call, Form form) =>
        call.Replies.ModelDetail(records.Models.Add(call.Account, null, ModelChangeIn(form)));

    /// <summary>
    /// Get also finds somebody else's published character; it is ModelStore.Add that refuses to add
    /// to it.
    /// </summary>
    public ModelDetailReply AddModel(ApiCall call, Form form) => call.Replies.ModelDetail(
        records.Models.Add(call.Account, records.Characters.Get(call.Id, call.Account), ModelChangeIn(form)));

    public ModelDetailReply GetModel(ApiCall call) => call.Replies.ModelDetail(records.Models.Get(call.Id, call.Account));

    public ModelDetailReply UpdateModel(ApiCall call, Form form) =>
        call.Replies.ModelDetail(records.Models.Update(call.Id, call.Account, ModelChangeIn(form)));

    public ModelDetailReply AddVersion(ApiCall call, Form form)
    {
        // Ownership is settled here because the version store does not ask. A term that was not
        // sent becomes NotSet, which Pack leaves out. A flag counts only when its text is exactly
        // "true".
        records.Versions.Add(records.Models.GetOwn(call.Id, call.Account), form.RequiredFile("model_file"), new VendorNotes
        {
            Terms = TermsOfUse.Choices.Keys.ToDictionary(
                term => term, term => form[$"vendor_specified_{term}"] ?? TermsOfUse.NotSet),
            AttachedItems = form.List("attached_items[]") ?? [],
            IsDownloadProtected = form["is_vendor_protected_download"] == "true",
            IsForbiddenToOthers = form["is_vendor_forbidden_use_by_others"] == "true",
        });
        // The model is read afresh, since the one fetched above still has the earlier VersionId.
        return GetModel(call);
    }

    /// <summary>
    /// A visible model without an upload has a null VersionId, for which Find gives null, and so is
    /// refused as well.
    /// </summary>
    public PropertyReply GetProperty(ApiCall call) => Replies.Property(
        records.Versions.Find(records.Models.Get(call.Id, call.Account).VersionId) ?? throw Refusal.NotFound("model file"));

    public List<ModelReply> GetModels(ApiCall call, Form form) => [.. Batch(call, form).Select(call.Replies.Model)];

    /// <summary>
    /// Models without a version drop out, so the reply can be shorter than the list of ids.
    /// </summary>
    public List<PropertyReply> GetProperties(ApiCall call, Form form) =>
        Batch(call, form).Select(model => records.Versions.Find(model.VersionId)).OfType<ModelVersion>()
            .Select(Replies.Property).ToList();

    /// <summary>
    /// PickedAt has a value here because the StaffPicks query asks for it.
    /// </summary>
    public ListReply StaffPicks(ApiCall call) => call.List(
        records.Models.StaffPicks, model => new StaffPickReply(call.Replies.Model(model), Replies.Time(model.PickedAt!.Value)));

    public ListReply Hearted(ApiCall call)
    {
        // Without the query parameter the term is NotSet, which Pack drops, so the filter lets all
        // terms through.
        var terms = new Dictionary<string, string>
        {
            [TermsOfUse.AvatarUse] = call.Context.Query(TermsOfUse.AvatarUse) ?? TermsOfUse.NotSet,
        };
        return call.List(page => records.Hearts.Of(call.Account, page, terms), call.Replies.Model);
    }

    public EmptyReply AddHeart(ApiCall call, Form form)
    {
        records.Hearts.Add(call.Account, records.Models.Get(form.Required("character_model_id"), call.Account));
        return new EmptyReply();
    }

    /// <summary>
    /// The model is not looked up, so a heart can be taken back even while its model is withdrawn.
    /// </summary>
    public EmptyReply RemoveHeart(ApiCall call, Form form)
    {
        records.Hearts.Remove(call.Account, call.Id);
        return new EmptyReply();
    }

    private static CharacterChange CharacterChangeIn(Form form, string prefix) =>
        new(form[$"{prefix}name"], form[$"{prefix}description"], form.List($"{prefix}websites[]"));

    /// <summary>
    /// Terms and IsPublished stay null, so these forms change neither.
    /// </summary>
    private static ModelChange ModelChangeIn(Form form) => new()
    {
        Name = form["name"],
        Description = form["description"],
        Portrait = form.File("portrait_image"),
        FullBody = form.File("full_body_image"),
        AgeLimit = form["age_limit"],
        Tags = form.List("tags[]"),
        Character = CharacterChangeIn(form, "character_"),
    };

    private IEnumerable<Model> Batch(ApiCall call, Form form) => records.Models.Find(form.List("ids[]") ?? [], call.Account);
}
