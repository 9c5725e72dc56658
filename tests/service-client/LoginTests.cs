/*
 * Drives the browser sign-in and the life of the stored token against scripted answers: checking,
 * refreshing, sharing, binding to an issuer and the encrypted file itself. Each test starts with
 * the token pair a1 and r1 on disk, and NewTokens brings a2 and r2. Answers are used in the order
 * they are queued, so they must be queued before the host is stepped. Callbacks add to outcomes,
 * and the tests then compare what was reported, sent and stored.
 */
using System.Buffers.Text;
using System.Security.Cryptography;
using System.Text;
using System.Web;
using KelvoSDK.Networking;
using Org.BouncyCastle.Crypto.Engines;
using Org.BouncyCastle.Crypto.Parameters;

namespace KelvoSDK.Tests;

public sealed class LoginTests : ScriptedTest
{
    private readonly List<string> outcomes = [];

    /// <summary>
    /// The redirect address is compared with case, so Signed-in is refused, and a state given twice
    /// is refused even if its first value is right. A null address stands for a cancelled login.
    /// </summary>
    [Theory]
    [InlineData("kelvo://Signed-in?code=c&state=STATE", "invalidOAuthCallBackUrl")]
    [InlineData(Redirect, "invalidState")]
    [InlineData(Redirect + "?code=c&state=STATE&state=other", "invalidState")]
    [InlineData(Redirect + "?code=&state=STATE", "invalidAuthCode")]
    [InlineData(Redirect + "?code&state=STATE", "invalidAuthCode")]
    [InlineData(Redirect + "?code=refused&state=STATE", "registerCodeError")]
    [InlineData(null, "canceledLogin")]
    public void A_failed_sign_in_says_why_and_a_later_redirect_still_counts(string? address, string reason)
    {
        var signIn = BrowserAuthorize.GenerateInstance(Configuration);
        signIn.OpenBrowser((isSuccess, why) => outcomes.Add($"{isSuccess} {why}"));
        var page = HttpUtility.ParseQueryString(new Uri(Pages.Single()).Query);
        if (address is null)
            signIn.OnCancelAuthorize();
        else
            signIn.OnRedirect(address.Replace("STATE", page["state"]));
        Host.StepUntil(() => outcomes.Count == 1);

        Answer(200, NewTokens);
        // The plus sign must survive: it is not read as a space here, and it is escaped in the
        // form, where a bare one would come back as a space. So a%2Fb+c= reaches the service as
        // a/b+c=.
        signIn.OnRedirect($"{Redirect}?code=a%2Fb+c=&state={page["state"]}");
        // Comes after the redirect was accepted and must add no third outcome.
        signIn.OnCancelAuthorize();
        Host.StepUntil(() => BrowserAuthorize.Current is null);

        Assert.Equal([$"False {reason}", "True "], outcomes);
        Assert.Equal("a2", Stored.AccessToken);
        var form = HttpUtility.ParseQueryString(Seen.Last().Body);
        Assert.Equal("a/b+c=", form["code"]);
        // The PKCE rule: the challenge in the page address is the unpadded Base64Url form of the
        // SHA-256 hash of the verifier, which is sent only with the code.
        var digest = SHA256.HashData(Encoding.ASCII.GetBytes(form["code_verifier"]!));
        Assert.Equal(Base64Url.EncodeToString(digest), page["code_challenge"]);
    }

    [Fact]
    public void Scopes_that_are_not_asked_for_leave_their_separators()
    {
        // Each scope not asked for joins as an empty entry. One before upload gives the leading
        // space, and two between upload and heart give three spaces.
        Configuration.Scope = new() { Upload = true, Heart = true };
        Assert.Equal(" upload   heart", Configuration.JoinScope());
    }

    /// <summary>
    /// An active token is kept and the second answer goes unused. Anything else, even an unreadable
    /// check, leads to a refresh; a null refresh_token keeps r1, and an answer without tokens fails
    /// the login but leaves the stored pair alone.
    /// </summary>
    [Theory]
    [InlineData("""{"active":true}""", NewTokens, true, "a1 r1")]
    [InlineData("""{"active":false}""", NewTokens, true, "a2 r2")]
    [InlineData("<html>", NewTokens, true, "a2 r2")]
    [InlineData("{}", """{"access_token":"a2","refresh_token":null}""", true, "a2 r1")]
    [InlineData("{}", "{}", false, "a1 r1")]
    public void A_stored_token_is_checked_and_refreshed_if_need_be(string check, string refresh, bool isIn, string tokens)
    {
        Answer(200, check);
        Answer(200, refresh);
        Assert.Equal(isIn, LogInWithStoredToken());
        Assert.Equal(tokens, $"{Stored.AccessToken} {Stored.RefreshToken}");
        if (check == "<html>")
            ExpectLoggedError();
    }

