using System.Collections.Concurrent;

namespace Kelvo.LocalServices;

/// <summary>Lets tests watch the requests and spoil the answers. Only the process that hosts the services can reach it.</summary>
public sealed class Faults
{
    private readonly ConcurrentDictionary<string, ConcurrentQueue<Fault>> planned = new();

    private delegate Task Fault(HttpContext context, RequestDelegate next);

    /// <summary>Raised on one of the server's threads, before the request is answered.</summary>
    public event Action<HttpRequest>? Requested;

    /// <summary>
    /// Answers the next request for <paramref name="path"/> with this instead. Each plan is used once, in order.
    /// </summary>
    public void Answer(string path, int status, byte[]? body = null) => Plan(path, context =>
    {
        context.Response.StatusCode = status;
        return context.Response.Body.WriteAsync(body ?? []).AsTask();
    });

    /// <summary>Begins the next answer and breaks the connection in its body.</summary>
    public void Cut(string path) => Plan(path, BeginBody);

    /// <summary>Begins the next answer and never finishes its body.</summary>
    public void Stall(string path) => Plan(path, async context =>
    {
        await BeginBody(context);
        await context.UntilAborted();
    });

    /// <summary>Holds back the next true answer until <paramref name="release"/>, so that later ones overtake it.</summary>
    public void Hold(string path, Task release) => Plan(path, async (context, next) =>
    {
        await release.WaitAsync(context.RequestAborted);
        await next(context);
    });

    internal Task Intercept(HttpContext context, RequestDelegate next)
    {
        // Whoever hears of this request may send the next at once, which must not take the plan that was meant for this one.
        var path = context.Request.Path.Value ?? "";
        var fault = Take(path);
        Requested?.Invoke(context.Request);

        // A listener can plan something for the very request that it hears of.
        fault ??= Take(path);
        return fault is null ? next(context) : fault(context, next);
    }

    private static Task BeginBody(HttpContext context)
    {
        context.Response.ContentLength = 2048;
        return context.Response.Body.WriteAsync(new byte[1024]).AsTask();
    }

    private Fault? Take(string path) =>
        planned.TryGetValue(path, out var plans) && plans.TryDequeue(out var fault) ? fault : null;

    private void Plan(string path, RequestDelegate answer) => Plan(path, (context, _) => answer(context));

    private void Plan(string path, Fault fault) => planned.GetOrAdd(path, _ => new()).Enqueue(fault);
}
