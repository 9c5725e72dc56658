/*
 * Sends broken, oversized or mistyped uploads to a running host and checks that each is refused
 * with the expected status and leaves nothing behind. The table pairs a readable name with a path,
 * a body and a status; the theory receives the name, looks up the case and posts it as a signed-in
 * account. Small helpers start from a valid form or model and spoil one thing, so the refusal can
 * be put down to that. Two further tests send a stale token with a large body, sent or just
 * announced.
 */
using System.IO.Compression;
using System.Net.Sockets;
using System.Text;

namespace Kelvo.LocalServices.Tests;

public sealed class BadInputTests : ServicesTest
{
    private const string Versions = "/api/character_models/ID/versions";
    private const string Models = "/api/character_models";

    /// <summary>
    /// Bodies are functions, so that a large one, such as the 50 &lt;&lt; 20 zeros, is built when
    /// its own case runs. The size of a field and of the whole form count apart: one text of 60,000
    /// characters is expected to give 400, five of them beside a picture 413.
    /// </summary>
    private static readonly Dictionary<string, (string Path, Func<HttpContent> Body, int Status)> Cases = new()
    {
        ["HTML for a model"] = (Versions, () => ModelFile("<html>Not a model at all</html>"u8.ToArray()), 400),
        ["an empty model"] = (Versions, () => ModelFile([]), 400),
        ["a cut model"] = (Versions, () => ModelFile(Uploads.Vrm()[..^4]), 400),
        ["a model with broken JSON"] = (Versions, () => ChangedModel("{\"asset\"", "{asset"), 400),
        ["glTF without VRM"] = (Versions, () => ChangedModel("\"VRM\"", "\"Other\""), 400),
        ["an index out of range"] = (Versions, () => ChangedModel("\"POSITION\":0", "\"POSITION\":7"), 400),
        ["a view outside its buffer"] = (Versions, () => ChangedModel("\"buffer\":0", "\"buffer\":0,\"byteOffset\":4"), 400),
        ["a buffer in another file"] = (Versions, () => ChangedModel("[{\"byteLength", "[{\"uri\":\"../key\",\"byteLength"), 400),
        ["a gzip bomb"] = (Versions, () => ModelFile(GzipOfZeros()), 400),
        ["an unknown term"] =
            (Versions, () => Caller.Form(("model_file", Uploads.Vrm()), ("vendor_specified_credit", "maybe")), 400),
        ["an endless item"] =
            (Versions, () => Caller.Form(("model_file", Uploads.Vrm()), ("attached_items[]", new string('x', 65))), 400),
        ["too many items"] = (Versions, () => Caller.Form(
            [("model_file", Uploads.Vrm()), .. Enumerable.Repeat<(string, object)>(("attached_items[]", "x"), 201)]), 400),
        ["too many models in a photo"] = ("/api/artwork_media/images", () => Caller.Form(
            [("file", Uploads.Png()), .. Enumerable.Repeat<(string, object)>(("character_model_ids[]", "x"), 101)]), 400),
        ["no file"] = (Versions, () => Caller.Form(("model_file", "text")), 400),
        ["a form without its end"] = (Versions, CutForm, 400),
        ["an id with dots"] = ("/api/character_models/..%2F..%2Fkey/versions", () => ModelFile(Uploads.Vrm()), 404),
        ["JSON for a form"] = (Models, () => new StringContent("{", null, "application/json"), 400),
        ["no name"] = (Models, () => Caller.Form(("portrait_image", Uploads.Png())), 400),
        ["an endless text"] = (Models, () => Caller.Form(("character_name", new string('x', 60_000))), 400),
        ["a bad field beside a good picture"] = (Models, () => Character(("age_limit", "r99")), 400),
        ["a script for a website"] = (Models, () => Character(("character_websites[]", "javascript:alert(1)")), 400),
        ["an endless website"] =
            (Models, () => Character(("character_websites[]", $"https://a.example/{new string('x', 2000)}")), 400),
        ["endless texts beside a picture"] =
            (Models, () => Character([.. Enumerable.Repeat<(string, object)>(("tags[]", new string('x', 60_000)), 5)]), 413),
        ["no picture beside a good one"] = (Models, () => Character(("full_body_image", Uploads.Vrm())), 400),
        ["a cut picture"] = (Models, () => Character(("full_body_image", Uploads.Png()[..^200])), 400),
        ["too wide a picture"] = (Models, () => Character(("full_body_image", Uploads.Png(9000, 4))), 413),
        ["too many pixels"] = (Models, () => Character(("full_body_image", Uploads.Png(6000, 6000))), 413),
        ["too many bytes"] = (Models, () => Character(("full_body_image", new byte[PictureStore.LargestFile + (9 << 20)])), 413),
    };

