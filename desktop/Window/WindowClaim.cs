using System.Diagnostics;
using System.IO.Pipes;
using System.Text;
using Kelvo.Engine.Files;

namespace Kelvo.Desktop;

/// <summary>
/// Makes this process the one window of a data folder. It holds a lock, which the system frees however the process ends, and
/// listens on a pipe that only the same user can open, through which later starts hand over their link.
/// </summary>
public sealed class WindowClaim : IDisposable
{
    private const PipeOptions Options = PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly;
    private const int LongestMessage = 16 * 1024;

    /// <summary>How the runtime says that another process has locked a file: on Windows, on Linux and on macOS.</summary>
    private static readonly int[] LockedFile = [unchecked((int)0x80070020), 11, 35];

    private static readonly TimeSpan CallTime = TimeSpan.FromSeconds(5);

    private readonly FileStream hold;
    private readonly NamedPipeServerStream pipe;
    private readonly CancellationTokenSource end = new();

    private WindowClaim(FileStream hold, string folder)
    {
        this.hold = hold;

        // A name that nobody can guess is one that nobody can take first. A socket's path is too short for the data folder.
        var name = $"kelvo-{Guid.NewGuid():N}";
        if (!OperatingSystem.IsWindows())
            name = Path.Combine(Path.GetTempPath(), name);

        SafeFile.Replace(AddressFile(folder), Encoding.UTF8.GetBytes(name));
        pipe = new NamedPipeServerStream(name, PipeDirection.InOut, 1, PipeTransmissionMode.Byte, Options);
    }

    /// <summary>Claims the folder, or returns null once the window that has it has taken <paramref name="link"/>.</summary>
    /// <exception cref="IOException">The folder cannot be written, or its window does not answer in time.</exception>
    public static WindowClaim? ClaimOrHandOver(string folder, string? link, TimeSpan patience)
    {
        var message = Encoding.UTF8.GetBytes(link ?? "");
        if (message.Length > LongestMessage)
            throw new IOException("The link is too long.");

        Directory.CreateDirectory(folder);

        // The other window may be just starting or just ending, so both ways are tried in turn.
        for (var clock = Stopwatch.StartNew(); ; Thread.Sleep(50))
        {
            if (TryLock(folder) is { } hold)
                return Claim(hold, folder);

            if (Task.Run(() => TryHandOver(folder, message, patience)).Result)
                return null;

            if (clock.Elapsed > patience)
                throw new IOException($"Another window uses {folder}, but does not answer.");
        }
    }

    /// <summary>Answers later starts from now on; until then they wait.</summary>
    /// <param name="take">
    /// Is called on a worker thread with the link or null, and its task succeeds once the window has taken over. The token is
    /// cancelled when the start has given up: its user may try again, and wants the link to arrive once.
    /// </param>
    public void Listen(Func<string?, CancellationToken, Task> take) => _ = Task.Run(async () =>
    {
        while (!end.IsCancellationRequested)
        {
            try
            {
                await pipe.WaitForConnectionAsync(end.Token);
                await Answer(take);
            }
            catch (Exception error) when (IsBrokenCall(error))
            {
                // A stranger, or a caller that went away, must not keep the next one out.
            }
        }
    });

    public void Dispose()
    {
        end.Cancel();
        pipe.Dispose();
        hold.Dispose();
    }

    private static string AddressFile(string folder) => Path.Combine(folder, "window.address");

    private static bool IsBrokenCall(Exception error) =>
        error is IOException or UnauthorizedAccessException or OperationCanceledException or TimeoutException;

    private static FileStream? TryLock(string folder)
    {
        try
        {
            return new FileStream(
                Path.Combine(folder, "window.lock"), FileMode.OpenOrCreate, FileAccess.Write, FileShare.None);
        }
        catch (IOException error) when (LockedFile.Contains(error.HResult))
        {
            return null;
        }
    }

    private static WindowClaim Claim(FileStream hold, string folder)
    {
        try
        {
            return new WindowClaim(hold, folder);
        }
        catch
        {
            hold.Dispose();
            throw;
        }
    }

    private static async Task<bool> TryHandOver(string folder, byte[] message, TimeSpan patience)
    {
        try
        {
            if (await File.ReadAllTextAsync(AddressFile(folder)) is not { Length: > 0 } name)
                return false;

            using var timeout = new CancellationTokenSource(patience);
            await using var window = new NamedPipeClientStream(".", name, PipeDirection.InOut, Options);
            await window.ConnectAsync(200, timeout.Token);
            await window.WriteAsync((byte[])[.. BitConverter.GetBytes((ushort)message.Length), .. message], timeout.Token);
            return await window.ReadAsync(new byte[1], timeout.Token) == 1;
        }
        catch (Exception error) when (IsBrokenCall(error))
        {
            return false;
        }
    }

    private async Task Answer(Func<string?, CancellationToken, Task> take)
    {
        try
        {
            using var timeout = new CancellationTokenSource(CallTime);
            var length = new byte[sizeof(ushort)];
            await pipe.ReadExactlyAsync(length, timeout.Token);
            var message = new byte[BitConverter.ToUInt16(length)];
            await pipe.ReadExactlyAsync(message, timeout.Token);

            var givenUp = new CancellationTokenSource();
            var hangUp = AwaitHangUp(givenUp);
            await take(message.Length == 0 ? null : Encoding.UTF8.GetString(message), givenUp.Token);
            await pipe.WriteAsync(new byte[1], end.Token);

            // Windows drops what is unread when a pipe is disconnected, so the caller hangs up first.
            await hangUp.WaitAsync(CallTime);
        }
        finally
        {
            pipe.Disconnect();
        }
    }

    /// <summary>The caller says no more, so reading ends when it hangs up. It may have done so long ago.</summary>
    private async Task AwaitHangUp(CancellationTokenSource givenUp)
    {
        try
        {
            _ = await pipe.ReadAsync(new byte[1], end.Token);
        }
        finally
        {
            await givenUp.CancelAsync();
        }
    }
}
