namespace KelvoSDK.Networking;

/// <summary>Makes the connection for a method: POST and PUT send the form as their body, the others as their query.</summary>
public static class ConnectionFactory
{
    /// <returns>Null for a value that names no method.</returns>
    public static IHttpConnection? CreateHttpConnection(IHttpUrl url, HTTPMethods methods, IHttpParam? param, HttpHeader? header)
    {
        var form = param?.GetParam();
        var headers = new Dictionary<string, string>(header?.Header ?? []);
        return methods switch
        {
            HTTPMethods.Get => WithQuery(HttpMethod.Get),
            HTTPMethods.Head => WithQuery(HttpMethod.Head),
            HTTPMethods.Delete => WithQuery(HttpMethod.Delete),
            HTTPMethods.Post => Connect(HttpMethod.Post, url.FullPath, form ?? new WebForm()),
            HTTPMethods.Put => Connect(HttpMethod.Put, url.FullPath, form),
            _ => null,
        };

        HttpConnection WithQuery(HttpMethod method) =>
            Connect(method, form is null ? url.FullPath : $"{url.FullPath}?{form.EncodedText}", null);

        HttpConnection Connect(HttpMethod method, string address, WebForm? body) =>
            new(new HttpExchange(method, new Uri(address), headers, body is null ? null : new FormContent(body)));
    }
}
