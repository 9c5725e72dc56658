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
    private static partial void XGetErrorText(nint display, int code, byte* text, int length);

    // Xlib's XErrorEvent.
    private readonly record struct ErrorEvent(
        int Type, nint Display, nuint Resource, nuint Serial, byte Code, byte Request, byte MinorRequest);
}
