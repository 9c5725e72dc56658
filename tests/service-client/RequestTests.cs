/*
 * Checks what the client makes of good, broken and missing replies from a scripted server on
 * loopback. A test queues its answers, sends a request, waits for a callback, and compares the
 * outcome with the requests that arrived, in Seen or Lines. Answers are used up in order and an
 * unplanned request gets a 500, so the queue must match the exact sequence of calls, token
 * refreshes included.
 */
using KelvoSDK.Networking;
using Microsoft.AspNetCore.Http;

namespace KelvoSDK.Tests;

public sealed class RequestTests : ScriptedTest
{
    /// <summary>
    /// An error code in the body wins. A 200 whose body can't be read as the data gives
    /// JSON_DESERIALIZE_ERROR. A failure gives null if its body is JSON without an error, as with
    /// 403, and HTTP_ERROR if it is not JSON, as with 502.
    /// </summary>
    [Theory]
    [InlineData(200, "", "JSON_DESERIALIZE_ERROR")]
    [InlineData(200, "{\"data\":{", "JSON_DESERIALIZE_ERROR")]
    [InlineData(200, "<html>", "JSON_DESERIALIZE_ERROR")]
    [InlineData(200, """{"data":{"age_limit":null}}""", "JSON_DESERIALIZE_ERROR")]
    [InlineData(404, """{"error":{"code":"COMMON_NOT_FOUND","details":{"a":1}}}""", "COMMON_NOT_FOUND")]
    [InlineData(403, "{}", null)]
    [InlineData(502, "<html>", "HTTP_ERROR")]
    public void A_bad_reply_is_one_error(int status, string body, string? code)
    {
        Answer(status, body);
        Assert.Equal(code, ErrorOf<Account>(HubApi.GetAccount).code);
        if (code == "HTTP_ERROR")
            ExpectLoggedError();
    }

    [Fact]
    public void A_reply_without_the_list_that_was_asked_for_is_an_error()
    {
        Answer(200, "{}");
        Assert.Equal("JSON_DESERIALIZE_ERROR", ErrorOf<List<Contest>>((ok, fail) => HubApi.GetContests(1, ok, fail)).code);
    }

    [Theory]
    [InlineData("cut")]
    [InlineData("endless")]
    [InlineData("huge")]
    [InlineData("stalled")]
    [InlineData("redirected")]
    public void A_body_that_cannot_be_had_is_a_network_error(string fault)
    {
        Answer(async context =>
        {
            // A length of 100 promises more than the single byte that follows, 1L << 40 promises a
            // tebibyte, and null leaves the end open.
            context.Response.ContentLength = fault switch { "endless" => null, "huge" => 1L << 40, _ => 100 };
            if (fault == "redirected")
                context.Response.Redirect("http://kelvo.invalid/");

            do
                await context.Response.WriteAsync(new string(' ', fault == "endless" ? 1 << 16 : 1));
            while (fault == "endless" && !context.RequestAborted.IsCancellationRequested);

            // Returning here with 1 of 100 bytes sent breaks off the reply. In the other cases the
            // server holds on until the client hangs up, so the client itself must give up.
            if (fault != "cut")
                await Task.Delay(Timeout.Infinite, context.RequestAborted);
        });
        var request = new GenericDataRequest<Account>("/a") { Timeout = fault == "stalled" ? 1 : 50 };
        var error = ErrorOf<Account>(request.SendRequest);
        Assert.Equal("NETWORK_ERROR", error.code);
        Assert.Equal(fault == "stalled", error.message == "Timed out.");
        Assert.Equal(fault == "redirected", error.message!.Contains("loopback"));
    }

    /// <summary>
    /// A resend of 0 means that none may come, so the third answer stays in the queue. A 400 to the
    /// refresh ends the login, while a 500 or a reply without tokens keeps it.
    /// </summary>
    [Theory]
    [InlineData(200, NewTokens, 200, "ok", true)]
    [InlineData(200, NewTokens, 401, "STALE", true)]
    [InlineData(200, "{}", 0, "AUTHORIZED_ERROR", true)]
    [InlineData(400, "no", 0, "UNKNOWN_ERROR", false)]
    [InlineData(500, "no", 0, "UNKNOWN_ERROR", true)]
    public void A_401_costs_one_refresh_and_one_resend(int refresh, string tokens, int resend, string outcome, bool staysIn)
    {
        Answer(401);
        Answer(refresh, tokens);
        // Holds data and an error at once: with 200 the locale "ok" is read, with 401 the code
        // "STALE".
        Answer(resend, """{"data":{"locale":"ok"},"error":{"code":"STALE"}}""");

        Assert.Equal(outcome, Host.Await<string?>((done, _) => HubApi.GetAccount(got => done(got.locale), e => done(e.code))));
        Assert.Equal(staysIn, Login.IsAuthorized());
        // The spaces around the id and the secret given to the base constructor must be gone.
        Assert.Equal("client_id=id&client_secret=secret&grant_type=refresh_token&refresh_token=r1", Seen.ElementAt(1).Body);
        Assert.Equal(
            resend == 0 ? ["Bearer a1", ""] : ["Bearer a1", "", "Bearer a2"],
            Seen.Select(request => request.Headers.GetValueOrDefault("Authorization", "")));
    }

