/*
 * Gives a texture a framebuffer to be drawn into, and passes the outcome on. With Sampling.Single
 * the texture itself takes the colours; otherwise a renderbuffer does, and CopyTo brings them down
 * to the picture's pixels in another framebuffer. Bind makes the surface the target and adds depth
 * at the first need, which ReadableDepth can then hand out as a texture. The surface disposes of
 * its framebuffer, renderbuffers and depth texture, but leaves the picture alone.
 */
using Silk.NET.OpenGL;

namespace Kelvo.Engine.Drawing.Gl;

/// <summary>
/// A framebuffer: around a texture, or with several samples a pixel of its own. Depth and stencil come on demand.
/// </summary>
internal sealed class RenderSurface : IDisposable
{
    private readonly GlObject framebuffer;
    /// <summary>
    /// Null where the picture itself is attached; Bind tells the two cases apart by this.
    /// </summary>
    private readonly GlObject? color;
    private readonly GpuTexture picture;
    /// <summary>
    /// At most one of this and the depth texture is ever made, depending on the number of samples.
    /// </summary>
    private GlObject? depthSamples;
    private DepthTexture? depth;

    /// <param name="picture">Takes the colours itself where there is one sample a pixel.</param>
    public RenderSurface(GL gl, GpuTexture picture, Sampling sampling)
    {
        // The picture and the sampling are set first, because Attach reads its size and samples
        // from them.
        this.picture = picture;
        Sampling = sampling;
        framebuffer = GlObject.Framebuffer(gl);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, Name);
        if (sampling == Sampling.Single)
            gl.FramebufferTexture2D(GLEnum.Framebuffer, GLEnum.ColorAttachment0, GLEnum.Texture2D, picture.GlName, 0);
        else
            color = Attach(gl, picture.Storage, GLEnum.ColorAttachment0);

        CheckComplete(gl);
    }

    public uint Name => framebuffer.Name;

    public Sampling Sampling { get; }

    /// <summary>
    /// The size in the surface's own pixels, which need not be the picture's.
    /// </summary>
    private uint Width => AreaOf(Whole).Width;

    private uint Height => AreaOf(Whole).Height;

    private Rect Whole => new(0, 0, picture.Width, picture.Height);

    /// <summary>Makes it the target, all of it.</summary>
    public void Bind(bool needsDepth)
    {
        var gl = Gpu.Api;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, Name);
        gl.Viewport(0, 0, Width, Height);
        GlState.TargetTexture = color is null ? picture.Resident(gl) : 0;
        if (!needsDepth || depth is not null || depthSamples is not null)
            return;

        if (Sampling.Samples > 0)
        {
            depthSamples = Attach(gl, InternalFormat.Depth24Stencil8, GLEnum.DepthStencilAttachment);
        }
        else
        {
            depth = new DepthTexture((int)Width, (int)Height);
            gl.FramebufferTexture2D(GLEnum.Framebuffer, GLEnum.DepthStencilAttachment, GLEnum.Texture2D, depth.GlName, 0);
        }

        CheckComplete(gl);
        // New storage holds undefined values, so it is cleared once here; on later binds the old
        // depths remain until someone clears them. The depth mask and the scissor box limit this
        // clear too.
        gl.Clear(ClearBufferMask.DepthBufferBit | ClearBufferMask.StencilBufferBit);
    }

    /// <summary>Its depths as a texture. Multisampled ones cannot be read, so they go by way of the plain surface.</summary>
    public DepthTexture? ReadableDepth(RenderSurface plain)
    {
        // Without samples the depth texture is handed out as it is, or null if no Bind has asked
        // for depth yet.
        if (depthSamples is null)
            return depth;

        var gl = GlState.Reset();
        plain.Bind(needsDepth: true);
        // Bind has made the plain surface the target for both reading and drawing; only reading is
        // turned back to this one, so the order matters. The plain surface stays bound for drawing
        // afterwards.
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, Name);
        // Both rectangles are equal because a blit from several samples may not change the size,
        // and depth can only be copied with Nearest.
        gl.BlitFramebuffer(0, 0, picture.Width, picture.Height, 0, 0, picture.Width, picture.Height,
            ClearBufferMask.DepthBufferBit, GLEnum.Nearest);
        return plain.depth;
    }

    /// <summary>Where pixels of the picture lie in this surface.</summary>
    public (int X, int Y, uint Width, uint Height) AreaOf(Rect pixels)
    {
        var area = Sampling.AreaOf(pixels);
        return ((int)area.X, (int)area.Y, (uint)area.Width, (uint)area.Height);
    }

    /// <summary>Copies pixels of the picture to their place in another framebuffer, averaging their samples.</summary>
    public void CopyTo(uint destination, Rect pixels)
    {
        var gl = Gpu.Api;
        var samples = Sampling.AreaOf(pixels);
        // A blit is clipped by the scissor box, and this method can be called without a Reset
        // before it.
        gl.Disable(EnableCap.ScissorTest);
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, Name);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, destination);
        // The source is measured in the surface's pixels, the destination in the picture's. Where
        // two texels a side shrink into one pixel, Linear reads amid the four and so averages
        // them; at equal size the blit itself merges a pixel's samples.
        gl.BlitFramebuffer((int)samples.X, (int)samples.Y, (int)samples.XMax, (int)samples.YMax,
            (int)pixels.X, (int)pixels.Y, (int)pixels.XMax, (int)pixels.YMax,
            ClearBufferMask.ColorBufferBit, Sampling.Scale > 1 ? GLEnum.Linear : GLEnum.Nearest);
    }

    public void CopyToWindow()
    {
        GlState.Reset();
        // Framebuffer 0 is the window's own, and stays bound for drawing.
        CopyTo(0, Whole);
    }

    public void Dispose()
    {
        framebuffer.Dispose();
        color?.Dispose();
        depthSamples?.Dispose();
        depth?.DestroyNow();
    }

    /// <summary>
    /// Attaches to whichever framebuffer is bound, so this surface's must be. Zero samples give
    /// ordinary storage.
    /// </summary>
    private GlObject Attach(GL gl, InternalFormat format, GLEnum attachment)
    {
        var storage = GlObject.Renderbuffer(gl);
        gl.BindRenderbuffer(GLEnum.Renderbuffer, storage.Name);
        gl.RenderbufferStorageMultisample(GLEnum.Renderbuffer, (uint)Sampling.Samples, format, Width, Height);
        gl.FramebufferRenderbuffer(GLEnum.Framebuffer, attachment, GLEnum.Renderbuffer, storage.Name);
        return storage;
    }

    private void CheckComplete(GL gl)
    {
        // Only logs; the surface stays in use although its draws will fail.
        if (gl.CheckFramebufferStatus(GLEnum.Framebuffer) is not GLEnum.FramebufferComplete and var status)
            Log.Error($"The GPU cannot draw {picture} with {Width} x {Height} pixels and {Sampling.Samples} samples ({status}).");
    }
}
