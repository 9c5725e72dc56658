/*
 * Runs the services as child processes, to test a kill in mid-upload, several processes on one
 * database, and the settings that are read at the start. Start launches a process, Join waits for
 * the address file in its state folder and keeps a request open, and End kills the process and
 * waits until it is gone. The first two tests sign in through the base class's own host and Stop
 * it before children work on the same records folder. Each test ends its processes in a finally
 * block, so that a failed check leaves none running.
 */
using System.Diagnostics;
using System.Net.Sockets;
using System.Text;

namespace Kelvo.LocalServices.Tests;

public sealed class ProcessTests : ServicesTest
{
    private static readonly HttpClient Client = new(new SocketsHttpHandler { UseProxy = false });

    /// <summary>The requests that windows keep open, without which private services end after half a minute.</summary>
    private readonly List<HttpResponseMessage> windows = [];

    [Fact]
    public void Services_that_are_killed_in_an_upload_keep_all_that_they_confirmed_and_nothing_else()
    {
        // The token is issued by the host under the test clock but checked in a child process that
        // cannot see that clock, so both must agree on the time.
        Clock.Now = DateTimeOffset.UtcNow;
        var token = SignIn("Ada").Token;
        Stop();
        var file = Uploads.Vrm(1 << 20);
        var state = Path.Combine(Folder, "state");
        string id;
        using (var process = Start("private", Folder, state, RecordsFolder))
        {
            try
            {
                var address = Join(state);
                id = new Caller(address, token).AddModel("Mio", file);
                // A raw socket can promise more than it sends: the header announces 9000000 bytes
                // and only about a third follows, so the upload cannot finish before the kill.
                using var line = new TcpClient(address.Host, address.Port);
                line.GetStream().Write(Encoding.ASCII.GetBytes(
                    $"POST /api/character_models/{id}/versions HTTP/1.1\r\nHost: localhost\r\nX-Api-Version: 3\r\n"
                    + $"Authorization: Bearer {token}\r\nContent-Type: multipart/form-data; boundary=b\r\n"
                    + "Content-Length: 9000000\r\n\r\n--b\r\nContent-Disposition: form-data; name=\"model_file\"\r\n\r\n"));
                line.GetStream().Write(Uploads.Vrm(3 << 20));

                // The part that has arrived is on the disk, not in memory.
                WaitUntil(() => StoredFiles().Any(path => new FileInfo(path).Length > 2 << 20));
                process.Kill();
            }
            finally
            {
                End(process);
            }
        }

        // Using Host after Stop gives services in this process again, on the records that the
        // killed process left.
        var ada = new Caller(Host.Address, token);
        Assert.Equal(file, ada.Download(ada.License(id).Id).Bytes);
        // One file is the confirmed model; a second would be the rest of the upload that was cut
        // off.
        Assert.Single(StoredFiles());
    }

    [Fact]
    public void A_damaged_database_is_mended_once_by_two_starts_together_and_never_under_services_that_have_it_open()
    {
        SignIn("Ada");
        var key = Host.Key;
        Stop();
        var started = new List<Process>();
        // Starts all the processes before it joins any, so that they meet at the database. Each
        // has its own state folder, but they share the records folder and its key.
        Caller[] StartAll(params string[] names)
        {
            var states = names.Select(name => Path.Combine(Folder, name)).ToList();
            started.AddRange(states.ConvertAll(state => Start("private", Folder, state, RecordsFolder)));
            return [.. states.Select(state => new Caller(Join(state)) { Headers = { ["X-Kelvo-Key"] = key } })];
        }

        try
        {
            Assert.Equal("[\"Ada\"]", StartAll("running")[0].Get("/oauth/names").Text);

            // The second page holds the accounts.
            using (var file = new FileStream(
                Path.Combine(RecordsFolder, "records.db"), FileMode.Open, FileAccess.Write, FileShare.ReadWrite))
            {
                // Zeroes bytes 4096 to 8191 while the first process still has the file open, which
                // is why the stream shares reading and writing.
                file.Position = 4096;
                file.Write(new byte[4096]);
            }

            // The process from "running" still has the database open, so the new one must answer
            // with an error and set no copy aside.
            Assert.Equal(InternalServerError, StartAll("beside")[0].Get("/oauth/names").Status);
            Assert.Empty(Directory.GetFiles(RecordsFolder, "*.damaged-*"));
            // All must be gone before a mend is allowed. The finally block ends these again, which
            // does nothing to a process that has exited.
            started.ForEach(End);

            Assert.All(StartAll("one", "other"), window => Assert.Equal(OK, window.Get("/oauth/names").Status));
            Assert.Single(Directory.GetFiles(RecordsFolder, "*.damaged-*"));
        }
        finally
        {
            started.ForEach(End);
        }
    }

    [Fact]
    public void Shared_services_take_their_address_folder_and_title_data_from_the_usual_settings()
    {
        File.WriteAllText(Path.Combine(Folder, "appsettings.json"), """{ "TitleData": { "MaintenanceMode": "Share" } }""");
        using var process = Start("shared", Folder, "--urls", "http://127.0.0.1:0", "--data", Folder);
        try
        {
            // Select is lazy, so lines are read only until the one with the address turns up, and
            // 20 at most. Port 0 lets the system choose, so the real port is known only from the
            // last word of that line.
            var lines = Enumerable.Range(0, 20).Select(_ => process.StandardOutput.ReadLine() ?? "");
            var address = new Uri(lines.First(line => line.Contains("listening on")).Split(' ')[^1]);
            var login = new Caller(address).Send("POST", "/backend/login", Json("""{"titleId":"kelvo","customId":"a"}"""));
            var titleData = new Caller(address, $"{login.Json["session"]}")
                .Send("POST", "/backend/title-data", Json("""{"keys":["MaintenanceMode"]}"""));
            Assert.Equal("""{"MaintenanceMode":"Share"}""", titleData.Text);
            Assert.Contains("type=\"password\"", new Caller(address).Get("/oauth/sign-in").Text);
            Assert.True(File.Exists(Path.Combine(RecordsFolder, "records.db")));
        }
        finally
        {
            End(process);
        }
    }

    private static StringContent Json(string text) => new(text, null, "application/json");

    private static Process Start(params string[] arguments) => Process.Start(
        new ProcessStartInfo("dotnet", [typeof(ServiceHost).Assembly.Location, .. arguments]) { RedirectStandardOutput = true })!;

    private static void End(Process process)
    {
        process.Kill();
        process.WaitForExit();
    }

    /// <summary>Opens a window of the services that were started with that state folder, and gives their address.</summary>
    private Uri Join(string state)
    {
        var addressFile = Path.Combine(state, "address");
        WaitUntil(() => File.Exists(addressFile));
        var address = new Uri(File.ReadAllText(addressFile));
        // Returns once the headers are in and leaves the body open. The list keeps hold of the
        // response, so that the connection is not dropped during the test.
        windows.Add(Client.Send(new HttpRequestMessage(HttpMethod.Get, address), HttpCompletionOption.ResponseHeadersRead));
        return address;
    }

    private static void WaitUntil(Func<bool> condition) => Assert.True(SpinWait.SpinUntil(condition, TimeSpan.FromSeconds(60)));
}
