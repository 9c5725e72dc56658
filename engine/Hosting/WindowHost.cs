using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Sound;
using SDL;
using static SDL.SDL3;

namespace Kelvo.Engine.Hosting;

/// <summary>
/// The program's host: it opens the window and makes the calling thread the main thread. Build the scene, then
/// <see cref="Run"/>; disposing ends the scene while the GPU is still there. A process has one.
/// </summary>
public sealed unsafe class WindowHost : IDisposable
{
    private const int SmallestWidth = 240;
    private const int SmallestHeight = 320;
    private const int UnseenFrameRate = 20;
    private const int UnsyncedFrameRate = 240;
    private const float SlowFrame = 0.03f;
    private const SDL_WindowFlags Unseen = SDL_WindowFlags.SDL_WINDOW_MINIMIZED | SDL_WindowFlags.SDL_WINDOW_OCCLUDED;

    private readonly GlWindow window;
    private readonly PosixSignalRegistration onTerminate;
    private readonly PosixSignalRegistration onInterrupt;
    private readonly PosixSignalRegistration onHangUp;
    private readonly Stopwatch clock = new();
    private TimeSpan lastFrameStart;
    private Rect? appliedCaretArea;
    private bool isPolling;
    private volatile bool isQuitting;
    private volatile bool hasLeftFrames;
    private bool isInterrupted;

