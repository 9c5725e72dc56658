using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Kelvo.Engine.Hosting;

/// <summary>
/// Has a Wayland compositor tell when it wants another frame. Many of them tell in no other way that the window is hidden.
/// </summary>
internal static unsafe partial class WaylandFrames
{
    private const string Library = "libwayland-client.so.0";
    private const uint FrameRequest = 3;

    /// <summary>So many rounds of events may pass before the answer to a window that is seen.</summary>
    private const int LongestDelay = 6;

    /// <summary>After so many rounds a hidden window draws again, in case a compositor waits for that to show it.</summary>
    private const int RoundsBetweenFrames = 20;

    /// <summary>The function that is called with the answer; the library keeps its address.</summary>
    private static readonly nint* Listener = (nint*)NativeMemory.AllocZeroed((nuint)sizeof(nint));

    private static readonly Lazy<nint> CallbackInterface =
        new(() => NativeLibrary.GetExport(NativeLibrary.Load(Library), "wl_callback_interface"));

    private static nint question;
    private static int rounds;

    public static bool AreHeldBack => question != 0 && rounds >= LongestDelay && rounds % RoundsBetweenFrames != 0;

    /// <summary>The question goes out with the frame that is handed over next. Does nothing on other desktops.</summary>
    public static void AskForNext(SDL_Window* window)
    {
        var surface = SDL_GetPointerProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_WAYLAND_SURFACE_POINTER, 0);
        if (surface == 0 || question != 0)
            return;

        nint newId = 0;
        question = Request(surface, FrameRequest, &newId, CallbackInterface.Value);
        if (question == 0)
            return;

        *Listener = (nint)(delegate* unmanaged[Cdecl]<nint, nint, uint, void>)&TakeAnswer;
        _ = Listen(question, Listener, 0);
        rounds = 0;
    }

    /// <summary>Call it whenever the waiting events have been read, an answer among them.</summary>
    public static void CountRound() => rounds++;

    /// <summary>Call it before the window is destroyed.</summary>
    public static void Forget()
    {
        if (question != 0)
            Destroy(question);

        question = 0;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void TakeAnswer(nint data, nint callback, uint time) => Forget();

    [LibraryImport(Library, EntryPoint = "wl_proxy_marshal_array_constructor")]
    private static partial nint Request(nint proxy, uint request, nint* arguments, nint answerInterface);

    [LibraryImport(Library, EntryPoint = "wl_proxy_add_listener")]
    private static partial int Listen(nint proxy, nint* listener, nint data);

    [LibraryImport(Library, EntryPoint = "wl_proxy_destroy")]
    private static partial void Destroy(nint proxy);
}
