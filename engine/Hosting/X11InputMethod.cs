using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using System.Text.RegularExpressions;
using SDL;
using static SDL.SDL3;

namespace Kelvo.Engine.Hosting;

/// <summary>Speaks with the input method under X11, in SDL's place.</summary>
/// <remarks>
/// When an input method ends, Xlib frees all that belongs to it, and SDL would go on using that. So SDL is told that there is
/// none, which leaves it plain typing and dead keys, and what is composed comes from here. One that starts later is taken up.
/// </remarks>
internal static unsafe partial class X11InputMethod
{
    private const int KeyPress = 2;
    private const int KeyRelease = 3;
    private const nint PreeditCallbacks = 0x2;
    private const nint PreeditNothing = 0x8;
    private const nint StatusCallbacks = 0x200;
    private const nint StatusNothing = 0x400;
    private const nuint MarkedFeedback = 0x5;

    private static readonly Queue<InputEvent> Waiting = new();
    private static readonly List<(Rune Rune, bool IsMarked)> Composed = [];
    private static nint window;
    private static nint context;
    private static Spot spot;
    private static bool hasFocus;
    private static bool isAsked;
    private static string finished = "";

    /// <summary>The one that the user has chosen, in Xlib's words; null if there is none.</summary>
    private static string? Choice =>
        Environment.GetEnvironmentVariable("XMODIFIERS") is { } modifiers && NamesProgram().IsMatch(modifiers) ? modifiers : null;

    /// <summary>Must come before the window.</summary>
    public static void HideFromSdl()
    {
        if (!OperatingSystem.IsLinux() || Choice is null)
            return;

        // Under Wayland, SDL asks its own copy of the environment, and nothing is wrong with what it does then.
        SDL_GetEnvironment();
        SetEnvironment("XMODIFIERS", "@im=none", 1);
    }

    public static void Begin(nint display, nint ownWindow)
    {
        if (Choice is not { } choice)
            return;

        window = ownWindow;
        SetLocale(0, "");
        XSetLocaleModifiers(choice);
        X11Question.Prepare(display, NamesProgram().Match(choice).Groups[1].Value);
        XRegisterIMInstantiateCallback(display, 0, null, null, &Connect, 0);
    }

    /// <summary>Tells whether the user is typing text into this window.</summary>
    public static void SetFocus(bool value)
    {
        if (hasFocus == value)
            return;

        hasFocus = value;

        // A change to another window finishes the unfinished text as it stands. Many input methods would drop it.
        if (TextInput.IsActive && Composed.Count > 0)
        {
            KeepComposed();
            Reset();
        }

        if (!value && context != 0)
            TakeKeysBack();

        Ask(ApplyFocus);
    }

    /// <summary>Has the candidates shown below the caret.</summary>
    public static void MoveTo(in SDL_Rect caretArea)
    {
        spot = new Spot((short)caretArea.x, (short)(caretArea.y + caretArea.h));
        Ask(ApplySpot);
    }

    /// <summary>Drops what is being composed.</summary>
    public static void Reset()
    {
        Composed.Clear();
        Ask(() => XFree(Xutf8ResetIC(context)));
    }

    /// <summary>
    /// Waits for what the input method makes of a key, but not beyond the given time: other events may never pause. Many take
    /// one key after the other, and each would cost a frame.
    /// </summary>
    public static bool Answers(SDL_Event* raw, ulong end)
    {
        var left = (long)(end - SDL_GetTicks());
        return isAsked && (isAsked = hasFocus && left > 0 && SDL_WaitEventTimeout(raw, (int)left));
    }

    /// <summary>Takes the text that the user has confirmed. SDL may see every other event.</summary>
    public static bool Admits(nint raw)
    {
        var press = (KeyEvent*)raw;
        if (context == 0 || press->Type is not (KeyPress or KeyRelease))
            return true;

        isAsked = true;

        // Xlib tells of confirmed text by the press of a key that does not exist.
        if (press->Type == KeyRelease || press->KeyCode != 0)
        {
            if (press->Type == KeyPress)
                TakeModifiers(press->State);

            return true;
        }

        XFilterEvent(press, 0);
        var text = new byte[256];
        int length;
        while ((length = Read(text)) > text.Length)
            text = new byte[length];

        // Others confirm by themselves what a change to another window has finished.
        var confirmed = Encoding.UTF8.GetString(text, 0, length);
        if (confirmed != "" && (hasFocus || confirmed != finished))
            Insert(new TextEntered(confirmed));

        return false;

        int Read(byte[] room)
        {
            int state;
            fixed (byte* start = room)
                return Xutf8LookupString(context, press, start, room.Length, null, &state);
        }
    }

