/*
 * Runs a real web server on loopback for each test and points the client at it, with a stored
 * login of a1 and r1. The server takes one planned answer for each request and notes the request
 * in Seen. Kestrel handles requests on its own threads while the test queues and reads, so both
 * queues are concurrent.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Text;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;

namespace KelvoSDK.Tests;

/// <summary>A request as it arrived; the body has one character for each byte.</summary>
public sealed record SeenRequest(string Line, string Body, Dictionary<string, string> Headers);

/// <summary>Signs the client in to a server that gives the planned answers in order, and 500 when it has none.</summary>
public abstract class ScriptedTest : ClientTest
{
    protected const string NewTokens = """{"access_token":"a2","refresh_token":"r2"}""";

    private readonly ConcurrentQueue<RequestDelegate> answers = new();
    private readonly WebApplication server;

    protected ScriptedTest() : base(" id ", " secret ")
    {
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions());
        // Port 0 lets the system pick a free one; Urls has the real port only after StartAsync, so
        // Origin is read after that.
        builder.WebHost.UseKestrelCore().ConfigureKestrel(kestrel => kestrel.Listen(IPAddress.Loopback, 0));
        server = builder.Build();
        server.Run(Serve);
        Task.Run(() => server.StartAsync()).Wait();
        Origin = server.Urls.Single();
        EnvironmentConfig.Use(() => Origin, "scripted");
        Store("""{"access_token":"a1","refresh_token":"r1"}""");
    }

    protected string Origin { get; }

    protected ConcurrentQueue<SeenRequest> Seen { get; } = new();

    protected string[] Lines => [.. Seen.Select(request => request.Line)];

    public override void Dispose()
    {
        Task.Run(async () =>
        {
            // A token that is already cancelled skips the wait for open requests, some of which
            // are held until the client leaves.
            await server.StopAsync(new CancellationToken(canceled: true));
            await server.DisposeAsync();
        }).Wait();
        base.Dispose();
    }

    protected void Answer(RequestDelegate answer) => answers.Enqueue(answer);

    protected void Answer(int status, string body = "") => Answer(async context =>
    {
        context.Response.StatusCode = status;
        await context.Response.WriteAsync(body);
    });

    protected void AnswerBytes(byte[] body) => Answer(async context =>
    {
        context.Response.ContentLength = body.Length;
        await context.Response.Body.WriteAsync(body);
    });

    protected void AnswerData(string json) => Answer(200, $"{{\"data\":{json}}}");

    private async Task Serve(HttpContext context)
    {
        var request = context.Request;
        // Latin1 turns each byte into one character, and false stops the reader from taking
        // leading bytes for an encoding mark.
        var body = await new StreamReader(request.Body, Encoding.Latin1, false).ReadToEndAsync();
        var headers = request.Headers.ToDictionary(header => header.Key, header => header.Value.ToString());
        answers.TryDequeue(out var answer);
        // Follows the dequeue, so a test that sees a request knows its answer is taken. RawTarget
        // keeps path and query as they were sent.
        Seen.Enqueue(new($"{request.Method} {context.Features.Get<IHttpRequestFeature>()!.RawTarget}", body, headers));
        context.Response.StatusCode = answer is null ? 500 : 200;
        await (answer?.Invoke(context) ?? context.Response.WriteAsync("{}"));
    }
}
