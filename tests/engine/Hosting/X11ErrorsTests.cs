/*
 * Provokes the two kinds of Xlib failure that by default end the process, a refused request and a
 * lost connection, and checks that X11Errors prevents this. Each test opens its own connection
 * through direct imports from libX11 and is skipped without an X display.
 */
using System.Net.Sockets;
using System.Runtime.InteropServices;
using Kelvo.Engine.Hosting;

namespace Kelvo.Engine.Tests.Hosting;

public sealed class X11ErrorsTests
{
    [Fact]
    public void A_request_to_a_window_that_is_gone_does_not_end_the_program()
    {
        using var host = new TestHost();
        Assert.SkipUnless(OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") is not null, "Needs X11.");
        var display = XOpenDisplay(0);
        X11Errors.Survive();

        XMapWindow(display, window: 1);
        // Requests are buffered and their errors come back later; XSync sends them and waits, so
        // the error has been handled on return.
        XSync(display, 0);

        Assert.Contains("BadWindow", Assert.Single(host.Entries).Text);
        XCloseDisplay(display);
    }

    [Fact]
    public void A_lost_server_ends_neither_the_process_nor_holds_up_a_thread()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") is not null, "Needs X11.");
        var display = XOpenDisplay(0);
        X11Errors.EndInOrderWithout(display);
        // Cutting the socket under Xlib imitates a server that has gone. The descriptor remains
        // Xlib's, hence ownsHandle is false.
        using (var line = new Socket(new SafeSocketHandle(XConnectionNumber(display), ownsHandle: false)))
            line.Shutdown(SocketShutdown.Both);

        XSync(display, 0);

        // A second thread must not hang on the dead connection. As a background thread it cannot
        // keep the process alive if it does.
        var other = new Thread(() => XSync(display, 0)) { IsBackground = true };
        other.Start();
        Assert.True(other.Join(TimeSpan.FromSeconds(30)));
        XCloseDisplay(display);
    }

    [DllImport("libX11.so.6")]
    private static extern nint XOpenDisplay(nint name);

    [DllImport("libX11.so.6")]
    private static extern int XConnectionNumber(nint display);

    [DllImport("libX11.so.6")]
    private static extern void XMapWindow(nint display, nuint window);

    [DllImport("libX11.so.6")]
    private static extern void XSync(nint display, int discards);

    [DllImport("libX11.so.6")]
    private static extern void XCloseDisplay(nint display);
}
