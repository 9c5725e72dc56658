using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Kelvo.Engine.Hosting;

/// <summary>Lets a question to an input method fail if that ends before it answers.</summary>
/// <remarks>
/// Xlib would wait for ever. It sees nothing but answers then, so the news of the end is disguised as an answer without
/// content, and comes once more after the question.
/// </remarks>
internal static unsafe partial class X11Question
{
    private const int ReminderInterval = 50;
    private const int DestroyNotify = 17;
    private const int ClientMessage = 33;

    private static readonly Timer Reminder = new(_ => Remind());

    private static delegate* unmanaged[Cdecl]<nint, Event*, void*, int> readEnd;
    private static nint display;
    private static string server = "";
    private static nint answerKind;
    private static bool isOpen;
    private static Event end;

    /// <param name="name">The input method's.</param>
    public static void Prepare(nint ownDisplay, string name)
    {
        (display, server) = (ownDisplay, $"@server={name}");
        answerKind = XInternAtom(display, "_XIM_PROTOCOL", 0);
        readEnd = XESetWireToEvent(display, DestroyNotify, &ReadEnd);
    }

    public static void Begin()
    {
        isOpen = true;
        Reminder.Change(ReminderInterval, ReminderInterval);
    }

    public static void Finish()
    {
        isOpen = false;
        Reminder.Change(Timeout.Infinite, Timeout.Infinite);
        if (end.Type == 0)
            return;

        var late = end;
        end = default;
        XPutBackEvent(display, &late);
    }

    /// <summary>
    /// Some input methods overlook a question that comes while they change their own windows, until they hear of anything else.
    /// That may be the next press of Shift, and the window would stand still until then.
    /// </summary>
    private static void Remind()
    {
        var connection = XOpenDisplay(XDisplayString(display));
        if (connection == 0)
            return;

        var kind = XInternAtom(connection, server, 0);
        var window = XGetSelectionOwner(connection, kind);
        var reminder = new Event { Type = ClientMessage, Window = window, MessageKind = kind, Format = 32 };
        if (window != 0)
            XSendEvent(connection, window, 0, 0, &reminder);

        XCloseDisplay(connection);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int ReadEnd(nint display, Event* read, void* raw)
    {
        var isEvent = readEnd(display, read, raw);
        if (!isOpen)
            return isEvent;

        // The answer is said to be in a property that does not exist.
        end = *read;
        read->Type = ClientMessage;
        read->MessageKind = answerKind;
        read->Format = 32;
        read->Length = 0;
        read->Property = answerKind;
        return isEvent;
    }

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XInternAtom(nint display, string name, int onlyIfExists);

    [LibraryImport("libX11.so.6")]
    private static partial delegate* unmanaged[Cdecl]<nint, Event*, void*, int> XESetWireToEvent(
        nint display, int type, delegate* unmanaged[Cdecl]<nint, Event*, void*, int> reader);

    [LibraryImport("libX11.so.6")]
    private static partial nint XDisplayString(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport("libX11.so.6")]
    private static partial nint XGetSelectionOwner(nint display, nint selection);

    [LibraryImport("libX11.so.6")]
    private static partial void XSendEvent(nint display, nint window, int propagates, nint eventMask, Event* sent);

    [LibraryImport("libX11.so.6")]
    private static partial void XCloseDisplay(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial void XPutBackEvent(nint display, Event* read);

    // Xlib's XEvent, with the fields of its XClientMessageEvent.
    [StructLayout(LayoutKind.Sequential, Size = 192)]
    private struct Event
    {
        public int Type;
        public nint Serial;
        public int IsSent;
        public nint Display;
        public nint Window;
        public nint MessageKind;
        public int Format;
        public nint Length;
        public nint Property;
    }
}
