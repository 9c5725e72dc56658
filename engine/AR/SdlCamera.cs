using Kelvo.Engine.Drawing;
using SDL;
using static SDL.SDL_CameraPermissionState;
using static SDL.SDL3;

namespace Kelvo.Engine.AR;

/// <summary>A camera of the desktop. It gives no picture until the user has allowed its use, where the system asks.</summary>
public sealed unsafe class SdlCamera : ICameraFeed
{
    private const int WantedHeight = 720;

    private SDL_Camera* camera;
    private Picture? picture;

    private SdlCamera(SDL_Camera* camera) => this.camera = camera;

    /// <summary>Opens the first camera whose name holds <paramref name="name"/>, in any case.</summary>
    /// <exception cref="IOException">It cannot be opened, or is missing: then the message names the others.</exception>
    public static SdlCamera Open(string name)
    {
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_CAMERA))
            throw new IOException($"The camera \"{name}\" cannot be used: {SDL_GetError()}");

        try
        {
            return new SdlCamera(OpenDevice(Find(name), name));
        }
        catch (IOException)
        {
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_CAMERA);
            throw;
        }
    }

    public Picture? TakeFrame()
    {
        if (camera is not null && SDL_GetCameraPermissionState(camera) == SDL_CAMERA_PERMISSION_STATE_DENIED)
        {
            Log.Warning("The system does not allow this program to use the camera.");
            Dispose();
        }

        // Frames wait in a queue; showing any but the last would let the picture lag behind.
        SDL_Surface* newest = null;
        while (camera is not null && SDL_AcquireCameraFrame(camera, null) is var next && next is not null)
        {
            if (newest is not null)
                SDL_ReleaseCameraFrame(camera, newest);

            newest = next;
        }

        if (newest is null)
            return null;

        if (picture is null || picture.Width != newest->w || picture.Height != newest->h)
            picture = new Picture(newest->w, newest->h);

        for (var y = 0; y < picture.Height; y++)
        {
            var row = new ReadOnlySpan<Color32>((byte*)newest->pixels + (nint)y * newest->pitch, picture.Width);
            row.CopyTo(picture.Row(picture.Height - 1 - y));
        }

        SDL_ReleaseCameraFrame(camera, newest);
        return picture;
    }

    public void Dispose()
    {
        if (camera is null)
            return;

        SDL_CloseCamera(camera);
        camera = null;
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_CAMERA);
    }

    private static SDL_CameraID Find(string name)
    {
        using var devices = SDL_GetCameras();
        var names = new List<string>();
        for (var i = 0; i < devices?.Count; i++)
        {
            var known = SDL_GetCameraName(devices[i]) ?? "";
            if (known.Contains(name, StringComparison.OrdinalIgnoreCase))
                return devices[i];

            names.Add($"\"{known}\"");
        }

        var others = names.Count == 0 ? "none at all" : $"only {string.Join(", ", names)}";
        throw new IOException($"There is no camera \"{name}\", {others}.");
    }

    /// <summary>SDL converts whatever the camera sends into our pixels, on a thread of its own.</summary>
    private static SDL_Camera* OpenDevice(SDL_CameraID device, string name)
    {
        var format = NearestFormat(device);
        format.format = SDL_PIXELFORMAT_RGBA32;
        format.colorspace = SDL_Colorspace.SDL_COLORSPACE_SRGB;
        var camera = SDL_OpenCamera(device, &format);
        return camera is not null ? camera : throw new IOException($"The camera \"{name}\" cannot be opened: {SDL_GetError()}");
    }

    /// <summary>The camera's size that is nearest to the wanted one; SDL lists the widest and fastest first.</summary>
    private static SDL_CameraSpec NearestFormat(SDL_CameraID device)
    {
        var count = 0;
        var formats = SDL_GetCameraSupportedFormats(device, &count);
        var nearest = count > 0 ? *formats[0] : new SDL_CameraSpec { width = WantedHeight * 16 / 9, height = WantedHeight };
        for (var i = 1; i < count; i++)
        {
            if (Math.Abs(formats[i]->height - WantedHeight) < Math.Abs(nearest.height - WantedHeight))
                nearest = *formats[i];
        }

        SDL_free(formats);
        return nearest;
    }
}
