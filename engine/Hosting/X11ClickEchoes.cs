using System.Runtime.InteropServices;
using static SDL.SDL3;

namespace Kelvo.Engine.Hosting;

/// <summary>Keeps SDL from counting a click twice under X11.</summary>
/// <remarks>
/// SDL hears each button from the mouse itself and again from the pointer that the mouse moves, and ignores a press while
/// the button is down. A window manager that inspects clicks holds back the pointer's events, so that a short click
/// arrives as press, release, press, release. The echo bears the server's time of the original, which gives it away.
/// To the mouse itself SDL listens only while it has the focus, so the click that brings a window to the front is no echo.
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

    // The buttons above 3 begin with the wheel's, which SDL sorts out by itself.
    public static unsafe bool Admits(nint raw)
    {
        var cookie = (Cookie*)raw;
        if (cookie->Header is not { Type: GenericEvent, Kind: ButtonPress or ButtonRelease } || cookie->Data is null)
            return true;

        var report = cookie->Data;
        return report->Button > 3
            || !Heard.IsEcho(report->Device, report->Source, (uint)report->Time, hasFocus: SDL_GetKeyboardFocus() != null);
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