    /// <summary>When a key comes back from the input method, SDL may already have heard that Control was let go.</summary>
    private static void TakeModifiers(uint state) =>
        SDL_SetModState((SDL_GetModState() & ~(SDL_Keymod.SDL_KMOD_SHIFT | SDL_Keymod.SDL_KMOD_CTRL))
            | ((state & 1) != 0 ? SDL_Keymod.SDL_KMOD_LSHIFT : 0)
            | ((state & 4) != 0 ? SDL_Keymod.SDL_KMOD_LCTRL : 0));

    /// <summary>What stands at the place of the next user event among SDL's events.</summary>
    public static InputEvent Take() => Waiting.Dequeue();

    /// <summary>The X server has ended, and nobody is left to ask.</summary>
    public static void GiveUp()
    {
        context = 0;
        X11Question.GiveUp();
    }

    /// <summary>Keeps the order of text and keys.</summary>
    private static void Insert(InputEvent input)
    {
        SDL_Event raw = default;
        raw.user.type = (uint)SDL_EventType.SDL_EVENT_USER;
        if (SDL_PushEvent(&raw))
            Waiting.Enqueue(input);
    }

    /// <summary>For all that waits for an answer: the input method may have ended, or end before it gives one.</summary>
    private static void Ask(Action question)
    {
        if (context != 0)
            SDL_PumpEvents();

        if (context == 0)
            return;

        X11Question.Begin();
        question();
        X11Question.Finish();
    }

    /// <summary>
    /// Waits for the keys that the input method still has. Without the focus, Xlib sends no receipt for them: the input method
    /// would wait for it, and the first letter in the next field would be taken for the missing key, and not be composed.
    /// </summary>
    private static void TakeKeysBack()
    {
        do
        {
            isAsked = false;
            Ask(AwaitAnswers);
            SDL_PumpEvents();
        }
        while (isAsked);
    }

    /// <summary>The answer to any question comes after those to all keys.</summary>
    private static void AwaitAnswers()
    {
        nuint events;
        XGetICValues(context, Name("filterEvents"u8), &events, null);
    }

    private static void KeepComposed()
    {
        finished = string.Concat(Composed.Select(character => character.Rune));
        Insert(new TextEntered(finished));
    }

    private static void ApplySpot()
    {
        var place = spot;
        var attributes = XVaCreateNestedList(0, Name("spotLocation"u8), &place, null, null, null, null, null, null, null);
        XSetICValues(context, Name("preeditAttributes"u8), attributes, null);
        XFree(attributes);
    }

    private static void ApplyFocus()
    {
        if (hasFocus)
            XSetICFocus(context);
        else
            XUnsetICFocus(context);
    }

    [GeneratedRegex("@im=(?!none|local)([^@]+)")]
    private static partial Regex NamesProgram();

    private static void* Name(ReadOnlySpan<byte> literal) => Unsafe.AsPointer(ref MemoryMarshal.GetReference(literal));

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Connect(nint display, nint data, nint unused)
    {
        X11Question.Begin();
        Open(display);
        X11Question.Finish();
    }

    private static void Open(nint display)
    {
        var method = XOpenIM(display, 0, null, null);
        if (method == 0)
            return;

        var ended = new Listener(&Forget);
        XSetIMValues(method, Name("destroyCallback"u8), &ended, null);

        var start = new Listener(&Start);
        var draw = new Listener(&Draw);
        var ignored = new Listener(&Ignore);
        var callbacks = XVaCreateNestedList(0, Name("preeditStartCallback"u8), &start, Name("preeditDoneCallback"u8), &ignored,
            Name("preeditDrawCallback"u8), &draw, Name("preeditCaretCallback"u8), &ignored, null);
        context = XCreateIC(method, Name("inputStyle"u8), PreeditCallbacks | StatusCallbacks, Name("clientWindow"u8), window,
            Name("preeditAttributes"u8), callbacks, null);
        XFree(callbacks);

        // Some show the unfinished text in a window of their own.
        if (context == 0)
            context = XCreateIC(method, Name("inputStyle"u8), PreeditNothing | StatusNothing, Name("clientWindow"u8), window,
                null, null, null);

        if (context == 0)
            return;

        ApplySpot();
        ApplyFocus();
    }

