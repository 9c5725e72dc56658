namespace Kelvo.LocalServices;

/// <summary>
/// Enters handlers into the routing table and turns what they throw into answers. They are plain delegates: those that the
/// framework binds by their parameters are all compiled before the first request is answered.
/// </summary>
internal sealed class Routes(IEndpointRouteBuilder endpoints, Action<Exception> onError)
{
    public void Get(string pattern, Func<HttpContext, IResult> handler) =>
        Get(pattern, context => Task.FromResult(handler(context)));

    public void Get(string pattern, Func<HttpContext, Task<IResult>> handler) => Map(
        "GET", pattern, handler, (_, refusal) => Results.Text(refusal.Message, statusCode: refusal.Status));

    /// <param name="refuse">Words a refusal in the service's own form.</param>
    public void Map(
        string method, string pattern, Func<HttpContext, Task<IResult>> handler, Func<HttpContext, Refusal, IResult> refuse) =>
        endpoints.MapMethods(pattern, [method], async context =>
        {
            try
            {
                await (await handler(context)).ExecuteAsync(context);
            }
            catch (Exception error) when (!context.Response.HasStarted && !context.RequestAborted.IsCancellationRequested)
            {
                var refusal = RefusalFor(error);
                if (context.BearerToken() is not null && !IsWaiting(context, refusal))
                    await Drain(context);

                await refuse(context, refusal).ExecuteAsync(context);
            }
        });

    /// <summary>Whoever may not call at all is refused before the body is asked for, which a careful client awaits.</summary>
    private static bool IsWaiting(HttpContext context, Refusal refusal) =>
        refusal.Status is StatusCodes.Status401Unauthorized or StatusCodes.Status403Forbidden
        && $"{context.Request.Headers.Expect}".Equals("100-continue", StringComparison.OrdinalIgnoreCase);

    /// <summary>A client reads no answer while it still sends, so a stale token would look to it like a broken line.</summary>
    private static Task Drain(HttpContext context) => Task.WhenAny(context.Request.Body.CopyToAsync(Stream.Null));

    private Refusal RefusalFor(Exception error)
    {
        switch (error)
        {
            case Refusal refusal:
                return refusal;
            case BadHttpRequestException { StatusCode: StatusCodes.Status413PayloadTooLarge }:
                return Refusal.TooLarge("The request is too large.");
            case BadHttpRequestException:
                return Refusal.Malformed(error.Message);
            default:
                onError(error);
                return new Refusal(500, "COMMON_INTERNAL_ERROR", "The services failed. Their log says why.");
        }
    }
}
