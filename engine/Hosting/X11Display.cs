using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Kelvo.Engine.Hosting;

/// <summary>What SDL leaves to us under X11.</summary>
internal static unsafe class X11Display
{
    /// <summary>Does nothing on other desktops.</summary>
    public static void Attend(SDL_Window* window)
    {
        var properties = SDL_GetWindowProperties(window);
        var display = SDL_GetPointerProperty(properties, SDL_PROP_WINDOW_X11_DISPLAY_POINTER, 0);
        if (display == 0)
            return;

        X11Errors.Survive();
        X11Errors.EndInOrderWithout(display);
        SDL_SetX11EventHook(&Admits, 0);
        X11InputMethod.Begin(display, (nint)SDL_GetNumberProperty(properties, SDL_PROP_WINDOW_X11_WINDOW_NUMBER, 0));
    }

    /// <summary>Decides which of the server's events SDL may see.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool Admits(nint userData, nint raw) => X11ClickEchoes.Admits(raw) && X11InputMethod.Admits(raw);
}
