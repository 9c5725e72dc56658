/*
 * Pins the exact request behind each client call in Table: method, path, query, form, headers and
 * token. The main test runs the rows in order, waits for each call to report an error, and has
 * Describe turn the newest entry of Seen into one line, with DescribePart handling multipart
 * pieces. A row passes only if that line equals its text, so field order and escaping count too.
 * Two smaller tests cover ids that must not reach the network and the addresses of web pages.
 */
using System.Text.RegularExpressions;
using KelvoSDK.Extension.Backend;
using KelvoSDK.Extension.KelvoApp;
using KelvoSDK.Extension.Multiplay;
using KelvoSDK.Extension.Upload;

namespace KelvoSDK.Tests;

public sealed class CallTableTests : ScriptedTest
{
    /// <summary>
    /// Form fields that a version upload carries when its caller sets no terms, in sending order.
    /// Both version rows embed the whole text, so a field added, renamed or moved in the client
    /// must change here as well.
    /// </summary>
    private const string Terms = "vendor_specified_modification=default,vendor_specified_redistribution=default,"
        + "vendor_specified_credit=default,vendor_specified_characterization_allowed_user=default,"
        + "vendor_specified_sexual_expression=default,vendor_specified_violent_expression=default,"
        + "vendor_specified_corporate_commercial_use=default,vendor_specified_personal_commercial_use=default";

    private static readonly byte[] Vrm = "V"u8.ToArray();
    /// <summary>
    /// The eight signature bytes of a PNG and one more, nine in all. The ninth matters: the rows
    /// expect the whole array to go out as image/png, while Png[..8] goes out as file.dat with
    /// application/octet-stream.
    /// </summary>
    private static readonly byte[] Png = [0x89, .. "PNG\r\n\u001A\nP"u8];

