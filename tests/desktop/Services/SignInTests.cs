/*
 * Covers signing in to the local services: which names are let in, where keys, tickets and tokens
 * may go, how services prove themselves, and how a redirect reaches the program. PageOf builds the
 * authorize address that PrivateSignIn or the services take, and the result comes back through
 * callbacks that the test host runs. LoopbackRedirect stands for the other way, in which a browser
 * visits a local port. The current settings are static, so Dispose puts the defaults back.
 */
using System.Net;
using System.Net.Sockets;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;
using Kelvo.LocalServices;

namespace Kelvo.Desktop.Tests;

public sealed class SignInTests : IDisposable
{
    private readonly ScratchFolders folders = new();
    private readonly TestHost host = new();
    /// <summary>
    /// Goes past a configured proxy, so that requests to the loopback address arrive directly.
    /// </summary>
    private readonly HttpClient browser = new(new SocketsHttpHandler { UseProxy = false });

    public void Dispose()
    {
        DesktopSettings.Current = new();
        browser.Dispose();
        host.Dispose();
        folders.Dispose();
    }

    [Fact]
    public void Private_services_follow_the_settings_and_know_the_same_names_whatever_content_they_hand_out()
    {
        // Set before the services are opened, as they are to follow the client id given here.
        DesktopSettings.Current = new() { ClientId = "mine" };
        string[] contents = [Path.Combine(folders.Root, "one"), Path.Combine(folders.Root, "moved")];
        using (var first = Open(contents[0]))
        using (var second = Open(contents[1]))
        {
            // PageOf writes the default client id, so it is exchanged for the one in the settings.
            var page = PageOf(first, PrivateSignIn.RedirectUri).Replace("kelvo-desktop", "mine");
            var redirect = host.Await<string>((done, fail) => new PrivateSignIn(first).SignIn(page, " Ada ", done, fail));
            Assert.Matches("^kelvo://signed-in\\?code=[\\w-]+&state=s1$", redirect);
            // Asked of the services for the other content, which must know the name as well. The
            // spaces around it are gone.
            Assert.Equal(["Ada"], host.Await<IReadOnlyList<string>>(new PrivateSignIn(second).ListNames));
        }

        // Waits until both state folders can be taken, so that nothing is still using them when
        // Dispose deletes the folders.
        host.StepUntil(() => contents.All(content =>
        {
            using var free = StateFolder.TryTake(LocalServicesConnection.StateFolderFor(content));
            return free is not null;
        }));
    }

    /// <summary>
    /// The long name has 26 letters and 7 digits, 33 characters. The third hides a zero-width
    /// space, and the last is reserved despite its full-width letters and leading space.
    /// </summary>
    [Theory]
    [InlineData(" ", NameFault.Empty)]
    [InlineData("abcdefghijklmnopqrstuvwxyz1234567", NameFault.TooLong)]
    [InlineData("Kel\u200Bvo", NameFault.Unprintable)]
    [InlineData(" ＫＥＬＶＯ", NameFault.Reserved)]
    public void A_name_that_is_refused_says_why(string name, NameFault fault)
    {
        using var services = ServiceHost.Start(folders.Root);
        var connection = new ServicesConnection(services.Address, services.Key);
        var error = Failure(connection, PageOf(connection, PrivateSignIn.RedirectUri), name);
        Assert.Equal(fault, Assert.IsType<NameRefusedException>(error).Fault);
    }

    [Fact]
    public void Key_ticket_and_token_go_to_no_other_services()
    {
        var own = new ServicesConnection(new Uri("http://127.0.0.1:1/"), "key");
        var other = new ServicesConnection(new Uri("https://kelvo.example/"));
        // The page belongs to other services than the connection, so signing in must fail before
        // the key goes anywhere.
        Assert.IsType<InvalidOperationException>(Failure(own, PageOf(other, PrivateSignIn.RedirectUri), "Ada"));

        // The second address begins with the same text as our own but has port 12, so comparing
        // text would let it in. The third resolves to /OAuth/authorize, which takes no ticket,
        // however its letters are cased or its path is written.
        string[] pages = ["http://127.0.0.1:1/hearts", "http://127.0.0.1:12/", "http://127.0.0.1:1/a/../OAuth/authorize"];
        Assert.Equal([true, false, false], pages.Select(page => own.TakesTicket(new Uri(page))));

        // The issuer stays the same when services with the same key move to another port.
        Assert.Equal(own.Issuer, new ServicesConnection(new Uri("http://127.0.0.1:2/"), "key").Issuer);
        Assert.NotEqual(own.Issuer, other.Issuer);
    }

