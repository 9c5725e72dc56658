/*
 * Runs WebGet against a real TCP listener on this machine and checks how each way of failing is
 * reported. A test sends a request, lets Answer play the server by hand where one is needed, then
 * steps the host until the callback has filled the result field. Port 0 lets the system pick a
 * free port, so Address is only usable after the constructor has started the listener.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;

namespace Kelvo.Engine.Tests.Files;

public sealed class WebGetTests : IDisposable
{
    private readonly ScratchFolders folders = new();
    private readonly TestHost host = new();
    private readonly TcpListener server = new(IPAddress.Loopback, 0);
    private WebResult? result;

    public WebGetTests() => server.Start();

    private Uri Address => new($"http://{server.LocalEndpoint}/thing");

    public void Dispose()
    {
        server.Dispose();
        host.Dispose();
        folders.Dispose();
    }

    /// <summary>
    /// Answer sends the four bytes of "body" whatever it promised, so a promise of 9 is cut short
    /// when the client is disposed. The file still holds those four bytes then, as it does after a
    /// 404. Only the missing folder leaves no file.
    /// </summary>
    [Theory]
    [InlineData("200 OK", 4, "file", WebOutcome.Success)]
    [InlineData("404 Not Found", 4, "file", WebOutcome.HttpError)]
    [InlineData("200 OK", 9, "file", WebOutcome.NetworkError)]
    [InlineData("200 OK", 4, "no/such/folder", WebOutcome.FileError)]
    public void The_outcome_tells_who_failed(string status, int promised, string file, WebOutcome expected)
    {
        var path = Path.Combine(Folders.Cache, file);
        new WebGet(Address).SendToFile(path, answer => result = answer);
        Answer(status, promised).Dispose();
        host.StepUntil(() => result is not null);
        Assert.Equal(expected, result!.Outcome);
        Assert.Equal(expected != WebOutcome.FileError, File.Exists(path) && File.ReadAllText(path) == "body");
    }

    [Fact]
    public void A_server_that_never_answers_is_given_up()
    {
        // Nobody accepts here: the listener's backlog takes the connection, and then no answer
        // comes.
        new WebGet(Address) { Timeout = TimeSpan.FromSeconds(0.1) }.Send(answer => result = answer);
        host.StepUntil(() => result is not null);
        Assert.Equal((WebOutcome.NetworkError, "Timed out."), (result!.Outcome, result.Error));
    }

    [Fact]
    public void An_answer_beyond_the_limit_does_not_reach_the_disk()
    {
        var path = Path.Combine(Folders.Cache, "file");
        new WebGet(Address) { LargestBody = 3 }.SendToFile(path, answer => result = answer);
        // The connection stays open until the test ends, so the limit has to end the request, not
        // a closed line.
        using var endless = Answer("200 OK", promised: int.MaxValue);
        host.StepUntil(() => result is not null);
        Assert.Equal((WebOutcome.NetworkError, "The answer is larger than 3 bytes."), (result!.Outcome, result.Error));
        Assert.InRange(new FileInfo(path).Length, 0, 3);
    }

    [Fact]
    public void Only_web_addresses_are_fetched() =>
        Assert.Throws<ArgumentException>(() => new WebGet(new Uri("file:///etc/passwd")).Send(_ => { }));

    private TcpClient Answer(string status, int promised)
    {
        var client = server.AcceptTcpClient();
        var reader = new StreamReader(client.GetStream());
        // Stops at the blank line that ends the request's headers, or at null if the client hangs
        // up. Closing a socket with unread input can reset the connection and lose the answer.
        while (reader.ReadLine() is { Length: > 0 })
        {
        }

        client.GetStream().Write(Encoding.ASCII.GetBytes($"HTTP/1.1 {status}\r\nContent-Length: {promised}\r\n\r\nbody"));
        return client;
    }
}
