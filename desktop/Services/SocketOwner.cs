using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using System.Runtime.InteropServices;

namespace Kelvo;

/// <summary>
/// Tells whose a TCP socket of this machine is. Linux answers that to everybody, in microseconds (sock_diag(7)).
/// </summary>
internal static class SocketOwner
{
    private const int Netlink = 16, Datagram = 2, CloseOnExec = 0x80000, Diagnosis = 4;
    private const int QuestionLength = 72, AnswerLength = 88, PeerPortPlace = 22, OwnerPlace = 80, FilePlace = 84;
    private const ushort ByFamily = 20, Request = 1;
    private const byte IPv4 = 2, Tcp = 6;
    private const uint Nobody = uint.MaxValue;
    private const int TooManyFilesOfSystem = 23, TooManyFiles = 24;

    /// <summary>
    /// In a container, the browser of the same person may well run outside as a user of another number. Elsewhere, a process is
    /// in the first of the system's process namespaces, which always has this name.
    /// </summary>
    public static readonly bool IsInContainer =
        OperatingSystem.IsLinux() && new FileInfo("/proc/self/ns/pid").LinkTarget != "pid:[4026531836]";

    /// <summary>Whoever starts a window with sudo has a browser, and maybe other windows, as themselves.</summary>
    private static string? UserBehindRoot => CurrentUser() == 0 ? Environment.GetEnvironmentVariable("SUDO_UID") : null;

    /// <summary>
    /// Whether the socket belongs to this user, or to root, whom nothing keeps out. Null where the system does not tell.
    /// </summary>
    /// <param name="socket">The socket's own address, which is one of IPv4.</param>
    /// <param name="peer">The address at its other end; null for a socket that listens.</param>
    public static bool? IsOurs(IPEndPoint socket, IPEndPoint? peer)
    {
        if (!OperatingSystem.IsLinux() || OwnerOf(socket, peer) is not { } owner)
            return null;

        if (owner == 0 || owner == CurrentUser() || $"{owner}" == UserBehindRoot)
            return true;

        return IsInContainer ? null : false;
    }

    private static uint? OwnerOf(IPEndPoint socket, IPEndPoint? peer)
    {
        if (peer is null)
            return Find(socket, new IPEndPoint(IPAddress.Any, 0));

        // Whoever binds a socket to another card once it is connected hides it, but not our end of the connection.
        return Find(socket, peer) ?? (Find(peer, socket) is null ? null : Nobody);
    }

    private static uint? Find(IPEndPoint socket, IPEndPoint peer)
    {
        using var handle = new SafeSocketHandle(OpenSocket(Netlink, Datagram | CloseOnExec, Diagnosis), ownsHandle: true);

        // Others can see to it that no file is left to ask with, which must not let them in.
        if (handle.IsInvalid)
            return Marshal.GetLastPInvokeError() is TooManyFilesOfSystem or TooManyFiles ? Nobody : null;

        try
        {
            // The answer is there as soon as the question has been sent.
            using var kernel = new Socket(handle) { Blocking = false };
            kernel.Send(QuestionFor(socket, peer));
            var answer = new byte[1024];
            if (kernel.Receive(answer) < AnswerLength || BitConverter.ToUInt16(answer, sizeof(uint)) != ByFamily)
                return null;

            // Where it finds no such connection, the system names whoever listens on the socket's port.
            if (BinaryPrimitives.ReadUInt16BigEndian(answer.AsSpan(PeerPortPlace)) != peer.Port)
                return Nobody;

            // Once its program has closed it, a socket is no file any more, and is said to be root's.
            return BitConverter.ToUInt32(answer, FilePlace) == 0 ? Nobody : BitConverter.ToUInt32(answer, OwnerPlace);
        }
        catch (SocketException)
        {
            return null;
        }
    }

    private static byte[] QuestionFor(IPEndPoint socket, IPEndPoint peer)
    {
        using var bytes = new MemoryStream(QuestionLength);
        using var question = new BinaryWriter(bytes);
        question.Write(QuestionLength);
        question.Write(ByFamily);
        question.Write(Request);
        question.Write(new byte[8]);
        question.Write([IPv4, Tcp, 0, 0]);
        question.Write(new byte[4]);
        question.Write(IPAddress.HostToNetworkOrder((short)socket.Port));
        question.Write(IPAddress.HostToNetworkOrder((short)peer.Port));
        WriteAddress(socket);
        WriteAddress(peer);

        // On loopback, which is always card 1: asked about no card, the system leaves out a socket that is bound to one.
        question.Write(1);

        // Whatever the system's own number for the socket.
        question.Write(-1L);
        return bytes.ToArray();

        void WriteAddress(IPEndPoint end)
        {
            question.Write(end.Address.MapToIPv4().GetAddressBytes());
            question.Write(new byte[12]);
        }
    }

    [DllImport("libc", EntryPoint = "socket", SetLastError = true)]
    private static extern int OpenSocket(int family, int type, int protocol);

    [DllImport("libc", EntryPoint = "geteuid")]
    private static extern uint CurrentUser();
}
