using System.Net;
using System.Net.Sockets;
using System.Text.RegularExpressions;

namespace Kelvo.LocalServices.Tests;

/// <summary>Speaks to the services as the program or a browser does: with forms, cookies, and perhaps a token.</summary>
/// <param name="source">The caller's own address, for tests that need a second computer.</param>
public sealed class Caller(Uri address, string? token = null, IPAddress? source = null)
{
    private static readonly HttpClient Client = new(NewHandler());

    private readonly HttpClient client = source is null ? Client : ClientAt(source);

    private readonly CookieContainer cookies = new();

    public string? Token => token;

    public Dictionary<string, string> Headers { get; } = new() { ["X-Api-Version"] = "3" };

    /// <summary>Multipart as soon as one value is bytes.</summary>
    public static HttpContent Form(params (string Name, object Value)[] fields)
    {
        if (fields.All(field => field.Value is string))
            return new FormUrlEncodedContent(fields.Select(field => KeyValuePair.Create(field.Name, (string)field.Value)));

        var form = new MultipartFormDataContent();
        foreach (var (name, value) in fields)
        {
            if (value is byte[] bytes)
                form.Add(new ByteArrayContent(bytes), name, "../../escape.dat");
            else
                form.Add(new StringContent((string)value), name);
        }

        return form;
    }

    public Answer Get(string path) => Send("GET", path);

    public Answer Post(string path, params (string, object)[] fields) => Send("POST", path, Form(fields));

    public Answer Send(string method, string path, HttpContent? body = null)
    {
        using var request = new HttpRequestMessage(new HttpMethod(method), new Uri(address, path)) { Content = body };
        foreach (var (name, value) in Headers)
            request.Headers.Add(name, value);

        request.Headers.Authorization = token is null ? null : new("Bearer", token);
        request.Headers.TryAddWithoutValidation("Cookie", cookies.GetCookieHeader(address));
        using var answer = client.Send(request);
        foreach (var cookie in answer.Headers.TryGetValues("Set-Cookie", out var set) ? set : [])
            cookies.SetCookies(address, cookie);

        using var bytes = new MemoryStream();
        answer.Content.ReadAsStream().CopyTo(bytes);
        return new Answer(answer.StatusCode, bytes.ToArray(), answer.Headers.Location?.OriginalString);
    }

    /// <summary>Hands the sign-in on to the site with a ticket, as the program does for the browser.</summary>
    public Caller OpenSite()
    {
        Get($"/?ticket={Post("/api/browser_tickets").Data["ticket"]}");
        return this;
    }

    /// <summary>The anti-forgery token of the site's forms. Who is not signed in finds one beside a published model.</summary>
    public string FormToken() =>
        Regex.Match(Get("/settings").Text + Get("/models").Text, "form_token\" value=\"(\\w+)").Groups[1].Value;

    public Answer Submit(string path, params (string, object)[] fields) => Post(path, [("form_token", FormToken()), .. fields]);

    /// <summary>Makes a character with a model, uploads the file if there is one, and gives the model's id.</summary>
    public string AddModel(string name, byte[]? file = null)
    {
        var id = $"{Post("/api/character_models", ("character_name", name)).Data["character_model"]!["id"]}";
        if (file is not null)
            Assert.NotNull(Post($"/api/character_models/{id}/versions", ("model_file", file)).Data);

        return id;
    }

    public Answer License(string modelId, string kind = "") =>
        Post($"/api/download_licenses{kind}", ("character_model_id", modelId));

    public Answer Download(string licenseId) => Get($"/api/download_licenses/{licenseId}/download");

    private static SocketsHttpHandler NewHandler() => new() { UseProxy = false, AllowAutoRedirect = false, UseCookies = false };

    private static HttpClient ClientAt(IPAddress source)
    {
        var handler = NewHandler();
        handler.ConnectCallback = async (context, cancel) =>
        {
            var socket = new Socket(SocketType.Stream, ProtocolType.Tcp);
            socket.Bind(new IPEndPoint(source, 0));
            await socket.ConnectAsync(context.DnsEndPoint, cancel);
            return new NetworkStream(socket, ownsSocket: true);
        };
        return new HttpClient(handler);
    }
}
