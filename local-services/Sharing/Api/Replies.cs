/*
 * Builds the reply records that go to the client out of stored rows. Larger replies nest smaller
 * ones: ModelDetail calls Model, which calls Character, which calls User, and ArtworkDetail calls
 * Artwork, Medium and Contest. The viewer is passed on to the lookups of hearts, models and
 * characters, and the origin is put before picture paths to make whole addresses. Much is looked
 * up anew for each row, so a field added here can cost a query per item of a list.
 */
namespace Kelvo.LocalServices;

/// <summary>Words stored records as the API's, for one viewer and with the address at which they asked.</summary>
internal sealed class Replies(Records records, string origin, Account? viewer)
{
    /// <summary>
    /// Counts from the start of 1970 in UTC, so 0 gives 1970-01-01T00:00:00+00:00 and 86400 the day
    /// after.
    /// </summary>
    public static DateTimeOffset Time(long seconds) => DateTimeOffset.FromUnixTimeSeconds(seconds);

    public static LicenseReply License(License license) =>
        new(license.Id, license.ModelId, license.VersionId, Time(license.ExpiresAt));

    public static PropertyReply Property(ModelVersion version)
    {
        var facts = version.Facts;
        return new(
            version.ModelId, version.Id, facts.SpecVersion, facts.Exporter, facts.Triangles, facts.Meshes, facts.Primitives,
            facts.Morphs, facts.Materials.Count, facts.Textures, facts.Joints,
            new MaterialsReply(facts.Materials, facts.Shadings));
    }

    /// <summary>
    /// The locale, the empty description and the age limit are the same for every account. Only the
    /// user and the accepted policy come from the records.
    /// </summary>
    public AccountReply Account(Account account) =>
        new("en", new UserDetailReply(User(account.Id), "", []), AgeLimit("normal"), records.Accounts.HasAcceptedPolicy(account));

    /// <summary>
    /// Being private is not stored: it means that there is no publication time, so a private
    /// character's JSON also lacks that key.
    /// </summary>
    public CharacterReply Character(Character character) => new(
        character.Id, character.Name, character.PublishedAt is null, Time(character.CreatedAt), TimeOrNull(character.PublishedAt),
        User(character.OwnerId));

    /// <summary>
    /// A website has no stored id. It gets the character's id and its place in the list, so the
    /// second one of character c1 is c1-1, and ids shift when the list changes.
    /// </summary>
    public CharacterDetailReply CharacterDetail(Character character) => new(
        Character(character), character.Description, Fragments.Of(character.Description),
        [.. character.Websites.Select((url, index) => new WebsiteReply($"{character.Id}-{index}", url))]);

    /// <summary>
    /// A model whose version is not found gets null there, which leaves the key out of the JSON.
    /// </summary>
    public ModelReply Model(Model model) => new(
        model.Id, model.Name, model.PublishedAt is null, model.IsDownloadable, model.IsOpenToOthers,
        records.Hearts.Has(viewer, model), Image(model.PortraitId, PictureSize.OfPortrait),
        Image(model.FullBodyId, PictureSize.OfFullBody), Time(model.CreatedAt), model.HeartCount, model.DownloadCount,
        model.UsageCount, model.ViewCount, TimeOrNull(model.PublishedAt), model.Terms,
        [.. model.Tags.Select(tag => new TagReply(tag))], AgeLimit(model.AgeLimit), Character(CharacterOf(model)),
        records.Versions.Find(model.VersionId) is { } version ? Version(version) : null);

    public ModelDetailReply ModelDetail(Model model) => new(
        Model(model), model.Description, Fragments.Of(model.Description), CharacterDetail(CharacterOf(model)),
        records.Personalities.Of(records.Versions.Find(model.VersionId)));

    /// <summary>Names only those of the models in the picture that the viewer may see.</summary>
    public MediumReply Medium(Medium medium) => new(
        medium.Id, "image",
        [
            .. records.Models.Find(medium.ModelIds, viewer).Select(model => new MediumModelReply(
                model.Id, model.CharacterId, CharacterOf(model).Name, model.PublishedAt is null,
                Image(model.PortraitId, PictureSize.OfPortrait))),
        ],
        Image(medium.PictureId, PictureSize.OfArtwork));

