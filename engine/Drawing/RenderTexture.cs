namespace Kelvo.Engine.Drawing;

/// <summary>A texture that cameras and full-screen passes draw into. It begins transparent, and gets depth when a camera needs it.</summary>
public sealed class RenderTexture : GpuTexture
{
    public RenderTexture(int width, int height) : base(width, height) => Wrap = TextureWrap.Clamp;

    /// <summary>The least number of samples a pixel with which cameras draw into it; 1 is no multisampling.</summary>
    public int Samples { get; set; } = 1;

    /// <summary>Whether it stands for GPU memory: from <see cref="Create"/> or its first use until <see cref="Release"/>.</summary>
    public bool IsCreated { get; private set; }

    /// <summary>The memory itself is taken at the first use.</summary>
    public void Create()
    {
        ThrowIfDestroyed();
        IsCreated = true;
    }

    /// <summary>Gives back the GPU memory. The texture stays usable, and is transparent again.</summary>
    public void Release() => IsCreated = false;

    protected override void Free() => Release();
}
