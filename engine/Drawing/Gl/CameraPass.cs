using Kelvo.Engine.Scenes;
using Silk.NET.OpenGL;

namespace Kelvo.Engine.Drawing.Gl;

/// <summary>Draws what one camera sees into its viewport of a texture, and touches no other pixel.</summary>
internal static class CameraPass
{
    private static readonly DrawList List = new();

    /// <param name="tree">When given, only this object and those below it are drawn.</param>
    /// <param name="area">When given, it stands for the camera's viewport, whose size it has.</param>
    public static void Draw(Camera camera, RenderTexture target, int samples, SceneObject? tree, Rect? area = null)
    {
        var gl = GlState.Reset();
        var pixels = area ?? camera.PixelRect;
        if (pixels.Width < 1 || pixels.Height < 1 || target.Surface is not { } surface)
            return;

        var canvas = target.FinerSurface(samples) ?? surface;
        List.Begin(camera, pixels, canvas.Sampling);
        if (tree is null)
            Renderer.Running.ForEach(static renderer => List.Add(Gpu.Api, renderer));
        else
            AddTree(gl, tree);

        var (x, y, width, height) = canvas.AreaOf(pixels);
        canvas.Bind(needsDepth: true);
        gl.Enable(EnableCap.ScissorTest);

        var keepsPicture = camera.Clear != CameraClear.ColorAndDepth;
        var knowsAreas = pixels == camera.PixelRect && !List.CoveredAreas.IsEmpty;
        var changing = keepsPicture && knowsAreas ? List.CoveredAreas : new ReadOnlySpan<Rect>(in pixels);
        if (canvas != surface && keepsPicture)
            FillSamples(gl, target, canvas, changing);

        gl.Scissor(x, y, width, height);
        Wipe(gl, camera);
        gl.Viewport(x, y, width, height);
        gl.Enable(EnableCap.DepthTest);
        new ViewBlock(camera, Math.Max(canvas.Sampling.Samples, 1)).Upload(gl);
        List.Draw(gl, isMultisampled: canvas.Sampling.Samples > 1);
        foreach (var part in canvas != surface ? changing : [])
            canvas.CopyTo(surface.Name, part);
    }

    /// <summary>Draws a tree on a transparent ground, whatever the camera would wipe its picture with.</summary>
    public static void DrawAlone(Camera camera, RenderTexture target, SceneObject tree)
    {
        var clear = camera.Clear;
        FullScreenPass.Clear(target, Color.Clear);
        camera.Clear = CameraClear.Depth;
        try
        {
            Draw(camera, target, samples: 1, tree);
        }
        finally
        {
            camera.Clear = clear;
        }
    }

    /// <summary>
    /// The samples know nothing of what has been drawn into the texture itself: each takes its own pixel's colour.
    /// </summary>
    private static void FillSamples(GL gl, RenderTexture target, RenderSurface canvas, ReadOnlySpan<Rect> areas)
    {
        var filter = target.Filter;
        target.Filter = TextureFilter.Point;
        foreach (var area in areas)
        {
            var (x, y, width, height) = canvas.AreaOf(area);
            gl.Scissor(x, y, width, height);
            FullScreenPass.Cover(gl, target);
        }

        target.Filter = filter;
    }

    private static void AddTree(GL gl, SceneObject tree)
    {
        foreach (var component in tree.ComponentSpan)
        {
            if (component is Renderer { IsActiveAndEnabled: true } renderer)
                List.Add(gl, renderer);
        }

        foreach (var child in tree.ChildSpan)
            AddTree(gl, child);
    }

    private static void Wipe(GL gl, Camera camera)
    {
        if (camera.Clear == CameraClear.Nothing)
            return;

        var color = camera.BackgroundColor;
        gl.ClearColor(color.R, color.G, color.B, color.A);
        gl.Clear(ClearBufferMask.DepthBufferBit | ClearBufferMask.StencilBufferBit
            | (camera.Clear == CameraClear.ColorAndDepth ? ClearBufferMask.ColorBufferBit : 0));
    }
}
