using Kelvo.Engine.Scenes;
using Silk.NET.OpenGL;

namespace Kelvo.Engine.Drawing.Gl;

/// <summary>Draws what one camera sees into its viewport of a texture, and touches no other pixel.</summary>
internal static class CameraPass
{
    private static DrawList? list;

    /// <param name="tree">When given, only this object and those below it are drawn.</param>
    public static void Draw(Camera camera, RenderTexture target, int samples, SceneObject? tree)
    {
        var gl = GlState.Reset();
        var pixels = camera.PixelRect;
        if (pixels.Width < 1 || pixels.Height < 1 || target.Surface is not { } surface)
            return;

        (list ??= new DrawList(gl)).Begin(camera);
        if (tree is null)
            Renderer.Running.ForEach(static renderer => list.Add(Gpu.Api, renderer));
        else
            AddTree(gl, tree);

        var multisampled = samples > 1 ? target.MultisampledSurface(samples) : null;
        (multisampled ?? surface).Bind(needsDepth: true);
        gl.Enable(EnableCap.ScissorTest);
        gl.Scissor((int)pixels.X, (int)pixels.Y, (uint)pixels.Width, (uint)pixels.Height);

        // The samples know nothing of what has been drawn into the texture itself.
        if (multisampled is not null && camera.Clear != CameraClear.ColorAndDepth)
            FullScreenPass.Cover(gl, target);

        Wipe(gl, camera);
        gl.Viewport((int)pixels.X, (int)pixels.Y, (uint)pixels.Width, (uint)pixels.Height);
        gl.Enable(EnableCap.DepthTest);
        new ViewBlock(camera, multisampled?.Samples ?? 1).Upload(gl);
        list.Draw(gl, isMultisampled: multisampled is not null);
        multisampled?.CopyTo(surface.Name, pixels);
    }

    private static void AddTree(GL gl, SceneObject tree)
    {
        foreach (var renderer in tree.GetComponentsInTree<Renderer>())
        {
            if (renderer.Enabled)
                list!.Add(gl, renderer);
        }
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
