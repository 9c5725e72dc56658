using Microsoft.AspNetCore.WebUtilities;

namespace Kelvo.LocalServices;

// What tests and measures can do without HTTP, since they own the process.
public sealed partial class ServiceHost
{
    /// <summary>Every route that the services answer.</summary>
    public IEnumerable<RouteEntry> RouteTable => ((IEndpointRouteBuilder)web).DataSources
        .SelectMany(source => source.Endpoints)
        .Cast<RouteEndpoint>()
        .Select(route => new RouteEntry(
            route.Metadata.GetRequiredMetadata<IHttpMethodMetadata>().HttpMethods.Single(), route.RoutePattern.RawText!));

    /// <summary>Gives the tokens of a finished sign-in, and makes the account if the name is new.</summary>
    public Tokens SignIn(string name, Scopes scopes = Scopes.All) => oauth.Issue(Records.Accounts.Enter(name).Id, scopes);

    /// <summary>Does what the user and the browser do with the sign-in page's address, and gives the redirect.</summary>
    public string Authorize(string authorizeUrl, string name)
    {
        var request = AuthorizeRequest.Read(new QueryCollection(QueryHelpers.ParseQuery(new Uri(authorizeUrl).Query)), options);
        return request.RedirectWith(oauth.IssueCode(request, Records.Accounts.Enter(name)));
    }
}

/// <summary>One row of the routing table.</summary>
public sealed record RouteEntry(string Method, string Pattern);
