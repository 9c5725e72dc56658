using SDL;
using static SDL.SDL3;

namespace Kelvo.Engine.Hosting;

/// <summary>The desktop gave no window or no OpenGL; the message is written for the user.</summary>
public sealed class WindowException(string message) : Exception(message);

/// <summary>A box of the desktop's own, for whoever sees no terminal. It waits for a click.</summary>
public static unsafe class MessageBox
{
    public static void Show(string title, string message, bool isError = true)
    {
        var kind = isError ? SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR : SDL_MessageBoxFlags.SDL_MESSAGEBOX_INFORMATION;
        SDL_ShowSimpleMessageBox(kind, title, message, null);
    }
}

/// <summary>A native window with an OpenGL 4.1 core context. It begins hidden.</summary>
internal sealed unsafe class GlWindow : IDisposable
{
    private readonly SDL_GLContextState* context;

    public GlWindow(string title, int width, int height)
    {
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");

        // Where there is only X11, asking for Wayland first would print an error that is none.
        if (OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") is not null
            && Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") is null)
            SDL_SetHintWithPriority(SDL_HINT_VIDEO_DRIVER, "x11", SDL_HintPriority.SDL_HINT_DEFAULT);

        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO))
            throw new WindowException($"No display could be opened: {SDL_GetError()}");

        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 4);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 1);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_FLAGS, (int)SDL_GLContextFlag.SDL_GL_CONTEXT_FORWARD_COMPATIBLE_FLAG);

        // Frames are drawn into a texture; the window only shows the finished colours.
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_ALPHA_SIZE, 0);
        Handle = SDL_CreateWindow(title, width, height, SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_HIDDEN
            | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY);
        context = Handle is null ? null : SDL_GL_CreateContext(Handle);

        // Windows without a graphics driver has OpenGL 1.1, and SDL gives that instead of nothing. This call came with 4.1.
        if (context is not null && SDL_GL_GetProcAddress("glGetProgramBinary") != 0)
            return;

        var reason = SDL_GetError();
        Dispose();
        throw new WindowException($"No window with OpenGL 4.1 could be opened; a newer graphics driver may help: {reason}");
    }

    public SDL_Window* Handle { get; }

    /// <summary>A window that is never shown, and where the system allows it needs no display.</summary>
    public static GlWindow OpenHidden()
    {
        try
        {
            SDL_SetHintWithPriority(SDL_HINT_VIDEO_DRIVER, "offscreen", SDL_HintPriority.SDL_HINT_OVERRIDE);
            return new GlWindow("", 16, 16);
        }
        catch (WindowException)
        {
            SDL_ResetHint(SDL_HINT_VIDEO_DRIVER);
            return new GlWindow("", 16, 16);
        }
    }

    public void MakeCurrent()
    {
        if (!SDL_GL_MakeCurrent(Handle, context))
            throw new WindowException($"OpenGL cannot be used on this thread: {SDL_GetError()}");
    }

    /// <summary>Lets another thread take the context.</summary>
    public void ReleaseCurrent() => SDL_GL_MakeCurrent(Handle, null);

    public void Dispose()
    {
        if (context is not null)
            SDL_GL_DestroyContext(context);

        if (Handle is not null)
            SDL_DestroyWindow(Handle);

        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }
}
