using Kelvo.Engine.Drawing.Software;
using Kelvo.Engine.Hosting;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Kelvo.Engine.Drawing;

/// <summary>
/// The process's one OpenGL context: the window's, or else a hidden one that is opened when it is first needed.
/// </summary>
public static class Gpu
{
    private static readonly string[] SoftwareDevices = ["llvmpipe", "softpipe", "Software", "Basic Render"];

    private static GlWindow? window;
    private static GL? api;
    private static int owningThread;
    private static bool isClosed;
    private static bool? isSoftware;

    public static string DeviceName => Api.GetStringS(StringName.Renderer);

    /// <summary>Whether the CPU does the drawing, so that every sample counts.</summary>
    public static bool IsSoftware => isSoftware ??= SoftwareDevices.Any(DeviceName.Contains);

    /// <summary>The longest side that a texture may have.</summary>
    public static int MaxTextureSize => field > 0 ? field : field = Api.GetInteger(GLEnum.MaxTextureSize);

    public static int MaxSamples => field > 0 ? field : field = Math.Max(Api.GetInteger(GLEnum.MaxSamples), 1);

    /// <summary>The calls, with the context current. Measures put a table of their own in its place.</summary>
    internal static GL Api
    {
        get
        {
            if (owningThread != Environment.CurrentManagedThreadId)
                Enter();

            return api!;
        }
        set => api = value;
    }

    /// <summary>
    /// For libraries that draw in our context. EGL's own names are withheld: with GLX they are stubs that crash.
    /// </summary>
    public static nint GetProcAddress(string name)
    {
        _ = Api;
        return name.StartsWith("egl", StringComparison.Ordinal) ? 0 : SDL_GL_GetProcAddress(name);
    }

    internal static void Adopt(GlWindow shown)
    {
        if (window is not null)
            throw new InvalidOperationException("This process has already drawn in another window.");

        window = shown;
    }

    /// <summary>Lets go of the context, so that the next host may run on another thread.</summary>
    internal static void Leave()
    {
        if (owningThread == Environment.CurrentManagedThreadId)
            window?.ReleaseCurrent();

        owningThread = 0;
    }

    internal static void Close()
    {
        isClosed = true;
        owningThread = 0;
        window?.Dispose();
    }

    private static void Enter()
    {
        if (isClosed || !MainThread.IsCurrent)
            throw new InvalidOperationException("The GPU can be used only on the main thread of a running host.");

        window ??= GlWindow.OpenHidden();
        window.MakeCurrent();
        owningThread = Environment.CurrentManagedThreadId;
        if (api is not null)
            return;

        api = GL.GetApi(name => SDL_GL_GetProcAddress(name));
        if (IsSoftware)
            NativeHeap.KeepFreedMemory();
    }
}
