using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using static SDL.SDL3;

namespace Kelvo.Engine.Hosting;

/// <summary>The desktop's clipboard; without a window, one of our own, so that tests leave the user's alone.</summary>
public static unsafe class Clipboard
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

    /// <summary>Offers a picture, and a text to the programs that take no pictures.</summary>
    /// <exception cref="IOException">The clipboard did not take it.</exception>
    public static void SetPicture(byte[] png, string text)
    {
        if (WindowHost.Current is null)
        {
            ownText = text;
            return;
        }

        var offer = GCHandle.ToIntPtr(GCHandle.Alloc(new Offer(Pinned(png), Pinned(Encoding.UTF8.GetBytes(text)))));
        fixed (byte* picture = "image/png"u8, plain = "text/plain;charset=utf-8"u8, x11Text = "UTF8_STRING"u8)
        {
            var types = stackalloc[] { picture, plain, x11Text };
            if (!SDL_SetClipboardData(&Provide, &Withdraw, offer, types, text == "" ? 1u : 3u))
                throw new IOException($"The clipboard did not take the picture: {SDL_GetError()}");
        }
    }

    private static byte[] Pinned(byte[] bytes)
    {
        var pinned = GC.AllocateUninitializedArray<byte>(bytes.Length, pinned: true);
        bytes.CopyTo(pinned, 0);
        return pinned;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static nint Provide(nint handle, byte* type, nuint* size)
    {
        var offer = (Offer)GCHandle.FromIntPtr(handle).Target!;
        var bytes = Marshal.PtrToStringUTF8((nint)type) == "image/png" ? offer.Png : offer.Text;
        *size = (nuint)bytes.Length;
        return Marshal.UnsafeAddrOfPinnedArrayElement(bytes, 0);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Withdraw(nint handle) => GCHandle.FromIntPtr(handle).Free();

    /// <summary>The desktop reads these bytes only when somebody pastes, so they stay in place until it lets go.</summary>
    private sealed record Offer(byte[] Png, byte[] Text);
}