    /// <summary>The input method has ended, and Xlib frees the context after this.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static nint Forget(nint method, nint data, Drawing* unused)
    {
        context = 0;
        if (hasFocus && Composed.Count > 0)
            KeepComposed();

        Composed.Clear();
        return 0;
    }

    /// <returns>How much text can be shown: any length.</returns>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static nint Start(nint source, nint data, Drawing* unused) => -1;

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static nint Ignore(nint source, nint data, Drawing* unused) => 0;

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static nint Draw(nint source, nint data, Drawing* drawing)
    {
        var first = Math.Clamp(drawing->First, 0, Composed.Count);
        Composed.RemoveRange(first, Math.Clamp(drawing->Length, 0, Composed.Count - first));
        var text = drawing->Text;
        if (text is not null && text->Characters is not null)
        {
            var characters = Marshal.PtrToStringUTF8((nint)text->Characters)!.EnumerateRunes();
            Composed.InsertRange(first, characters.Select((rune, i) =>
                (rune, text->Feedback is not null && i < text->Length && (text->Feedback[i] & MarkedFeedback) != 0)));
        }

        var marked = Composed.FindIndex(character => character.IsMarked);
        var markedLength = marked < 0 ? 0 : Composed.Skip(marked).TakeWhile(character => character.IsMarked).Count();
        var whole = string.Concat(Composed.Select(character => character.Rune));
        Insert(SdlInput.Composed(whole, marked < 0 ? drawing->Caret : marked, markedLength));
        return 0;
    }

    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetEnvironment(string name, string value, int overwrites);

    [LibraryImport("libc", EntryPoint = "setlocale", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint SetLocale(int category, string name);

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XSetLocaleModifiers(string modifiers);

    [LibraryImport("libX11.so.6")]
    private static partial void XRegisterIMInstantiateCallback(nint display, nint database, byte* name, byte* className,
        delegate* unmanaged[Cdecl]<nint, nint, nint, void> callback, nint data);

    [LibraryImport("libX11.so.6")]
    private static partial nint XOpenIM(nint display, nint database, byte* name, byte* className);

    [LibraryImport("libX11.so.6")]
    private static partial void* XSetIMValues(nint method, void* name, void* value, void* end);

    [LibraryImport("libX11.so.6")]
    private static partial void* XVaCreateNestedList(int unused, void* name, void* value, void* name2, void* value2,
        void* name3, void* value3, void* name4, void* value4, void* end);

    [LibraryImport("libX11.so.6")]
    private static partial nint XCreateIC(
        nint method, void* name, nint value, void* name2, nint value2, void* name3, void* value3, void* end);

    [LibraryImport("libX11.so.6")]
    private static partial void* XSetICValues(nint context, void* name, void* value, void* end);

    [LibraryImport("libX11.so.6")]
    private static partial void* XGetICValues(nint context, void* name, void* value, void* end);

    [LibraryImport("libX11.so.6")]
    private static partial void XSetICFocus(nint context);

    [LibraryImport("libX11.so.6")]
    private static partial void XUnsetICFocus(nint context);

    [LibraryImport("libX11.so.6")]
    private static partial void* Xutf8ResetIC(nint context);

    [LibraryImport("libX11.so.6")]
    private static partial void XFilterEvent(KeyEvent* press, nint window);

    [LibraryImport("libX11.so.6")]
    private static partial int Xutf8LookupString(
        nint context, KeyEvent* press, byte* text, int size, nuint* symbol, int* state);

    [LibraryImport("libX11.so.6")]
    private static partial void XFree(void* memory);

    // Xlib's XPoint, XIMCallback, XIMPreeditDrawCallbackStruct, XIMText and XKeyEvent.
    private readonly record struct Spot(short X, short Y);

    private readonly struct Listener(delegate* unmanaged[Cdecl]<nint, nint, Drawing*, nint> callback)
    {
        private readonly nint data;
        private readonly void* callback = callback;
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct Drawing
    {
        public int Caret;
        public int First;
        public int Length;
        public Text* Text;
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct Text
    {
        public ushort Length;
        public nuint* Feedback;
        public int IsWide;
        public byte* Characters;
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct KeyEvent
    {
        public int Type;
        public nuint Serial;
        public int IsSent;
        public nint Display;
        public nuint Window, Root, SubWindow, Time;
        public int X, Y, RootX, RootY;
        public uint State, KeyCode;
    }
}