    [Fact]
    public void A_request_is_not_sent_again_as_somebody_who_has_signed_in_since()
    {
        var release = new TaskCompletionSource();
        string? outcome = null;
        Answer(async context =>
        {
            await release.Task;
            context.Response.StatusCode = 401;
        });
        HubApi.GetAccount(_ => outcome = "ok", error => outcome = error.code);
        // Once the request is seen it has taken the held answer, so the tokens queued next go to
        // RegisterCode.
        Host.StepUntil(() => Seen.Count == 1);

        Answer(200, NewTokens);
        Assert.True(Host.Await<bool>((done, _) => Login.RegisterCode("c", Redirect, "v", done)));
        // This and the next answer lie ready for a refresh and a resend, so a client that wrongly
        // tried them would not be stopped by a 500.
        Answer(200, NewTokens);
        AnswerData("{}");
        release.SetResult();
        Host.StepUntil(() => outcome is not null);
        Assert.Equal("AUTHORIZED_ERROR", outcome);
    }

    [Fact]
    public void Without_a_login_an_authorised_call_throws_and_an_open_one_is_not_repeated()
    {
        Login.Logout();
        Assert.Throws<OAuthLoader.OAuthLoadFailException>(() => HubApi.GetAccount(null, null));
        Answer(401, "{}");
        ErrorOf<Account>(new UnauthorizedGenericDataRequest<Account>("/a").SendRequest);
        // One line proves both: the first call threw before sending, and the 401 led to no refresh
        // and no resend.
        Assert.Equal(["GET /a"], Lines);
    }

    [Theory]
    [InlineData("/api/x?max_id=2", true)]
    [InlineData("ORIGIN/api/x?max_id=2", true)]
    [InlineData("https://kelvo.invalid/api/x", false)]
    [InlineData("//kelvo.invalid/api/x", false)]
    [InlineData("http://127.0.0.1:1/api/x", false)]
    [InlineData(null, false)]
    public void A_link_is_followed_only_within_the_services(string? href, bool isFollowed)
    {
        var link = new ApiLink { href = href?.Replace("ORIGIN", Origin) };
        // Nothing is planned, so a link that is followed meets the 500 with {} and fails with a
        // null code; a refused one fails with UNKNOWN_ERROR and sends nothing.
        var error = ErrorOf<bool>((_, fail) => link.RequestLink<List<Tag>>(null, fail));
        Assert.Equal(isFollowed ? null : "UNKNOWN_ERROR", error.code);
        Assert.Equal(isFollowed ? ["GET /api/x?max_id=2"] : [], Lines);
    }

    [Fact]
    public void A_redirect_to_another_origin_is_followed_without_the_token()
    {
        Answer(context =>
        {
            context.Response.Redirect($"{Origin.Replace("127.0.0.1", "localhost")}/b");
            return Task.CompletedTask;
        });
        AnswerBytes([1]);
        Assert.Equal([1], Call<byte[]>(new ByteRequest("/a").SendRequest));
        Assert.Equal([true, false], Seen.Select(request => request.Headers.ContainsKey("Authorization")));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(3 << 20)]
    public void Progress_rises_to_one_and_a_change_of_scenes_loses_no_reply(int size)
    {
        List<float> up = [];
        List<float> down = [];
        AnswerBytes(new byte[size]);
        var request = new ByteRequest("/a")
        {
            Methods = HTTPMethods.Post,
            Params = size == 0 ? null : new ApiRequestParam().AddParam("file", new byte[size]),
            OnUploadProgress = up.Add,
        };

        var reply = Call<byte[]>((ok, fail) =>
        {
            // The scene that is active at sending is unloaded at once; the reply must come all the
            // same.
            var scene = Scene.Active = Scene.Open("Stage");
            request.SendRequest(ok, down.Add, fail);
            scene.Unload();
        });

        Assert.Equal(size, reply.Length);
        // Both lists need at least one step, even for empty bodies; equal neighbours pass, a fall
        // doesn't.
        Assert.All([up, down], steps => Assert.True(steps[0] >= 0 && steps[^1] == 1 && steps.SequenceEqual(steps.Order())));
    }

    [Fact]
    public void Plain_http_is_for_loopback_only() =>
        Assert.Throws<ArgumentException>(() => EnvironmentConfig.Use(() => "http://kelvo.invalid"));
}