    [Theory]
    [InlineData("nothing", 200, "True", "a2")]
    [InlineData("logout", 200, "False", null)]
    [InlineData("sign-in", 200, "True", "a3")]
    [InlineData("sign-in", 400, "True", "a3")]
    public void Refreshes_are_shared_and_undo_nothing_done_meanwhile(string meanwhile, int status, string told, string? kept)
    {
        // One answer serves both refreshes, as the single request below confirms. The logout or
        // new sign-in happens before the host is stepped, so the late answer must neither bring
        // back a token after a logout nor replace a3. Even status 400 reports True if a newer
        // token has been stored.
        Answer(status, NewTokens);
        for (var i = 0; i < 2; i++)
            Login.RefreshExistAccountForce(isIn => outcomes.Add($"{isIn}"), _ => outcomes.Add("error"));
        if (meanwhile == "logout")
            Login.Logout();
        if (meanwhile == "sign-in")
            Store("""{"access_token":"a3","refresh_token":"r3"}""");

        Host.StepUntil(() => outcomes.Count == 2);
        Assert.Equal([told, told], outcomes);
        Assert.Single(Seen);
        Assert.Equal(kept, Login.IsAuthorized() ? Stored.AccessToken : null);
    }

    [Fact]
    public void A_token_follows_its_issuer_and_goes_to_no_other()
    {
        EnvironmentConfig.Use(() => Origin, "other");
        Assert.False(LogInWithStoredToken());
        Assert.Throws<OAuthLoader.OAuthLoadFailException>(() => HubApi.GetAccount(null, null));
        Assert.Empty(Seen);

        // The token belongs to the issuer's name, so it is used again under "scripted" although
        // the address differs. Nothing answers there, and that network error must leave the token
        // in place for the last login. The lambda captures the variable, so assigning it moves the
        // client.
        var origin = "http://127.0.0.1:1";
        EnvironmentConfig.Use(() => origin, "scripted");
        Assert.True(Assert.Throws<HttpRequestFailException>(() => LogInWithStoredToken()).Response!.IsNetworkError);
        origin = Origin;
        Answer(200, """{"active":true}""");
        Assert.True(LogInWithStoredToken());
    }

    [Fact]
    public void A_damaged_token_file_is_deleted_by_the_login_but_not_by_a_question()
    {
        File.WriteAllBytes(PathUtil.OAuthFilePath, new byte[100]);
        Assert.False(Login.IsAuthorized());
        Assert.True(File.Exists(PathUtil.OAuthFilePath));
        // The missing Response tells a local failure from an answer of the service.
        Assert.Null(Assert.Throws<HttpRequestFailException>(() => LogInWithStoredToken()).Response);
        Assert.False(File.Exists(PathUtil.OAuthFilePath));
        ExpectLoggedError();
    }

    [Fact]
    public void The_token_file_is_salt_iv_and_wide_rijndael_and_its_owners_alone()
    {
        // Proves the Decrypt helper on a known pair first, so that a mismatch further down points
        // at the file and not at the helper.
        var known = Decrypt(
            Convert.FromHexString("2b7e151628aed2a6abf7158809cf4f3c762e7160f38b4da56a784d9045190cfe"),
            Convert.FromHexString("a49406115dfb30a40418aafa4869b7c6a886ff31602a7dd19c889dc64f7e4e7a"));
        Assert.Equal("3243f6a8885a308d313198a2e03707344a4093822299f31d0082efa98ec4e6c8", Convert.ToHexStringLower(known));

        var file = File.ReadAllBytes(PathUtil.OAuthFilePath);
        var password = Configuration.AuthenticateMetaData.TokenPassword;
        var key = Rfc2898DeriveBytes.Pbkdf2(password, file[..32], 1000, HashAlgorithmName.SHA1, 32);
        var blocks = file.Chunk(32).ToArray();
        // Blocks 0 and 1 are the salt and the IV. In CBC each decrypted block is combined by XOR
        // with the cipher block before it: for i = 0 that is block 2 with blocks[1], the IV.
        var plain = blocks[2..].SelectMany((block, i) => Decrypt(key, block).Zip(blocks[i + 1], (a, b) => (char)(a ^ b)));
        const string Json =
            """{"access_token":"a1","token_type":"","refresh_token":"r1","scope":"","expires_in":0,"created_at":0}""";
        // The JSON has 99 characters and fills up to 128, four blocks of 32, with 29 characters of
        // value 29, as PKCS #7 padding asks.
        Assert.Equal(Json.PadRight(128, (char)(128 - Json.Length)), string.Concat(plain));
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(PathUtil.OAuthFilePath));
    }

    /// <summary>
    /// Decrypts one raw 32-byte block and leaves chaining to the caller. AES is fixed to 16-byte
    /// blocks, hence the Rijndael engine set to 256 bits.
    /// </summary>
    private static byte[] Decrypt(byte[] key, byte[] block)
    {
        var engine = new RijndaelEngine(256);
        engine.Init(false, new KeyParameter(key));
        var plain = new byte[32];
        engine.ProcessBlock(block, plain);
        return plain;
    }
}
