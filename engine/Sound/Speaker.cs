using Kelvo.Engine.Hosting;
using SDL;
using static SDL.SDL3;

namespace Kelvo.Engine.Sound;

/// <summary>The desktop's sound device, opened for the first sound of a window. Tests never get one.</summary>
internal static unsafe class Speaker
{
    private static SDL_AudioDeviceID? device;

    /// <summary>Lets the device play a stream; false where there is none, which is no error.</summary>
    public static bool TryBind(SDL_AudioStream* stream)
    {
        if (WindowHost.Current is null)
            return false;

        device ??= SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO)
            ? SDL_OpenAudioDevice(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, null)
            : 0;
        return device != 0 && SDL_BindAudioStream(device.Value, stream);
    }
}
