namespace Kelvo.LocalServices;

/// <summary>Enters pages into the routing table. A post reaches its handler only with a good anti-forgery token.</summary>
internal sealed class SiteRoutes(Routes routes, Records records)
{
    public void Get(string pattern, Func<Visit, IResult> handler) =>
        routes.Map("GET", pattern, context => Task.FromResult(handler(new Visit(context, records))), Refuse);

    public void Post(string pattern, Func<Visit, Form, IResult> handler) => routes.Map("POST", pattern, async context =>
    {
        var visit = new Visit(context, records);
        using var form = await Form.Read(context, records.Files);
        return visit.IsOwnForm(form)
            ? handler(visit, form)
            : throw Refusal.Forbidden(visit.Say(
                "This form is out of date. Go back, load the page again and try once more.",
                "フォームの有効期限が切れています。ページを読み込み直して、もう一度お試しください。"));
    }, Refuse);

    /// <summary>Gives an address that no route knows the same page as one that is private.</summary>
    public Task AnswerUnknown(HttpContext context, RequestDelegate next) =>
        context.GetEndpoint() is null ? Refuse(context, Refusal.NotFound("page")).ExecuteAsync(context) : next(context);

    private IResult Refuse(HttpContext context, Refusal refusal)
    {
        var visit = new Visit(context, records);
        var (title, text) = refusal.Status == StatusCodes.Status404NotFound
            ? (visit.Say("Not found", "見つかりません"), visit.Say("This page does not exist, or is private.", "ページが存在しないか、非公開です。"))
            : (visit.Say("That did not work", "エラーが発生しました"), refusal.Message);
        return visit.Page(title, Html.Of($"<p>{text}</p>"), Layout.Narrow, refusal.Status);
    }
}