    /// <summary>Leaves out the models in its pictures: a list of a hundred photos would name ten thousand.</summary>
    public ArtworkReply Artwork(Artwork artwork)
    {
        var media = records.Artworks.MediaOf(artwork);
        // Indexing is sound because ArtworkStore.Add refuses an artwork without media. MediaOf
        // sorts by position, so this is the picture that the poster named first.
        var first = new SimpleMediumReply("image", Image(media[0].PictureId, PictureSize.OfArtwork));
        return new(
            artwork.Id, media.Count, IsArchived: false, IsHearted: false, Time(artwork.CreatedAt), first, User(artwork.OwnerId),
            AgeLimit(artwork.AgeLimit));
    }

    /// <summary>
    /// An artwork outside any contest has a null slug, for which ContestStore.Find returns null
    /// without a query. The heart count is fixed at 0, in step with IsHearted above.
    /// </summary>
    public ArtworkDetailReply ArtworkDetail(Artwork artwork) => new(
        Artwork(artwork), artwork.Caption, [.. records.Artworks.MediaOf(artwork).Select(Medium)], Fragments.Of(artwork.Caption),
        records.Contests.Find(artwork.ContestSlug) is { } contest ? Contest(contest) : null,
        artwork.CaptureApplicationId is { } id ? new CaptureApplicationReply(id, "Kelvo", origin) : null,
        artwork.ViewCount, HeartCount: 0);

    public ContestReply Contest(Contest contest) => new(
        contest.Slug, contest.Name, Time(contest.StartAt), Time(contest.EndAt), records.Contests.StatusOf(contest),
        Image(contest.PictureId, PictureSize.OfContest));

    private static DateTimeOffset? TimeOrNull(long? seconds) => seconds is { } known ? Time(known) : null;

    /// <summary>
    /// For "r15" this gives IsR18 false, IsR15 true and IsAdult true; for "normal" all three are
    /// false.
    /// </summary>
    private static AgeLimitReply AgeLimit(string limit) => new(limit == "r18", limit == "r15", limit != "normal");

    private static VersionReply Version(ModelVersion version)
    {
        var facts = version.Facts;
        // The arguments go by position and many are integers, so a swap still compiles. Joints
        // come before materials here, but last among the counts in Property.
        return new(
            version.Id, Time(version.CreatedAt), facts.SpecVersion, facts.Triangles, facts.Meshes, facts.Primitives, facts.Morphs,
            facts.Joints, facts.Materials.Count, facts.Textures, version.Size);
    }

    private Character CharacterOf(Model model) => records.Characters.Get(model.CharacterId, viewer);

    private UserReply User(string id)
    {
        // The caller must pass the id of an existing account, since the name is read from it
        // unchecked.
        var account = records.Accounts.Find(id)!;
        // Icon addresses are made from the account's id and not from a picture's, so Picture.None
        // serves only to work out width and height.
        var icon = Sizes(Picture.None, PictureSize.OfIcon, size => PictureService.IconPath(id, size));
        return new UserReply(id, account.MakerId, account.Name, icon);
    }

    private Dictionary<string, ImageReply> Image(string? pictureId, PictureSize[] sizes)
    {
        var picture = records.Pictures.Of(pictureId);
        var original = origin + picture.PathOf(PictureSize.Original);
        var image = Sizes(picture, sizes, picture.PathOf);
        // The original has no doubled size, so one address serves as both, and the measures are
        // the picture's own.
        image[PictureSize.Original] = new ImageReply(original, original, picture.Width, picture.Height);
        return image;
    }

    /// <summary>
    /// Size names become the keys and must differ within one array, since ToDictionary throws on a
    /// duplicate.
    /// </summary>
    private Dictionary<string, ImageReply> Sizes(Picture picture, PictureSize[] sizes, Func<string, string> pathOf) =>
        sizes.ToDictionary(size => size.Name, size => new ImageReply(
            origin + pathOf(size.Name), origin + pathOf(size.Doubled.Name), size.For(picture).Width, size.For(picture).Height));
}
