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
    private static nint server;
    private static nint answerKind;
    private static bool isOpen;
    private static Event end;

    /// <param name="name">The input method's.</param>
    public static void Prepare(nint ownDisplay, string name)
    {
        display = ownDisplay;
        server = XInternAtom(display, $"@server={name}", 0);
        answerKind = XInternAtom(display, "_XIM_PROTOCOL", 0);
        readEnd = XESetWireToEvent(display, DestroyNotify, &ReadEnd);
    }

    public static void Begin()
    {
        isOpen = true;
        Reminder.Change(ReminderInterval, Timeout.Infinite);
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

    /// <summary>The X server has ended, and Xlib would still wait: it gets an answer without content.</summary>
    public static void GiveUp()
    {
        if (!isOpen)
            return;

        // Xlib looks at a new event in front of those that it has seen only once they are gone.
        Event seen;
        while (XEventsQueued(display, 0) > 0)
            XNextEvent(display, &seen);

        var answer = new Event { Type = ClientMessage, MessageKind = answerKind, Format = 32, Property = answerKind };
        XPutBackEvent(display, &answer);
    }

    /// <summary>
    /// Some input methods overlook a question that comes while they change their own windows, until they hear of anything else.
    /// That may be the next press of Shift, and the window would stand still until then.
    /// </summary>
    private static void Remind()
    {
        // Xlib would end the process here if the server ended.
        var connection = ConnectAlone(null, null);
        var owner = ReadOwner(connection, AskForOwner(connection, (uint)server), null);
        if (owner is not null && owner->Window != 0)
        {
            var reminder = new Message { Type = ClientMessage, Format = 32, Window = owner->Window, Kind = (uint)server };
            NativeMemory.Free(AwaitReceipt(connection, Send(connection, 0, owner->Window, 0, &reminder)));
        }

        NativeMemory.Free(owner);
        Disconnect(connection);
        if (isOpen)
            Reminder.Change(ReminderInterval, Timeout.Infinite);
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
    private static partial int XEventsQueued(nint display, int mode);

    [LibraryImport("libX11.so.6")]
    private static partial void XNextEvent(nint display, Event* read);

    [LibraryImport("libX11.so.6")]
    private static partial void XPutBackEvent(nint display, Event* read);

    [LibraryImport("libxcb.so.1", EntryPoint = "xcb_connect")]
    private static partial nint ConnectAlone(byte* display, int* screen);

    [LibraryImport("libxcb.so.1", EntryPoint = "xcb_get_selection_owner")]
    private static partial uint AskForOwner(nint connection, uint selection);

    [LibraryImport("libxcb.so.1", EntryPoint = "xcb_get_selection_owner_reply")]
    private static partial Owner* ReadOwner(nint connection, uint question, void** error);

    [LibraryImport("libxcb.so.1", EntryPoint = "xcb_send_event_checked")]
    private static partial uint Send(nint connection, byte propagates, uint window, uint eventMask, Message* sent);

    [LibraryImport("libxcb.so.1", EntryPoint = "xcb_request_check")]
    private static partial void* AwaitReceipt(nint connection, uint request);

    [LibraryImport("libxcb.so.1", EntryPoint = "xcb_disconnect")]
    private static partial void Disconnect(nint connection);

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

    // The protocol's answer to GetSelectionOwner, and its ClientMessage.
    [StructLayout(LayoutKind.Explicit)]
    private struct Owner
    {
        [FieldOffset(8)] public uint Window;
    }

    [StructLayout(LayoutKind.Explicit, Size = 32)]
    private struct Message
    {
        [FieldOffset(0)] public byte Type;
        [FieldOffset(1)] public byte Format;
        [FieldOffset(4)] public uint Window;
        [FieldOffset(8)] public uint Kind;
    }
}
