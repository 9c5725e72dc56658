using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Kelvo.Engine.Hosting;

/// <summary>Keeps the program running when the X server refuses a request.</summary>
/// <remarks>
/// Xlib would end the process. Yet a request can always come too late: to the window of another program that has just ended,
/// for example. Who needs to know of a refusal asks Xlib for a moment, as OpenGL drivers do, and gives our handler back.
/// </remarks>
internal static unsafe partial class X11Errors
{
    public static void Survive() => XSetErrorHandler(&Report);

    /// <summary>Has a lost server, as at a logout, end the program in order. Xlib would end it on the spot.</summary>
    public static void EndInOrderWithout(nint display)
    {
        try
        {
            XSetIOErrorExitHandler(display, &GoOn, 0);
            XSetIOErrorHandler(&Quit);
        }
        catch (EntryPointNotFoundException)
        {
            // Before version 1.7, nothing keeps Xlib from ending the process.
        }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Quit(nint display)
    {
        WindowHost.Current?.Quit();
        return 0;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void GoOn(nint display, nint data)
    {
        // Xlib has locked it for the thread that was to end the process, and other threads would wait for ever.
        XUnlockDisplay(display);
        X11InputMethod.GiveUp();
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Report(nint display, ErrorEvent* error)
    {
        Span<byte> text = stackalloc byte[200];
        fixed (byte* start = text)
            XGetErrorText(display, error->Code, start, text.Length);

        var reason = Encoding.UTF8.GetString(text[..text.IndexOf((byte)0)]);
        Log.Warning($"The X server refused a request ({error->Request}.{error->MinorRequest}): {reason}");
        return 0;
    }

    [LibraryImport("libX11.so.6")]
    private static partial nint XSetErrorHandler(delegate* unmanaged[Cdecl]<nint, ErrorEvent*, int> handler);

    [LibraryImport("libX11.so.6")]
    private static partial nint XSetIOErrorHandler(delegate* unmanaged[Cdecl]<nint, int> handler);

    [LibraryImport("libX11.so.6")]
    private static partial void XSetIOErrorExitHandler(
        nint display, delegate* unmanaged[Cdecl]<nint, nint, void> handler, nint data);

    [LibraryImport("libX11.so.6")]
    private static partial void XUnlockDisplay(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial void XGetErrorText(nint display, int code, byte* text, int length);

    // Xlib's XErrorEvent.
    private readonly record struct ErrorEvent(
        int Type, nint Display, nuint Resource, nuint Serial, byte Code, byte Request, byte MinorRequest);
}
