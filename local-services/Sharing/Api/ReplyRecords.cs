/*
 * Gives the API's replies their JSON shape. ApiRoutes serializes them inside its envelope and
 * leaves out nulls, so renaming a member changes what the client reads, and a nullable member may
 * be missing altogether. Replies, Fragments and the handlers fill them by position, so a change of
 * order must be made there too. Sizes maps the name of a picture size to its addresses and
 * measures.
 */
using Sizes = System.Collections.Generic.IReadOnlyDictionary<string, Kelvo.LocalServices.ImageReply>;

namespace Kelvo.LocalServices;

// The API's records as the client reads them. Their members' names, in snake case, are the keys.

internal sealed record ListReply(IReadOnlyList<object> Items, LinkReply? Next);

/// <summary>
/// ApiCall.List fills this with the path and query of the next page, without the origin. On the
/// last page there is no link at all.
/// </summary>
internal sealed record LinkReply(string Href);

/// <summary>
/// Serializes as an empty object, so the envelope still has its data key, which a null result would
/// lose.
/// </summary>
internal sealed record EmptyReply;

/// <summary>
/// Width and Height measure the picture behind Url, not the larger one behind Url2x.
/// </summary>
internal sealed record ImageReply(string Url, string Url2x, int Width, int Height);

/// <summary>
/// For the tag "#Cat" Body is "#Cat" and NormalizedBody is "Cat". For plain text and addresses the
/// two are equal.
/// </summary>
internal sealed record FragmentReply(string Type, string Body, string NormalizedBody);

internal sealed record AgeLimitReply(bool IsR18, bool IsR15, bool IsAdult);

/// <summary>
/// The second member is filled with the account's MakerId.
/// </summary>
internal sealed record UserReply(string Id, string OrvaneUserId, string Name, Sizes Icon);

internal sealed record UserDetailReply(UserReply User, string Description, List<FragmentReply> DescriptionFragments);

internal sealed record AccountReply(
    string Locale, UserDetailReply UserDetail, AgeLimitReply AgeLimit, bool IsUserPrivacyPolicyAccepted);

internal sealed record TagReply(string Name);

internal sealed record WebsiteReply(string Id, string Url);

internal sealed record CharacterReply(
    string Id, string Name, bool IsPrivate, DateTimeOffset CreatedAt, DateTimeOffset? PublishedAt, UserReply User);

internal sealed record CharacterDetailReply(
    CharacterReply Character, string Description, List<FragmentReply> DescriptionFragments, List<WebsiteReply> Websites);

/// <summary>
/// License holds the model's terms of use and has nothing to do with LicenseReply. Its keys, like
/// those of the images, go out as they are, because the naming policy changes property names but
/// not dictionary keys.
/// </summary>
internal sealed record ModelReply(
    string Id, string Name, bool IsPrivate, bool IsDownloadable, bool IsOtherUsersAvailable, bool IsHearted, Sizes PortraitImage,
    Sizes FullBodyImage, DateTimeOffset CreatedAt, long HeartCount, long DownloadCount, long UsageCount, long ViewCount,
    DateTimeOffset? PublishedAt, IReadOnlyDictionary<string, string> License, List<TagReply> Tags, AgeLimitReply AgeLimit,
    CharacterReply Character, VersionReply? LatestCharacterModelVersion);

internal sealed record ModelDetailReply(
    ModelReply CharacterModel, string Description, List<FragmentReply> DescriptionFragments,
    CharacterDetailReply CharacterDetail, PersonalityReply Personality);

internal sealed record PersonalityReply(string Name, string Label, string LabelEn);

internal sealed record VersionReply(
    string Id, DateTimeOffset CreatedAt, string SpecVersion, int TriangleCount, int MeshCount, int MeshPrimitiveCount,
    int MeshPrimitiveMorphCount, int JointCount, int MaterialCount, int TextureCount, long OriginalFileSize);

/// <summary>
/// Id is the model's id here; the version's has a member of its own.
/// </summary>
internal sealed record PropertyReply(
    string Id, string CharacterModelVersionId, string SpecVersion, string? ExporterVersion, int TriangleCount, int MeshCount,
    int MeshPrimitiveCount, int MeshPrimitiveMorphCount, int MaterialCount, int TextureCount, int JointCount,
    MaterialsReply CharacterModelVersionMaterial);

/// <summary>
/// The small p in the last member's name matters: a capital would put one more underscore into the
/// key.
/// </summary>
internal sealed record MaterialsReply(
    IReadOnlyList<VrmFacts.Material> Materials, IReadOnlyList<VrmFacts.Shading> ExtensionsVrmMaterialproperties);

internal sealed record StaffPickReply(ModelReply CharacterModel, DateTimeOffset CreatedAt);

internal sealed record LicenseReply(string Id, string CharacterModelId, string CharacterModelVersionId, DateTimeOffset ExpiresAt);

internal sealed record MediumModelReply(string Id, string CharacterId, string CharacterName, bool IsPrivate, Sizes PortraitImage);

internal sealed record MediumReply(string Id, string Type, List<MediumModelReply> CharacterModels, Sizes Image);

internal sealed record SimpleMediumReply(string Type, Sizes Image);

internal sealed record ArtworkReply(
    string Id, int MediumCount, bool IsArchived, bool IsHearted, DateTimeOffset CreatedAt, SimpleMediumReply PrimaryMedium,
    UserReply User, AgeLimitReply AgeLimit);

/// <summary>
/// The bodies of CaptionFragments, joined in order, give Caption again.
/// </summary>
internal sealed record ArtworkDetailReply(
    ArtworkReply Artwork, string Caption, List<MediumReply> Media, List<FragmentReply> CaptionFragments, ContestReply? Contest,
    CaptureApplicationReply? CaptureApplication, long ViewCount, int HeartCount);

internal sealed record CaptureApplicationReply(string Id, string Name, string WebSite);

/// <summary>
/// Status is worked out when the reply is made, so it can change between two calls without any
/// write.
/// </summary>
internal sealed record ContestReply(
    string Slug, string Name, DateTimeOffset StartAt, DateTimeOffset EndAt, string Status, Sizes OgpImage);

internal sealed record ResourceReply(string Id, string Name, string Url, int SchemaVersion, long Size);
