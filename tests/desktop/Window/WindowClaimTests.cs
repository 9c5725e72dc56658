/*
 * Checks that one window at a time holds a folder and that later starts hand their link to it.
 * ClaimOrHandOver returns a claim when the folder is free, null when a running window has taken
 * the link, and throws an IOException when neither works out. The holder has to call Listen before
 * it can answer, and disposing its claim frees the folder.
 */
using System.Collections.Concurrent;
using System.IO.Pipes;
using System.Net.Sockets;

namespace Kelvo.Desktop.Tests;

public sealed class WindowClaimTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("kelvo-claim-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void Later_starts_hand_over_even_after_a_broken_call_until_the_window_has_ended()
    {
        ConcurrentQueue<string?> starts = [];
        using (var first = Claim(null)!)
        {
            first.Listen((link, _) =>
            {
                starts.Enqueue(link);
                return Task.CompletedTask;
            });
            // The address file holds the name of the window's pipe. This caller sends a single
            // byte and hangs up, and the window must go on answering afterwards.
            using (var broken = new NamedPipeClientStream(File.ReadAllText(Path.Combine(folder, "window.address"))))
            {
                broken.Connect();
                broken.WriteByte(9);
            }

            Assert.Null(Claim("kelvo://world/さくら"));
            Assert.Null(Claim(null));
        }

        // The first claim has been disposed, so this start gets the folder itself instead of null.
        using var next = Claim(null);
        Assert.NotNull(next);
        Assert.Equal(["kelvo://world/さくら", null], starts);
    }

    [Fact]
    public void A_start_is_told_only_once_its_link_is_taken_and_one_that_has_given_up_leaves_none_behind()
    {
        ConcurrentQueue<string?> starts = [];
        using var first = Claim(null)!;
        first.Listen(async (link, givenUp) =>
        {
            // Holds the early link back until its sender gives up. The delay then ends with an
            // exception, so the link never reaches the queue.
            if (link == "kelvo://early")
                await Task.Delay(Timeout.Infinite, givenUp);

            starts.Enqueue(link);
        });

        Assert.Throws<IOException>(() => WindowClaim.ClaimOrHandOver(folder, "kelvo://early", TimeSpan.FromSeconds(1)));
        // The window must still answer after a caller has given up.
        Assert.Null(Claim("kelvo://late"));
        Assert.Equal(["kelvo://late"], starts);
    }

    [Fact]
    public void A_window_that_does_not_answer_is_reported()
    {
        // Holds the folder but never calls Listen, so nobody answers the second start.
        using var silent = Claim(null);

        Assert.Throws<IOException>(() => WindowClaim.ClaimOrHandOver(folder, null, TimeSpan.FromMilliseconds(100)));
    }

    [Fact]
    public void A_folder_that_cannot_be_locked_is_reported_at_once_and_not_blamed_on_a_window()
    {
        using var socket = new Socket(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
        // Binding leaves a socket at the path of the lock, which cannot be opened like a plain
        // file.
        socket.Bind(new UnixDomainSocketEndPoint(Path.Combine(folder, "window.lock")));

        var error = Assert.ThrowsAny<IOException>(
            () => WindowClaim.ClaimOrHandOver(folder, null, TimeSpan.FromMilliseconds(100)));
        Assert.DoesNotContain("Another window", error.Message);
    }

    /// <summary>
    /// A minute is ample, so a slow machine does not turn a handover into an error.
    /// </summary>
    private WindowClaim? Claim(string? link) => WindowClaim.ClaimOrHandOver(folder, link, TimeSpan.FromSeconds(60));
}