    [Fact]
    public void Services_prove_that_they_have_the_key_and_the_port()
    {
        using var services = ServiceHost.Start(folders.Root, folders.Root);
        using var request = new HttpRequestMessage(HttpMethod.Get, services.ConnectAddress);
        request.Headers.Add("X-Kelvo-Challenge", "c");
        // Returns once the headers are there, since the proof is in them and the body need not
        // end.
        using var answer = browser.Send(request, HttpCompletionOption.ResponseHeadersRead);
        var proof = answer.Headers.GetValues("X-Kelvo-Proof").Single();
        Assert.Equal(RunningServices.ProofFor("c", services.Address.Port, folders.Root), proof);
        // The port is part of the proof, so one made for a neighbouring port must not match.
        Assert.NotEqual(RunningServices.ProofFor("c", services.Address.Port + 1, folders.Root), proof);
    }

    [Fact]
    public void The_listener_delivers_only_the_request_with_its_path_and_state_and_only_once()
    {
        using var services = ServiceHost.Start(new ServiceOptions(folders.Root) { IsShared = true });
        using var listener = new LoopbackRedirect();
        var page = PageOf(new ServicesConnection(services.Address), listener.RedirectUri);
        var delivered = new List<string>();
        listener.Expect(page, delivered.Add);
        var port = new Uri(listener.RedirectUri).Port;
        // This connection sends nothing and stays open. It must not keep the listener from serving
        // the visits below.
        using var idle = new TcpClient("127.0.0.1", port);

        var redirect = services.Authorize(page, "Ada");
        // A wrong state, a wrong path, and then the right address twice. The second right visit is
        // also answered with OK but must not be delivered again.
        string[] visits = [redirect.Replace("=s1", "=s2"), redirect.Replace("/signed-in", "/favicon.ico"), redirect, redirect];
        Assert.Equal(
            [HttpStatusCode.NotFound, HttpStatusCode.NotFound, HttpStatusCode.OK, HttpStatusCode.OK], visits.Select(Visit));
        host.Step();
        Assert.Equal([redirect], delivered);
        // After the delivery the port is closed, even though the idle connection never finished.
        Assert.Throws<SocketException>(() => new TcpClient("127.0.0.1", port));
    }

    [Fact]
    public void A_cancelled_listener_delivers_nothing()
    {
        var listener = new LoopbackRedirect();
        listener.Expect("https://kelvo.example/?state=s1", _ => Assert.Fail("The redirect was delivered."));
        Assert.Equal(HttpStatusCode.OK, Visit($"{listener.RedirectUri}?code=c&state=s1"));
        // The visit has been answered, but its delivery waits for the host's next step. Disposing
        // in between must drop it; otherwise the callback would fail inside the step and show up
        // in the host's errors.
        listener.Dispose();
        host.Step();
        Assert.Empty(host.Errors);
    }

    /// <summary>
    /// The challenge has 43 characters, the length of a SHA-256 hash in unpadded base64url, as the
    /// S256 method requires.
    /// </summary>
    private static string PageOf(ServicesConnection services, string redirectUri) =>
        $"{services.Origin}/oauth/authorize?client_id=kelvo-desktop&response_type=code&redirect_uri={redirectUri}"
        + $"&code_challenge_method=S256&code_challenge={new string('c', 43)}&state=s1";

    private ServicesConnection Open(string content) =>
        host.Await<ServicesConnection>((done, fail) => ServicesConnection.Open(content, done, fail));

    /// <summary>
    /// The callbacks are swapped: the sign-in's error is the awaited result, and a sign-in that
    /// succeeds fails the test.
    /// </summary>
    private Exception Failure(ServicesConnection services, string page, string name) => host.Await<Exception>((done, fail) =>
        new PrivateSignIn(services).SignIn(page, name, _ => fail(new Exception("The name was let in.")), done));

    private HttpStatusCode Visit(string address)
    {
        using var answer = browser.Send(new HttpRequestMessage(HttpMethod.Get, address));
        return answer.StatusCode;
    }
}