    /// <summary>
    /// Hands over names, since the test runner can write out a string and list each case by itself,
    /// which it can't do with a function.
    /// </summary>
    public static TheoryData<string> Names => [.. Cases.Keys];

    [Theory]
    [MemberData(nameof(Names))]
    public void Bad_input_gets_a_clear_error_and_nothing_of_it_is_stored(string name)
    {
        var (path, body, status) = Cases[name];
        var ada = SignIn("Ada");
        var id = ada.AddModel("Mio");
        var before = ada.Get("/api/account/character_models").Data.ToJsonString();

        // ID becomes a model that Ada owns, so a refusal comes from the body and not from a
        // missing model. Paths without ID stay as they are.
        var answer = ada.Send("POST", path.Replace("ID", id), body());
        Assert.Equal(status, (int)answer.Status);
        Assert.StartsWith("COMMON_", $"{answer.Json["error"]!["code"]}");
        Assert.Equal(before, ada.Get("/api/account/character_models").Data.ToJsonString());
        // The helper for new models names its character Rin, so a creation that stopped half way
        // would show here as a second name.
        Assert.Equal(["Mio"], ada.Get("/api/account/characters").Each("name"));
        Assert.Empty(StoredFiles());
    }

    /// <summary>
    /// ID is left in the path as it is and names no model, so the 401 shows that the token is
    /// judged before the model is looked for.
    /// </summary>
    [Fact]
    public void A_large_upload_with_a_stale_token_is_told_so() => Assert.Equal(
        Unauthorized, new Caller(Host.Address, "stale").Send("POST", Versions, ModelFile(Uploads.Vrm(40 << 20))).Status);

    /// <summary>
    /// Written to a bare socket to control what is sent: the headers announce 9,000,000 bytes and
    /// none follow. The first line of the answer has to be the refusal; a "100 Continue" there
    /// would mean that the server had asked for the body.
    /// </summary>
    [Fact]
    public void An_upload_with_a_stale_token_that_waits_to_be_asked_for_is_refused_unsent()
    {
        using var line = new TcpClient(Host.Address.Host, Host.Address.Port);
        line.GetStream().Write(Encoding.ASCII.GetBytes(
            $"POST {Versions} HTTP/1.1\r\nHost: localhost\r\nX-Api-Version: 3\r\nAuthorization: Bearer stale\r\n"
            + "Content-Length: 9000000\r\nExpect: 100-continue\r\n\r\n"));
        using var answer = new StreamReader(line.GetStream());
        Assert.Equal("HTTP/1.1 401 Unauthorized", answer.ReadLine());
    }

    private static HttpContent ModelFile(byte[] file) => Caller.Form(("model_file", file));

    /// <summary>
    /// Replace does nothing when the text isn't found. If the sample JSON changes its wording, the
    /// case sends an intact model and fails for want of a 400.
    /// </summary>
    private static HttpContent ChangedModel(string good, string bad) =>
        ModelFile(Uploads.Vrm(json: Uploads.VrmJson.Replace(good, bad)));

    private static HttpContent Character(params (string, object)[] fields) =>
        Caller.Form([("character_name", "Rin"), ("portrait_image", Uploads.Png()), .. fields]);

    /// <summary>
    /// Drops the last 60 bytes, where the closing boundary stands, but keeps the Content-Type that
    /// names the boundary. The length is that of the cut bytes, so the request is whole and just
    /// the form inside it is broken.
    /// </summary>
    private static HttpContent CutForm()
    {
        using var whole = ModelFile(Uploads.Vrm());
        using var bytes = new MemoryStream();
        whole.ReadAsStream().CopyTo(bytes);
        return new ByteArrayContent(bytes.ToArray()[..^60]) { Headers = { ContentType = whole.Headers.ContentType } };
    }

    /// <summary>
    /// The inner using has to end before ToArray, because GZipStream writes its last block and
    /// trailer when it is disposed. MemoryStream still gives its bytes after being closed.
    /// </summary>
    private static byte[] GzipOfZeros()
    {
        using var packed = new MemoryStream();
        using (var gzip = new GZipStream(packed, CompressionLevel.Fastest))
            gzip.Write(new byte[50 << 20]);

        return packed.ToArray();
    }
}
