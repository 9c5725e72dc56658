using Kelvo.Engine.Drawing.Gl;
using Kelvo.Engine.Hosting;

namespace Kelvo.Engine.Drawing;

/// <summary>The bound framebuffer with the cameras' picture: RGBA8, one sample a pixel, origin at the bottom left.</summary>
public readonly record struct OverlayTarget(uint Framebuffer, int Width, int Height, int StencilBits);

/// <summary>The drawing of one frame: cameras into their textures, cameras onto the screen, and the overlay on top.</summary>
public static class Frame
{
    private static readonly List<Camera> Cameras = [];
    private static RenderTexture? screen;

    /// <summary>Where the interface draws, in our OpenGL context. It may leave any state behind.</summary>
    public static Signal<OverlayTarget> Overlay { get; } = new();

    /// <summary>What the window shows, always of the screen's size.</summary>
    internal static RenderTexture ScreenTexture
    {
        get
        {
            if (screen is { IsAlive: true } && (screen.Width, screen.Height) == (Screen.Width, Screen.Height))
                return screen;

            screen?.DestroyNow();
            return screen = new RenderTexture(Screen.Width, Screen.Height) { Name = "Screen" };
        }
    }

    /// <summary>The camera that the frame itself is drawing, as opposed to one that is asked for a photo.</summary>
    internal static Camera? DrawingCamera { get; private set; }

    internal static RenderTexture Draw()
    {
        var target = ScreenTexture;
        FullScreenPass.Clear(target, Color.Black);
        foreach (var camera in CamerasInOrder())
        {
            DrawingCamera = camera;
            if (camera.IsActiveAndEnabled)
                Callback.Run(camera, static camera => camera.Render());
        }

        DrawingCamera = null;
        GlState.Reset();
        if (target.Surface is { } surface)
        {
            surface.Bind(needsDepth: true);
            Overlay.Invoke(new OverlayTarget(surface.Name, target.Width, target.Height, StencilBits: 8));
        }

        return target;
    }

    private static List<Camera> CamerasInOrder()
    {
        Cameras.Clear();
        foreach (var camera in Camera.Running)
        {
            var place = Cameras.Count;
            while (place > 0 && TurnOf(Cameras[place - 1]).CompareTo(TurnOf(camera)) > 0)
                place--;

            Cameras.Insert(place, camera);
        }

        return Cameras;

        static (bool, float) TurnOf(Camera camera) => (camera.Target is null, camera.Order);
    }
}
