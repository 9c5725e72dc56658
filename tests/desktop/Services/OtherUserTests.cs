/*
 * Checks that private services, hidden addresses and sign-in listeners on the loopback address
 * serve only the user they belong to. AsOther runs an action on a thread that acts as a second
 * user, so sockets opened there belong to that user, and Get makes a bare HTTP request that shows
 * a hang-up as empty text. The tests pair a foreign attempt with one of their own, or ask
 * SocketOwner directly. They need root on Linux and are skipped elsewhere.
 */
using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using System.Text;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;
using Kelvo.LocalServices;

namespace Kelvo.Desktop.Tests;

/// <summary>Plays another user of the same machine, as whom only root can open sockets.</summary>
public sealed class OtherUserTests : IDisposable
{
    /// <summary>
    /// The same number stands as text in the test data for SUDO_UID below; the two must stay equal.
    /// </summary>
    private const int OtherUser = 54321;

    private readonly ScratchFolders folders;
    private readonly TestHost host;

    public OtherUserTests()
    {
        Assert.SkipUnless(
            OperatingSystem.IsLinux() && Environment.IsPrivilegedProcess && !SocketOwner.IsInContainer,
            "It needs root on a Linux that tells users apart.");

        // What a constructor leaves behind when it skips its test is never disposed.
        folders = new();
        host = new();
    }

    public void Dispose()
    {
        // The variable belongs to the whole process, so it is removed before other tests run.
        Environment.SetEnvironmentVariable("SUDO_UID", null);
        host.Dispose();
        folders.Dispose();
    }

    [Theory]
    [InlineData(false, "", "")]
    [InlineData(false, "54321", "HTTP/1.1 200 OK")]
    [InlineData(true, "", "HTTP/1.1 200 OK")]
    public void Private_services_answer_only_their_own_user_also_under_sudo(bool isShared, string sudoer, string status)
    {
        // Set before the services start, so it holds whenever they look at it.
        Environment.SetEnvironmentVariable("SUDO_UID", sudoer);
        using var services = ServiceHost.Start(new ServiceOptions(folders.Root) { IsShared = isShared });
        var terms = new Uri(services.Address, "terms");
        var isSilent = status.Length == 0;
        // The test's own user is answered in all three cases.
        Assert.StartsWith("HTTP/1.1 200", Get(terms));
        // Keeps the status line only. A hang-up gives empty text, whose first part is empty as
        // well and so equals the expected status.
        Assert.Equal(status, AsOther(() => Get(terms, isSilent: isSilent)).Split('\r')[0]);
        // The same from a socket tied to the loopback card, whose owner must be recognised just as
        // well.
        Assert.Equal(status, AsOther(() => Get(terms, isBoundToCard: true, isSilent)).Split('\r')[0]);
    }

