using Silk.NET.OpenGL;

namespace Kelvo.Engine.Drawing.Gl;

/// <summary>A framebuffer: around a texture, or with several samples a pixel of its own. Depth and stencil come on demand.</summary>
internal sealed class RenderSurface : IDisposable
{
    private readonly GlObject framebuffer;
    private readonly GlObject? color;
    private readonly int width;
    private readonly int height;
    private GlObject? depth;

    /// <param name="texture">Takes the colours when <paramref name="samples"/> is 0.</param>
    public RenderSurface(GL gl, int width, int height, int samples, uint texture)
    {
        (this.width, this.height, Samples) = (width, height, samples);
        framebuffer = GlObject.Framebuffer(gl);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, Name);
        if (samples > 0)
            color = Attach(InternalFormat.Rgba8, GLEnum.ColorAttachment0);
        else
            gl.FramebufferTexture2D(GLEnum.Framebuffer, GLEnum.ColorAttachment0, GLEnum.Texture2D, texture, 0);
    }

    public uint Name => framebuffer.Name;

    public int Samples { get; }

    /// <summary>Makes it the target, all of it.</summary>
    public void Bind(bool needsDepth)
    {
        var gl = Gpu.Api;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, Name);
        gl.Viewport(0, 0, (uint)width, (uint)height);
        if (!needsDepth || depth is not null)
            return;

        depth = Attach(InternalFormat.Depth24Stencil8, GLEnum.DepthStencilAttachment);
        gl.Clear(ClearBufferMask.DepthBufferBit | ClearBufferMask.StencilBufferBit);
    }

    /// <summary>Copies pixels to the same place in another framebuffer, averaging their samples.</summary>
    public void CopyTo(uint destination, Rect pixels)
    {
        var gl = Gpu.Api;
        var (left, bottom, right, top) = ((int)pixels.X, (int)pixels.Y, (int)pixels.XMax, (int)pixels.YMax);
        gl.Disable(EnableCap.ScissorTest);
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, Name);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, destination);
        gl.BlitFramebuffer(left, bottom, right, top, left, bottom, right, top, ClearBufferMask.ColorBufferBit, GLEnum.Nearest);
    }

    public void CopyToWindow()
    {
        GlState.Reset();
        CopyTo(0, new Rect(0, 0, width, height));
    }

    public void Dispose()
    {
        framebuffer.Dispose();
        color?.Dispose();
        depth?.Dispose();
    }

    private GlObject Attach(InternalFormat format, GLEnum attachment)
    {
        var gl = Gpu.Api;
        var storage = GlObject.Renderbuffer(gl);
        gl.BindRenderbuffer(GLEnum.Renderbuffer, storage.Name);
        gl.RenderbufferStorageMultisample(GLEnum.Renderbuffer, (uint)Samples, format, (uint)width, (uint)height);
        gl.FramebufferRenderbuffer(GLEnum.Framebuffer, attachment, GLEnum.Renderbuffer, storage.Name);
        if (gl.CheckFramebufferStatus(GLEnum.Framebuffer) is not GLEnum.FramebufferComplete and var status)
            Log.Error($"The GPU has no room to draw {width} x {height} pixels with {Math.Max(Samples, 1)} samples each ({status}).");

        return storage;
    }
}
