using Kelvo.Engine.Drawing.Gl;
using Silk.NET.OpenGL;

namespace Kelvo.Engine.Drawing;

/// <summary>What a pixel of a <see cref="RenderTexture"/> holds. OpenGL 4.1 can draw into all of these.</summary>
public enum RenderTextureFormat
{
    Rgba8,
    RgbaHalf,
    Red8,
    RedHalf,
}

/// <summary>A texture that cameras and full-screen passes draw into. It begins transparent; depth comes on demand.</summary>
public sealed class RenderTexture : GpuTexture
{
    private RenderSurface? surface;
    private RenderSurface? finer;

    public RenderTexture(int width, int height) : base(width, height) => Wrap = TextureWrap.Clamp;

    public RenderTextureFormat Format { get; init; }

    /// <summary>The least number of samples a pixel with which cameras draw into it; 1 is no multisampling.</summary>
    public int Samples { get; set; } = 1;

    /// <summary>
    /// Whether it stands for GPU memory: from <see cref="Create"/> or its first use until <see cref="Release"/>.
    /// </summary>
    public bool IsCreated { get; private set; }

    /// <summary>Where drawing into it goes; null when it is too large for the GPU.</summary>
    internal RenderSurface? Surface
    {
        get
        {
            ThrowIfDestroyed();
            return surface ??= GlName > 0 ? new RenderSurface(Gpu.Api, this, Sampling.Single) : null;
        }
    }

    internal override InternalFormat Storage => Format switch
    {
        RenderTextureFormat.RgbaHalf => InternalFormat.Rgba16f,
        RenderTextureFormat.Red8 => InternalFormat.R8,
        RenderTextureFormat.RedHalf => InternalFormat.R16f,
        _ => InternalFormat.Rgba8,
    };

    /// <summary>The memory itself is taken at the first use.</summary>
    public void Create()
    {
        ThrowIfDestroyed();
        IsCreated = true;
    }

    /// <summary>Gives back the GPU memory. The texture stays usable, and is transparent again.</summary>
    public void Release()
    {
        surface?.Dispose();
        finer?.Dispose();
        surface = null;
        finer = null;
        IsCreated = false;
        ReleaseMemory();
    }

    /// <summary>Where a camera draws before its samples are averaged into <see cref="Surface"/>; null for a single one.</summary>
    internal RenderSurface? FinerSurface(int samples)
    {
        var sampling = Sampling.For(samples, this);
        if (sampling == Sampling.Single)
            return null;

        if (finer?.Sampling == sampling)
            return finer;

        finer?.Dispose();
        return finer = new RenderSurface(Gpu.Api, this, sampling);
    }

    /// <summary>The depths that a camera has just left, drawing with so many samples; it may be finer than the texture.</summary>
    internal GpuTexture? DepthAfter(int samples) => (FinerSurface(samples) ?? Surface)?.ReadableDepth(Surface!);

    protected override void Free() => Release();

    private protected override void Fill(GL gl)
    {
        Create();
        Store(gl, null);
    }
}