    [Fact]
    public void A_hidden_address_and_the_end_of_a_sign_in_are_open_to_their_own_user_only()
    {
        var hidden = HiddenAddress.For(new Uri("https://kelvo.example/news?ticket=t"));
        // The foreign visit comes first and must not use the address up: the next visit, our own,
        // is still redirected, and only the one after that finds nothing.
        Assert.Empty(AsOther(() => Get(hidden, isSilent: true)));
        Assert.Contains("Location: https://kelvo.example/news?ticket=t\r\n", Get(hidden));
        Assert.StartsWith("HTTP/1.1 404", Get(hidden));

        using var signIn = new LoopbackRedirect();
        var delivered = new List<string>();
        signIn.Expect("https://kelvo.example/?state=s", delivered.Add);
        // Path and state are right here, so only the owner of the socket can be the reason to
        // ignore it.
        AsOther(() => Get(new Uri($"{signIn.RedirectUri}?state=s&code=theirs")));
        Get(new Uri($"{signIn.RedirectUri}?state=s&code=mine"));
        host.Step();
        Assert.Equal([$"{signIn.RedirectUri}?state=s&code=mine"], delivered);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Another_user_who_has_hung_up_or_hides_on_another_card_is_not_let_in(bool hangsUp)
    {
        // Only the case that hides needs a card besides the loopback one, so only that case is
        // skipped without it.
        var card = NetworkInterface.GetAllNetworkInterfaces().FirstOrDefault(card => card.Name != "lo")?.Name;
        Assert.SkipWhen(!hangsUp && card is null, "It needs a second network card.");
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        TcpClient theirs = null!;
        AsOther(() =>
        {
            theirs = new TcpClient(AddressFamily.InterNetwork);
            // Allows the decoy below to listen on the same port while this connection still
            // exists.
            theirs.Client.SetSocketOption(SocketOptionLevel.Socket, SocketOptionName.ReuseAddress, true);
            theirs.Client.Bind(new IPEndPoint(IPAddress.Any, 0));
            theirs.Connect((IPEndPoint)listener.LocalEndpoint);
            return "";
        });
        // Closes their socket at the end in both cases; a second Dispose does no harm.
        using var hidden = theirs;
        // Accepted before they hang up, so our end and its two addresses remain to be asked about.
        using var line = listener.AcceptSocket();

        // Once the system no longer finds theirs, it names this one of ours.
        using var decoy = new TcpListener(IPAddress.Any, ((IPEndPoint)line.RemoteEndPoint!).Port);
        decoy.Start();
        if (hangsUp)
            theirs.Dispose();
        else
            BindToCard(theirs, card!);

        // The system forgets the owner a moment after that.
        Thread.Sleep(100);
        // An owner that cannot be found must count as a stranger. A lookup content with the port
        // alone would find the decoy, which is ours, and say yes.
        Assert.False(SocketOwner.IsOurs((IPEndPoint)line.RemoteEndPoint!, (IPEndPoint)line.LocalEndPoint!));
    }

    [Fact]
    public void A_window_does_not_take_another_users_program_on_the_old_port_for_its_services()
    {
        TcpListener trap = null!;
        AsOther(() =>
        {
            trap = new TcpListener(IPAddress.Loopback, 0);
            trap.Start();
            return "";
        });
        // Leaves an address behind as if earlier services had run there, while another user's
        // program now listens on that port.
        SafeFile.Replace(
            Path.Combine(LocalServicesConnection.StateFolderFor(folders.Root), "address"),
            Encoding.UTF8.GetBytes($"http://{trap.LocalEndpoint}/windows/last"));
        using (trap)
        using (var services = host.Await<ServicesConnection>((done, fail) => ServicesConnection.Open(folders.Root, done, fail)))
        {
            Assert.NotEqual(((IPEndPoint)trap.LocalEndpoint).Port, services.Address.Port);
            // Nothing accepts on the trap, so a connection to it would still be pending. None may
            // even have been tried.
            Assert.False(trap.Pending());
        }

        // They write into the folder until they have ended.
        host.StepUntil(() =>
        {
            // Null means that the folder is still taken. Once it is free, the claim is given back
            // at once and the folders can be deleted.
            using var free = StateFolder.TryTake(LocalServicesConnection.StateFolderFor(folders.Root));
            return free is not null;
        });
    }

    /// <summary>Gives nothing when the other end hangs up.</summary>
    /// <param name="isSilent">Only waits for that, and asks nothing.</param>
    private static string Get(Uri address, bool isBoundToCard = false, bool isSilent = false)
    {
        using var line = new TcpClient(AddressFamily.InterNetwork);
        // Tied to the card before connecting, so the connection is made through it from the start.
        if (isBoundToCard)
            BindToCard(line, "lo");

        line.Connect(address.Host, address.Port);
        // Poll returns true once the other end closes, and false after 20 seconds without that.
        // Nothing was asked, so no answer is expected to wake it.
        if (isSilent)
            return line.Client.Poll(TimeSpan.FromSeconds(20), SelectMode.SelectRead) ? "" : "Nobody hung up.";

        try
        {
            // Asks for the connection to be closed after the answer, as ReadToEnd returns only
            // when the stream ends.
            line.GetStream().Write(Encoding.ASCII.GetBytes(
                $"GET {address.PathAndQuery} HTTP/1.1\r\nHost: {address.Authority}\r\nConnection: close\r\n\r\n"));
            return new StreamReader(line.GetStream()).ReadToEnd();
        }
        catch (IOException)
        {
            // A connection that is reset counts as a hang-up too, not as a failed test.
            return "";
        }
    }

    private static void BindToCard(TcpClient line, string card)
    {
        // Linux's own numbers for the socket level and for tying a socket to a device. The card's
        // name is passed with a closing zero byte.
        const int OfSocket = 1, BindToDevice = 25;
        line.Client.SetRawSocketOption(OfSocket, BindToDevice, Encoding.ASCII.GetBytes(card + "\0"));
    }

    /// <summary>A socket belongs to the user as whom its thread may use files at that time.</summary>
    private static string AsOther(Func<string> act)
    {
        var result = "";
        // The change of user applies to the calling thread alone, so it is made on a new thread
        // that ends with it, and the test's thread stays root. Join waits for the result. An
        // exception that leaves the action would end the process, as nothing on that thread
        // catches it.
        var thread = new Thread(() =>
        {
            SetFileUser(OtherUser);
            result = act();
        });
        thread.Start();
        thread.Join();
        return result;
    }

    [DllImport("libc", EntryPoint = "setfsuid")]
    private static extern void SetFileUser(int user);
}
