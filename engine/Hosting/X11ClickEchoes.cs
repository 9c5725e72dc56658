using System.Runtime.InteropServices;
using static SDL.SDL3;

namespace Kelvo.Engine.Hosting;

/// <summary>Keeps SDL from counting a click twice under X11, and from missing the wheel.</summary>
/// <remarks>
/// SDL hears each button from the mouse itself and again from the pointer that the mouse moves, and ignores a press while
/// the button is down. A window manager that inspects clicks holds back the pointer's events, so that a short click
/// arrives as press, release, press, release. The echo bears the server's time of the original, which gives it away.
/// To the mouse itself SDL listens only while it has the focus, so the click that brings a window to the front is no echo.
/// Nor is a turn of the wheel, of which SDL believes the mouse alone: it gets the pointer's report as the mouse's own then.
/// </remarks>
internal sealed class X11ClickEchoes
{
    private const int GenericEvent = 35;
    private const int ButtonPress = 4;
    private const int ButtonRelease = 5;

    private static readonly X11ClickEchoes Heard = new();

    private readonly Dictionary<int, uint> latestTimeOfMouse = [];

    /// <param name="device">Who reports the change: the mouse itself, or its pointer.</param>
    /// <param name="time">The server's milliseconds, which wrap around.</param>
    public bool IsEcho(int device, int mouse, uint time, bool hasFocus)
    {
        if (device != mouse)
            return latestTimeOfMouse.TryGetValue(mouse, out var latest) && (int)(time - latest) <= 0;

        if (hasFocus)
            latestTimeOfMouse[mouse] = time;

        return false;
    }

    public static unsafe bool Admits(nint raw)
    {
        var cookie = (Cookie*)raw;
        if (cookie->Header is not { Type: GenericEvent, Kind: ButtonPress or ButtonRelease } || cookie->Data is null)
            return true;

        var report = cookie->Data;
        var hasFocus = SDL_GetKeyboardFocus() != null;

        // The buttons above 3 begin with the wheel's.
        if (report->Button <= 3)
            return !Heard.IsEcho(report->Device, report->Source, (uint)report->Time, hasFocus);

        if (!hasFocus)
            *report = *report with { Source = report->Device };

        return true;
    }

    // The beginnings of Xlib's XGenericEventCookie and of XInput 2's XIDeviceEvent, and what the two share.
    private readonly record struct Header(int Type, nuint Serial, int IsSent, nint Display, int Extension, int Kind);

    private readonly record struct DeviceEvent(Header Header, nuint Time, int Device, int Source, int Button);

    [StructLayout(LayoutKind.Sequential)]
    private unsafe struct Cookie
    {
        public Header Header;
        public uint Number;
        public DeviceEvent* Data;
    }
}
