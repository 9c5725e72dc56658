using static SDL.SDL3;

namespace Kelvo.Engine.Hosting;

/// <summary>The desktop's clipboard; without a window, one of our own, so that tests leave the user's alone.</summary>
public static class Clipboard
{
    private static string ownText = "";

    public static string Text
    {
        get => WindowHost.Current is null ? ownText : SDL_GetClipboardText() ?? "";
        set
        {
            if (WindowHost.Current is null)
                ownText = value;
            else if (!SDL_SetClipboardText(value))
                Log.Warning($"The clipboard did not take the text: {SDL_GetError()}");
        }
    }
}
