/*
 * Creates the Skia context when a frame first has a canvas to show, and draws all canvases into
 * the frame's target. Each frame runs the layout, paints the tree, flushes Skia and lets the
 * texture cache age. The engine and Skia share one OpenGL state, so Skia must be told to forget
 * what it remembers whenever the engine has used it.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using SkiaSharp;

namespace Kelvo.Engine.UI;

/// <summary>Skia in our OpenGL context: draws the canvases over each frame's 3D picture.</summary>
internal sealed class UIOverlay : IDisposable
{
    public const uint Rgba8 = 0x8058;

    private static UIOverlay? current;

    private readonly GRGlInterface functions;
    private readonly GRContext context;
    private readonly TextureImages images;
    private readonly TreePainter painter;
    private (OverlayTarget Target, SKSurface Surface)? screen;

    private UIOverlay()
    {
        functions = GRGlInterface.CreateOpenGl(Gpu.GetProcAddress);
        context = GRContext.CreateGl(functions)
            ?? throw new InvalidOperationException("The interface cannot draw with this OpenGL driver.");
        images = new TextureImages(context);
        painter = new TreePainter(images);
    }

    public static void Start()
    {
        Frame.Overlay.AddListener(static target =>
        {
            if (UICanvas.All.Count > 0)
                (current ??= new UIOverlay()).Draw(target);
        });
        FrameLoop.Ended.AddListener(static () =>
        {
            // Clearing the field lets a later frame start afresh instead of drawing with disposed
            // objects.
            current?.Dispose();
            current = null;
        });
    }

    /// <summary>To be called after the engine has used OpenGL, before Skia does again.</summary>
    public static void ForgetGpuState() => current?.context.ResetContext();

    public void Dispose()
    {
        // The engine may have changed OpenGL's state since the last frame. What was made with the
        // context goes before the context itself.
        context.ResetContext();
        painter.Dispose();
        images.Dispose();
        screen?.Surface.Dispose();
        context.Dispose();
        functions.Dispose();
    }

    private void Draw(OverlayTarget target)
    {
        UILayout.Run();
        context.ResetContext();
        // The surface is kept while the target stays equal; on the first frame there is none, so
        // the comparison fails and one is made.
        if (screen?.Target != target)
        {
            screen?.Surface.Dispose();
            var framebuffer = new GRGlFramebufferInfo(target.Framebuffer, Rgba8);
            using var backend =
                new GRBackendRenderTarget(target.Width, target.Height, sampleCount: 0, target.StencilBits, framebuffer);
            screen = (target, SKSurface.Create(context, backend, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888));
        }

        var canvas = screen.Value.Surface.Canvas;
        // The canvas outlives the frame, so saves left open by a paint that was broken off would
        // otherwise still clip this one.
        canvas.RestoreToCount(1);
        painter.Paint(canvas);
        // Flushed before the cache ages, as that may dispose of shaders.
        context.Flush();
        images.EndFrame();
    }
}