    // A row is the request line and the body. A multipart body is in brackets; "open" marks a call without a token.
    private static readonly (Action<Action<ApiErrorFormat>> Call, string Sent)[] Table =
    [
        (e => HubApi.GetAccount(null, e), "GET /api/account"),
        (e => HubApi.GetAccountCharacterModels(20, "", _ => { }, e), "GET /api/account/character_models?count=20"),
        (e => HubApi.GetAccountCharacters(5, "9", _ => { }, e), "GET /api/account/characters?max_id=9&count=5"),
        (e => HubApi.GetCharacter("../a?b#%2e", null, e), "GET /api/characters/..%2Fa%3Fb%23%252e"),
        (e => HubApi.GetCharactersModels("c", 5, "9", _ => { }, e), "GET /api/characters/c/models?max_id=9&count=5"),
        (e => HubApi.GetCharacterModel("m", null, e), "GET /api/character_models/m"),
        (e => HubApi.GetCharacterModelsProperty("m", null, e), "GET /api/character_models/m/property"),
        (e => HubApi.PostCharacterModelBatch(["a", "b"], null, e), "POST /api/character_models/batch ids%5B%5D=a&ids%5B%5D=b"),
        (e => HubApi.PostCharacterModelsPropertiesBatch(["a"], null, e),
            "POST /api/character_models/properties/batch ids%5B%5D=a"),
        (e => HubApi.GetStaffPicks(3, null, e), "GET /api/staff_picks?count=3"),
        (e => HubApi.GetHearts(3, false, _ => { }, e), "GET /api/hearts?count=3"),
        (e => HubApi.GetHearts(3, "9", true, _ => { }, e),
            "GET /api/hearts?max_id=9&count=3&characterization_allowed_user=everyone"),
        (e => HubApi.PostHeart("m", null, e), "POST /api/hearts character_model_id=m"),
        (e => HubApi.DeleteHeart("m", null, e), "DELETE /api/hearts/m?"),
        (e => HubApi.PostDownloadLicense("m", null, e), "POST /api/download_licenses character_model_id=m"),
        (e => HubApi.GetDownloadLicense("l", null, e), "GET /api/download_licenses/l?"),
        (e => HubApi.DeleteDownloadLicense("l", null, e), "DELETE /api/download_licenses/l?"),
        (e => HubApi.GetDownloadLicenseDownload("l", null, null, e), "GET /api/download_licenses/l/download gzip"),
        (e => HubApi.GetUsersArtworks(new User { id = "u" }, 2, "9", null, e), "GET /api/users/u/artworks?maxId=9&count=2"),
        (e => HubApi.GetArtwork("a", null, e), "GET /api/artworks/a"),
        (e => HubApi.PostArtworkMediaImage(new(Png[..8]) { character_model_ids = ["m"] }, null, null, e),
            "POST /api/artwork_media/images [file=file.dat application/octet-stream 8,character_model_ids[]=m]"),
        (e => HubApi.PostArtwork(new("a&b", EnumAgeLimit.r15, ["1"]), null, e),
            "POST /api/artworks caption=a%26b&age_limit=r15&medium_ids%5B%5D=1"),
        (e => HubApi.GetTags(5, "猫", _ => { }, e), "GET /api/tags/complete?prefix=%E7%8C%AB&count=5"),
        (e => HubApi.GetContests(50, _ => { }, e), "GET /api/contests?count=50"),
        (e => HubUploadApi.PostCharacterModel(new("A B", EnumAgeLimit.normal), null, e),
            "POST /api/character_models character_name=A%20B&age_limit=normal"),
        (e => HubUploadApi.PostCharactersModel("c", new("n", null) { portrait_image = Png, tags = ["t"] }, null, e),
            "POST /api/characters/c/models [name=n,portrait_image=portrait_image.png image/png 9,tags[]=t]"),
        (e => HubUploadApi.PostCharacterModelVersion("m", Vrm, null, null, e),
            $"POST /api/character_models/m/versions [model_file=model_file.dat application/octet-stream 1,{Terms}]"),
        (e => HubUploadApi.PostCharacterModelVersion(
                "m", new PostCharacterModelVersionParams(Vrm) { is_vendor_protected_download = true, attached_items = ["i"] },
                null, null, e),
            "POST /api/character_models/m/versions [model_file=model_file.dat application/octet-stream 1,"
            + $"is_vendor_protected_download=true,{Terms},attached_items[]=i]"),
        (e => HubUploadApi.PutCharacterModel(
                "m", new() { name = "n", full_body_image = Png, character_name = "c", character_websites = [new("https://a")] },
                null, e),
            "PUT /api/character_models/m [name=n,full_body_image=full_body_image.png image/png 9,character_name=c,"
            + "character_websites[]=https://a/]"),
        (e => HubUploadApi.PutCharacter("c", new() { description = "", websites = [new("https://a")] }, null, e),
            "PUT /api/characters/c description=&websites%5B%5D=https%3A%2F%2Fa%2F"),
        (e => HubUploadApi.PostArtworkMedia(Png, null, null, e), "POST /api/artwork_media/images [file=file.png image/png 9]"),
        (e => HubUploadApi.PostArtwork(new("c", "1", "s", EnumAgeLimit.r18, null), null, e),
            "POST /api/artworks caption=c&capture_application_id=1&contest_slug=s&age_limit=r18"),
        (e => HubKelvoAppApi.GetResources(5, null, e), "GET /api/resources?schema_version=5 open"),
        (e => HubKelvoAppApi.GetTagsComplte(5, "", _ => { }, e), "GET /api/tags/complete?count=5"),
        (e => HubKelvoAppApi.GetContests(5, "9", _ => { }, e), "GET /api/contests?maxId=9&count=5"),
        (e => HubKelvoAppApi.GetAccount(null, e), "GET /api/account"),
        (e => HubKelvoAppApi.PostOrvanePrivacyPolicyAgreementAccept(null, e),
            "POST /api/account/orvane_privacy_policy_agreement_accept"),
        (e => HubMultiplayApi.PostDownloadLicenseMultiplay("m", null, e),
            "POST /api/download_licenses/multiplay character_model_id=m"),
        (e => HubMultiplayApi.GetDownloadLicense("l", null, e), "GET /api/download_licenses/l? open"),
        (e => HubMultiplayApi.GetDownloadLicenseDownload("l", null, null, e), "GET /api/download_licenses/l/download gzip open"),
        (e => HubBackendApi.PostBackendUser(null, e), "POST /api/playfab/user"),
    ];

