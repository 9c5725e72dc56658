using System.Globalization;

namespace Kelvo.LocalServices;

/// <summary>One admitted request to the API, with who sent it.</summary>
internal sealed class ApiCall(HttpContext context, Records records, Account? viewer)
{
    private const int DefaultCount = 20;
    private const int LargestCount = 100;

    public HttpContext Context => context;

    /// <summary>Null only on open routes.</summary>
    public Account? Viewer => viewer;

    public Account Account => viewer ?? throw Refusal.SignInRequired();

    /// <summary>The id in the path.</summary>
    public string Id => context.Route("id");

    public Replies Replies { get; } = new(records, context.Origin(), viewer);

    /// <summary>Answers with the page that the query asks for, and the address of the next.</summary>
    /// <param name="cursorName">The client spells the cursor in two ways, depending on the list.</param>
    public ListReply List<T>(Func<PageRequest, Page<T>> read, Func<T, object> reply, string cursorName = "max_id")
    {
        var count = (int)Math.Clamp(context.Number("count") ?? DefaultCount, 1, LargestCount);
        var page = read(new PageRequest(count, context.Number(cursorName) ?? long.MaxValue));
        var query = QueryString.Create(context.Request.Query.Where(field => field.Key != cursorName));
        var next = page.Next is { } cursor
            ? new LinkReply(context.Request.Path + query.Add(cursorName, cursor.ToString(CultureInfo.InvariantCulture)))
            : null;
        return new ListReply([.. page.Items.Select(reply)], next);
    }
}