    /// <summary>The size is in the desktop's points, and shrinks to what the display has room for.</summary>
    /// <exception cref="WindowException">There is no display, or no OpenGL 4.1.</exception>
    public WindowHost(string title, int width, int height)
    {
        SDL_SetHint(SDL_HINT_APP_NAME, title);
        SDL_SetHint(SDL_HINT_APP_ID, AppDomain.CurrentDomain.FriendlyName);
        SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0");
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
        SDL_SetHint(SDL_HINT_IME_IMPLEMENTED_UI, "composition");
        SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
        X11InputMethod.HideFromSdl();
        window = new GlWindow(title, width, height);
        Current = this;
        X11Display.Attend(window.Handle);
        Gpu.Adopt(window);

        // Under Wayland, SDL would wait for a compositor's consent, for ever if that has ended. Our own beat is enough there.
        SDL_GL_SetSwapInterval(SDL_GetCurrentVideoDriver() == "wayland" ? 0 : 1);
        Place(width, height);
        FrameLoop.Begin();
        ReadScreen();
        onTerminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, QuitInOrder);
        onInterrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, QuitInOrder);
        onHangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, QuitInOrder);
    }

    /// <summary>The running host; null in tests.</summary>
    public static WindowHost? Current { get; private set; }

    /// <summary>Is asked when the user closes the window, and keeps it open by answering false. A signal does not ask.</summary>
    public Func<bool>? MayClose { get; set; }

    private bool IsSeen => (SDL_GetWindowFlags(window.Handle) & Unseen) == 0 && !WaylandFrames.AreHeldBack;

    /// <summary>Shows the window and runs frames until it is closed or <see cref="Quit"/> is called.</summary>
    public void Run()
    {
        SDL_ShowWindow(window.Handle);
        SDL_AddEventWatch(&RunFrameWhileDragged, 0);
        clock.Start();
        var due = clock.Elapsed;
        for (ReadEvents(); !isQuitting; ReadEvents())
        {
            RunFrame();

            // Frames are due on a fixed beat, so that oversleeping does not add up; a late one starts a new beat.
            var rate = !IsSeen ? UnseenFrameRate : Screen.TargetFrameRate > 0 ? Screen.TargetFrameRate : UnsyncedFrameRate;
            due += TimeSpan.FromSeconds(1.0 / rate);
            MainThread.RunPostedBetweenFrames(due - clock.Elapsed);
            if (due - clock.Elapsed is { Ticks: > 0 } spare)
                SDL_DelayNS((ulong)spare.TotalNanoseconds);
            else
                due = clock.Elapsed;
        }

        hasLeftFrames = true;
        SDL_RemoveEventWatch(&RunFrameWhileDragged, 0);
    }

    /// <summary>Makes <see cref="Run"/> return after this frame.</summary>
    public void Quit()
    {
        if (isQuitting)
            return;

        isQuitting = true;
        EndWatch.Begin(() => hasLeftFrames);
    }

    /// <summary>Brings the window to the front, also when it is minimised.</summary>
    public void Raise()
    {
        if ((SDL_GetWindowFlags(window.Handle) & SDL_WindowFlags.SDL_WINDOW_MINIMIZED) != 0)
            SDL_RestoreWindow(window.Handle);

        SDL_RaiseWindow(window.Handle);
    }

    public void Dispose()
    {
        if (Current != this)
            return;

        SDL_HideWindow(window.Handle);
        FrameLoop.End(collect: true);
        Current = null;
        WaylandFrames.Forget();
        Gpu.Close();

        // Not sooner: leaving the scene saves what is left, and a desktop that ends takes its window away before it signals.
        onTerminate.Dispose();
        onInterrupt.Dispose();
        onHangUp.Dispose();
    }

    internal void ApplyTextInput()
    {
        X11InputMethod.SetFocus(TextInput.IsActive && Screen.HasFocus);
        if (appliedCaretArea == TextInput.CaretArea)
            return;

        appliedCaretArea = TextInput.CaretArea;
        if (appliedCaretArea is not { } pixels)
        {
            X11InputMethod.Reset();
            SDL_ClearComposition(window.Handle);
            SDL_StopTextInput(window.Handle);
            return;
        }

        var density = SDL_GetWindowPixelDensity(window.Handle);
        var corner = new Vector2(pixels.X, Screen.Height - pixels.YMax) / density;
        var size = pixels.Size / density;
        var area = new SDL_Rect { x = (int)corner.X, y = (int)corner.Y, w = Math.Max((int)size.X, 1), h = (int)size.Y };
        X11InputMethod.MoveTo(area);
        SDL_SetTextInputArea(window.Handle, &area, 0);
        if (!SDL_TextInputActive(window.Handle))
            SDL_StartTextInput(window.Handle);
    }

    /// <summary>
    /// Logging out, closing the terminal or Ctrl+C ends the program in good order. Only a second Ctrl+C ends it at once: the
    /// other signals often come twice, such as from a closed terminal and from its shell.
    /// </summary>
    private void QuitInOrder(PosixSignalContext signal)
    {
        signal.Cancel = !isInterrupted || signal.Signal != PosixSignal.SIGINT;
        isInterrupted |= signal.Signal == PosixSignal.SIGINT;
        Quit();
    }

    private void Place(int width, int height)
    {
        var display = SDL_GetDisplayForWindow(window.Handle);
        var scale = MathF.Max(SDL_GetDisplayContentScale(display), 1);
        var size = new Vector2(width, height) * scale;
        SDL_Rect room;
        if (SDL_GetDisplayUsableBounds(display, &room))
            size = Vector2.Min(size, new Vector2(room.w, room.h) * 0.9f);

        SDL_SetWindowMinimumSize(window.Handle, (int)(SmallestWidth * scale), (int)(SmallestHeight * scale));
        SDL_SetWindowSize(window.Handle, (int)size.X, (int)size.Y);
        SDL_SetWindowPosition(window.Handle, (int)SDL_WINDOWPOS_CENTERED, (int)SDL_WINDOWPOS_CENTERED);
        SDL_SyncWindow(window.Handle);
    }

    /// <summary>
    /// While the window is moved or resized, Windows and macOS keep the main thread inside <see cref="Poll"/>. SDL then asks
    /// for frames with exposure events whose first number is 1.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool RunFrameWhileDragged(nint userData, SDL_Event* raw)
    {
        if (raw->Type == SDL_EventType.SDL_EVENT_WINDOW_EXPOSED && raw->window.data1 == 1
            && MainThread.IsCurrent && Current is { isPolling: true } host)
        {
            host.isPolling = false;
            Callback.Run(host, static host => host.RunFrame());
            host.isPolling = true;
        }

        return true;
    }

    private void RunFrame()
    {
        var start = clock.Elapsed;
        ReadScreen();
        FrameLoop.Advance((float)(start - lastFrameStart).TotalSeconds);
        lastFrameStart = start;
        ApplyTextInput();
        if (IsSeen)
            Callback.Run(this, static host => host.Draw());
    }

    private bool Poll(SDL_Event* raw)
    {
        isPolling = true;
        bool hasEvent = SDL_PollEvent(raw);
        isPolling = false;
        return hasEvent;
    }

    private void ReadEvents()
    {
        // Nobody types faster than frames that come in time, and those stay smooth.
        var end = SDL_GetTicks() + (Time.RealDelta > SlowFrame ? 20u : 0);
        SDL_Event raw;
        while (Poll(&raw) || X11InputMethod.Answers(&raw, end))
        {
            // On macOS both are the user's wish. Elsewhere the second says that the display is gone, and nobody can be asked.
            if (raw.Type == SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED
                || (raw.Type == SDL_EventType.SDL_EVENT_QUIT && OperatingSystem.IsMacOS()))
                Callback.Run(this, static host => host.Close());
            else if (raw.Type == SDL_EventType.SDL_EVENT_QUIT)
                Quit();
            else if (raw.Type is SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED or SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST)
                Screen.SetFocus(raw.Type == SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED);
            else if (raw.Type == SDL_EventType.SDL_EVENT_AUDIO_DEVICE_REMOVED && !raw.adevice.recording)
                Speaker.Miss(raw.adevice.which);
            else if (SdlInput.Translate(raw, SDL_GetWindowPixelDensity(window.Handle)) is { } input)
                RawInput.Add(input);
        }

        WaylandFrames.CountRound();
    }

    private void Close()
    {
        if (MayClose?.Invoke() ?? true)
            Quit();
        else
            Raise();
    }

    private void ReadScreen()
    {
        // A minimised window may report no size at all; the layout keeps the last one.
        int width, height;
        if (SDL_GetWindowSizeInPixels(window.Handle, &width, &height) && width > 0 && height > 0)
            Screen.Resize(width, height, SDL_GetWindowDisplayScale(window.Handle));
    }

    private void Draw()
    {
        Frame.Draw().Surface?.CopyToWindow();
        WaylandFrames.AskForNext(window.Handle);
        SDL_GL_SwapWindow(window.Handle);
    }
}
