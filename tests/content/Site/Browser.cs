/*
 * Runs ChromeDriver as a child process and turns simple calls such as Open, Click and Evaluate
 * into its HTTP commands. The constructor starts the driver, reads the port from its output and
 * opens a session, whose path then prefixes the commands. Calls are synchronous and pass through
 * Send, which unwraps the "value" of the reply or throws with the driver's message. Dispose must
 * be called, as it ends the session, kills the processes and deletes the temporary folder with the
 * downloads.
 */
using System.Diagnostics;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Kelvo.Content.Tests.Site;

/// <summary>A headless Chromium with an empty profile, driven through ChromeDriver by the W3C WebDriver protocol.</summary>
public sealed class Browser : IDisposable
{
    private const int Width = 1200, Height = 800;

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("kelvo-browser-");
    /// <summary>
    /// The driver listens on this machine, so a configured proxy is bypassed. The three minutes
    /// exceed the 60 seconds the driver may wait for an element, so its own error arrives before
    /// the client gives up.
    /// </summary>
    private readonly HttpClient client = new(new SocketsHttpHandler { UseProxy = false }) { Timeout = TimeSpan.FromMinutes(3) };
    private readonly Process driver;
    /// <summary>
    /// Stays null until the driver has accepted a session, which is how Dispose knows whether there
    /// is one to delete.
    /// </summary>
    private readonly string session;

    public Browser()
    {
        // Port 0 lets the driver pick a free port, so several browsers can run side by side.
        // Driver must not be null here; callers check it first.
        driver = Process.Start(new ProcessStartInfo(Driver!, "--port=0") { RedirectStandardOutput = true })!;
        try
        {
            client.BaseAddress = new Uri($"http://127.0.0.1:{ReadPort()}/");
            session = $"session/{Send(HttpMethod.Post, "session", Capabilities())!["sessionId"]}";
        }
        catch
        {
            // A caller gets no object when the constructor throws, so the process and the folder
            // have to be cleaned up here.
            Dispose();
            throw;
        }
    }

    /// <summary>Null when the machine has none.</summary>
    public static string? Driver => (Environment.GetEnvironmentVariable("PATH") ?? "").Split(Path.PathSeparator)
        .Select(path => Path.Combine(path, OperatingSystem.IsWindows() ? "chromedriver.exe" : "chromedriver"))
        .FirstOrDefault(File.Exists);

    public string Downloads => Path.Combine(folder.FullName, "downloads");

    public void Open(string address) => Post("url", new { url = address });

    /// <summary>Like all that take a CSS selector, it waits for the element to be there.</summary>
    public void Click(string selector) => Post($"{Find(selector)}/click", new { });

    public void Type(string selector, string text) => Post($"{Find(selector)}/value", new { text });

    public string TextOf(string selector) => $"{Send(HttpMethod.Get, $"{session}/{Find(selector)}/text")}";

    /// <summary>
    /// Takes a single expression, since it is placed after "return": "document.title" runs as
    /// "return document.title". A result of null comes back as null.
    /// </summary>
    public JsonNode? Evaluate(string expression) =>
        Post("execute/sync", new { script = $"return {expression}", args = Array.Empty<string>() });

    public void Resize(int width, int height) => Post("window/rect", new { width, height });

    /// <summary>A PNG file of the whole page, also of what lies below the window.</summary>
    public byte[] Photograph()
    {
        var command = new { cmd = "Page.captureScreenshot", @params = new { captureBeyondViewport = true } };
        return Convert.FromBase64String($"{Post("goog/cdp/execute", command)!["data"]}");
    }

    public void Dispose()
    {
        try
        {
            if (session is not null)
                Send(HttpMethod.Delete, session);
        }
        finally
        {
            // Runs even if deleting the session failed. The whole tree is killed, the browser
            // included, before the folder goes, because a process still using a download could
            // prevent its deletion.
            driver.Kill(entireProcessTree: true);
            driver.WaitForExit();
            driver.Dispose();
            client.Dispose();
            folder.Delete(recursive: true);
        }
    }

    private string ReadPort()
    {
        // Blocks until the driver names its port or closes its output. A line ending in
        // "successfully on port 53124." yields "53124".
        while (driver.StandardOutput.ReadLine() is { } line)
        {
            if (Regex.Match(line, @"successfully on port (\d+)") is { Success: true } started)
                return started.Groups[1].Value;
        }

        throw new InvalidOperationException("ChromeDriver ended before it named its port.");
    }

    private object Capabilities()
    {
        List<string> args =
        [
            "--headless", "--disable-gpu", "--disable-quic", "--disable-component-update", "--disable-dev-shm-usage",
            "--no-proxy-server", "--hide-scrollbars", $"--window-size={Width},{Height}",
        ];

        // Chromium refuses to start as root with its sandbox.
        if (Environment.IsPrivilegedProcess)
            args.Add("--no-sandbox");

        var prefs = new { download = new { default_directory = Downloads }, credentials_enable_service = false };
        // A dictionary, because "goog:chromeOptions" cannot be the name of a C# property. The
        // implicit timeout, in milliseconds, is what makes Find wait up to a minute for an
        // element.
        var wishes = new Dictionary<string, object>
        {
            ["goog:chromeOptions"] = new { args, prefs },
            ["timeouts"] = new { @implicit = 60_000 },
        };
        return new { capabilities = new { alwaysMatch = wishes } };
    }

    /// <summary>
    /// The reply is an object with one property whose value is the element's id. Taking the single
    /// value avoids spelling out the protocol's fixed key.
    /// </summary>
    private string Find(string selector) =>
        $"element/{Post("element", new { @using = "css selector", value = selector })!.AsObject().Single().Value}";

    private JsonNode? Post(string command, object body) => Send(HttpMethod.Post, $"{session}/{command}", body);

    private JsonNode? Send(HttpMethod method, string path, object? body = null)
    {
        // ChromeDriver needs the body's length beforehand.
        using var content = new StringContent(JsonSerializer.Serialize(body), Encoding.UTF8, "application/json");
        using var request = new HttpRequestMessage(method, path) { Content = body is null ? null : content };
        using var answer = client.Send(request);
        // The reply is parsed before the status is checked, because a failed command puts its
        // message into "value" as well.
        var value = JsonNode.Parse(answer.Content.ReadAsStream())!["value"];
        return answer.IsSuccessStatusCode ? value : throw new InvalidOperationException($"{path}: {value?["message"]}");
    }
}
