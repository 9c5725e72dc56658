/*
 * Moves a user from the program's own services to a shared server that runs as a separate process.
 * The app is stopped, pointed at the server through its settings file, and started again. A plain
 * HTTP client then plays the browser: it opens the recorded address, posts the form and follows
 * the redirect back to the waiting app. A restart at the end shows that the sign-in lasts.
 */
using System.Diagnostics;
using System.Net;
using System.Text.RegularExpressions;
using Kelvo.Desktop;
using Kelvo.Main;

namespace Kelvo.Tests;

public sealed class SharedServicesTests : ProgramTest
{
    [Fact]
    public void Whoever_moves_to_shared_services_signs_in_with_the_browser_and_has_their_characters_again()
    {
        StartAtHome();
        App.Stop();
        using var server = Serve();
        try
        {
            var origin = AddressOf(server);
            // The settings are written and loaded while the app is stopped, because Start has to
            // find the new origin in place.
            File.WriteAllText(Path.Combine(App.DataFolder, "settings.json"), $$"""{ "services": "{{origin}}" }""");
            DesktopSettings.Current = DesktopSettings.Load(App.DataFolder);
            App.OpenServices = (onOpened, onError) => ServicesConnection.Open(RunningProgram.Content, onOpened, onError);
            App.Start();
            App.FinishLogin();
            Assert.Equal(Mode.Welcome, Main.Mode);

            Main.Login(unloadUnusedAssetsBeforeLogin: false);
            Host.StepUntil(() => App.Device.OpenedAddresses.Count > 0);
            // The cookie container carries cookies from the page's GET to the form's POST, as a
            // browser would.
            using var browser = new HttpClient(new SocketsHttpHandler { UseProxy = false, CookieContainer = new() });
            Assert.Contains("go back to Kelvo", CreateAccount(browser, App.Device.OpenedAddresses[0], "ada"));
            App.FinishLogin();
            Assert.True(Main is { ModeIsHome: true, SelectedCharacter.Name: "Hinata", DeviceSheets.Sheets: [] });

            App.Restart();
            Assert.Equal((Mode.Home, origin), (Main.Mode, App.Model.SiteUrl));
            App.Stop();
        }
        finally
        {
            // The settings are static, so a later test would otherwise still point at the killed
            // server.
            DesktopSettings.Current = new();
            server.Kill();
            server.WaitForExit();
        }
    }

    private static string AddressOf(Process server)
    {
        // ReadLine blocks until the server writes a line and returns null once its output ends, so
        // a server that dies early leads to the exception and not to an endless wait.
        while (server.StandardOutput.ReadLine() is { } line)
        {
            if (Regex.Match(line, "http://127.0.0.1:[0-9]+") is { Success: true } address)
                return address.Value;
        }

        throw new InvalidOperationException("The services ended without listening.");
    }

    /// <summary>Fills in the form of the sign-in page, follows the redirect, and returns the page at its end.</summary>
    private static string CreateAccount(HttpClient browser, string page, string name) => Task.Run(async () =>
    {
        // Takes the first hidden field by name and value. The value is decoded because the page
        // holds it HTML-escaped, while the form encodes it anew. The body runs on the thread pool,
        // so blocking on Result does not hold up its continuations.
        var hidden = Regex.Match(await browser.GetStringAsync(page), "type=\"hidden\" name=\"(.+?)\" value=\"(.+?)\"").Groups;
        using var form = new FormUrlEncodedContent(new Dictionary<string, string>
        {
            [hidden[1].Value] = WebUtility.HtmlDecode(hidden[2].Value),
            ["name"] = name,
            ["password"] = "a long password",
            ["intent"] = "create",
        });
        using var answer = await browser.PostAsync(page, form);
        return await answer.Content.ReadAsStringAsync();
    }).Result;

    /// <summary>Starts the process that <c>./serve</c> starts, on a free port.</summary>
    private Process Serve()
    {
        // Port 0 lets the system choose a free port, which AddressOf then reads from the
        // redirected output.
        var start = LocalServicesConnection.ServicesProgram(
            "shared", RunningProgram.Content, "--urls", "http://127.0.0.1:0", "--data", Path.Combine(App.DataFolder, "server"));
        start.RedirectStandardOutput = true;
        return Process.Start(start)!;
    }
}
