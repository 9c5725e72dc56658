namespace Kelvo.LocalServices;

/// <summary>Lets the site know a browser's user, by a cookie that it gets for a sign-in or for a one-time ticket.</summary>
internal sealed class BrowserSessions(Records records)
{
    private const string Cookie = "kelvo_session";
    private const string TicketField = "ticket";

    public static void SetCookie(HttpContext context, string name, string value) => context.Response.Cookies.Append(
        name, value, new CookieOptions { HttpOnly = true, SameSite = SameSiteMode.Lax, Secure = context.Request.IsHttps });

    public Account? AccountOf(HttpContext context) =>
        records.Secrets.Find(SecretKind.BrowserSession, context.Request.Cookies[Cookie]) is { } session
            ? records.Accounts.Find(session.HolderId)
            : null;

    public void Begin(HttpContext context, string accountId)
    {
        records.Secrets.Take(SecretKind.BrowserSession, context.Request.Cookies[Cookie]);
        SetCookie(context, Cookie, records.Secrets.Issue(SecretKind.BrowserSession, new Grant { HolderId = accountId }));
    }

    public void End(HttpContext context)
    {
        records.Secrets.Take(SecretKind.BrowserSession, context.Request.Cookies[Cookie]);
        context.Response.Cookies.Delete(Cookie);
    }

    /// <summary>
    /// Spends the ticket in any page's address and goes to the same page without it, whether it was good or not.
    /// </summary>
    public Task RedeemTicket(HttpContext context, RequestDelegate next)
    {
        var request = context.Request;
        if (!HttpMethods.IsGet(request.Method) || context.Query(TicketField) is not { } ticket)
            return next(context);

        if (!request.Path.StartsWithSegments("/oauth") && records.Secrets.Take(SecretKind.Ticket, ticket) is { } grant)
            Begin(context, grant.HolderId);

        var rest = request.Query.Where(field => !field.Key.Equals(TicketField, StringComparison.OrdinalIgnoreCase));
        return Visit.RedirectWithin(request.Path + QueryString.Create(rest)).ExecuteAsync(context);
    }
}
