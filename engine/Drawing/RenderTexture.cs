using Kelvo.Engine.Drawing.Gl;
using Silk.NET.OpenGL;

namespace Kelvo.Engine.Drawing;

/// <summary>A texture that cameras and full-screen passes draw into. It begins transparent; depth comes on demand.</summary>
public sealed class RenderTexture : GpuTexture
{
    private RenderSurface? surface;
    private RenderSurface? finer;

    public RenderTexture(int width, int height) : base(width, height) => Wrap = TextureWrap.Clamp;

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

    protected override void Free() => Release();

    private protected override void Fill(GL gl)
    {
        Create();
        Store(gl, null);
    }
}
