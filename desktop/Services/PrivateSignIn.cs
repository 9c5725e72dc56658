using System.Net;
using System.Net.Http.Json;
using Kelvo.Engine.Hosting;

namespace Kelvo.Desktop;

/// <summary>
/// Does for private services what the browser does for shared ones: it takes the address of the sign-in page and a name, and
/// comes back with the redirect. The services' key stands in for a password.
/// </summary>
public sealed class PrivateSignIn(ServicesConnection services)
{
    /// <summary>The redirect address of this way. It never reaches the system.</summary>
    public const string RedirectUri = "kelvo://signed-in";

    public const int LongestName = 32;

    private static readonly HttpClient Client = new(new SocketsHttpHandler { UseProxy = false, AllowAutoRedirect = false })
    {
        Timeout = TimeSpan.FromSeconds(30),
    };

    /// <summary>Lists the names that have signed in here, the latest first.</summary>
    public void ListNames(Action<IReadOnlyList<string>> onSuccess, Action<Exception> onError) =>
        Background.Run<IReadOnlyList<string>>(async () =>
        {
            using var answer = await Send(HttpMethod.Get, new Uri(services.Address, "oauth/names"), null);
            return await answer.EnsureSuccessStatusCode().Content.ReadFromJsonAsync<string[]>() ?? [];
        }, onSuccess, onError);

    /// <summary>Takes an account off that list until it signs in again. Its uploads stay where they are.</summary>
    public void Forget(string accountId, Action<Exception> onError) => Background.Run<HttpStatusCode>(async () =>
    {
        var address = new Uri(services.Address, $"oauth/names/{Uri.EscapeDataString(accountId)}");
        using var answer = await Send(HttpMethod.Delete, address, null);
        return answer.EnsureSuccessStatusCode().StatusCode;
    }, _ => { }, onError);

    /// <summary>Signs in, and makes the account if the name is new.</summary>
    /// <param name="authorizeUrl">The address that the service client wanted a browser to open.</param>
    /// <param name="onRedirect">Gets <see cref="RedirectUri"/> with code and state.</param>
    /// <param name="onError">Gets a <see cref="NameRefusedException"/> when the user should try another name.</param>
    public void SignIn(string authorizeUrl, string name, Action<string> onRedirect, Action<Exception> onError) =>
        Background.Run(async () =>
        {
            using var answer = await Send(HttpMethod.Post, new Uri(authorizeUrl), new FormUrlEncodedContent([new("name", name)]));
            if (answer is { StatusCode: HttpStatusCode.Redirect, Headers.Location: { } redirect })
                return redirect.OriginalString;

            var text = await answer.Content.ReadAsStringAsync();
            throw answer.StatusCode == HttpStatusCode.UnprocessableContent && Enum.TryParse<NameFault>(text, out var fault)
                ? new NameRefusedException(fault)
                : new HttpRequestException($"The services refused the sign-in with status {(int)answer.StatusCode}. {text}");
        }, onRedirect, onError);

    private async Task<HttpResponseMessage> Send(HttpMethod method, Uri address, HttpContent? form)
    {
        if (!services.IsPrivate || !services.IsOwn(address))
            throw new InvalidOperationException("The key is sent only to this window's private services.");

        using var request = new HttpRequestMessage(method, address) { Content = form };
        request.Headers.Add("X-Kelvo-Key", services.Key);
        return await Client.SendAsync(request);
    }
}