    /// <summary>
    /// All rows share one test, so the first mismatch hides those after it. They also fix how empty
    /// values travel: an empty max_id is left out of the query, while an empty description is sent
    /// in the form as description=.
    /// </summary>
    [Fact]
    public void Every_call_sends_its_method_path_and_form()
    {
        foreach (var (call, sent) in Table)
        {
            // This test queues no answer and relies on the call ending in its error callback;
            // ErrorOf blocks until it does, and by then the request has been recorded. The success
            // callback is dropped, so bool merely fills the type parameter.
            ErrorOf<bool>((_, fail) => call(fail));
            Assert.Equal(sent, Describe(Seen.Last()));
            Assert.Equal("3", Seen.Last().Headers["X-Api-Version"]);
        }
    }

    /// <summary>
    /// Dots need a refusal because escaping leaves them alone: a path ending in /.. would resolve
    /// to its parent and reach another resource. The table's id ../a?b#%2e is accepted, since its
    /// slash becomes %2F and the whole stays one segment.
    /// </summary>
    [Theory]
    [InlineData(null)]
    [InlineData("")]
    [InlineData(".")]
    [InlineData("..")]
    public void An_id_that_is_no_path_segment_is_refused_unsent(string? id)
    {
        // The refusal arrives through the error callback, like a failed answer, and Seen stays
        // empty because it comes before sending.
        Assert.Equal("UNKNOWN_ERROR", ErrorOf<CharacterModelDetail>((ok, fail) => HubApi.GetCharacterModel(id, ok, fail)).code);
        Assert.Empty(Seen);
    }

    [Fact]
    public void Pages_lie_under_the_services_with_their_ids_escaped()
    {
        // The slash in c/d must come out as %2F, or the page address would gain a segment.
        var model = new CharacterModel { id = "m", character = { id = "c/d" } };
        Assert.Equal($"{Origin}/", HubRouteUri.Home().AbsoluteUri);
        Assert.Equal($"{Origin}/characters/c%2Fd/models/m/edit", HubRouteUri.CharacterModelEdit(model).AbsoluteUri);
        Assert.Equal($"{Origin}/users/7", HubRouteUri.User(new() { id = "u", orvane_user_id = "7" }).AbsoluteUri);
    }

    private static string Describe(SeenRequest request)
    {
        var headers = request.Headers;
        // Only a multipart Content-Type splits in two at boundary=, so other bodies, and requests
        // without that header, are shown as sent. Splitting the body at the boundary also yields a
        // piece before the first part and the closing dashes after the last, which [1..^1] drops.
        var body = headers.GetValueOrDefault("Content-Type")?.Split("boundary=") is [_, var boundary]
            ? $"[{string.Join(',', request.Body.Split($"--{boundary}")[1..^1].Select(DescribePart))}]"
            : request.Body;
        // A missing header reads as open and the expected token a1 as nothing. A different token
        // stays in the text and fails the row.
        var token = headers.GetValueOrDefault("Authorization", "open").Replace("Bearer a1", "");
        string[] words = [request.Line, body, headers.GetValueOrDefault("Accept-Encoding", ""), token];
        return string.Join(' ', words.Where(word => word != ""));
    }

    private static string DescribePart(string part)
    {
        // Singleline and the greedy last group let content hold line breaks of its own, as the PNG
        // bytes do; only the final one, which belongs to the multipart layout, is cut off. A part
        // laid out otherwise does not match and shows as a bare equals sign, which fails the row.
        const string Pattern = "name=\"(.*?)\"(?:; filename=\"(.*?)\")?\r\nContent-Type: (.*?)\r\n\r\n(.*)\r\n\\z";
        var found = Regex.Match(part, Pattern, RegexOptions.Singleline).Groups;
        return found[2].Success ? $"{found[1]}={found[2]} {found[3]} {found[4].Length}" : $"{found[1]}={found[4]}";
    }
}
