using Silk.NET.OpenGL;

namespace Kelvo.Engine.Drawing.Gl;

/// <summary>The depth and stencil of a <see cref="RenderSurface"/>; a shader reads the depth, from 0 to 1, as red.</summary>
internal sealed class DepthTexture : GpuTexture
{
    public DepthTexture(int width, int height) : base(width, height)
    {
        Filter = TextureFilter.Point;
        Wrap = TextureWrap.Clamp;
    }

    internal override InternalFormat Storage => InternalFormat.Depth24Stencil8;

    protected override void Free() => ReleaseMemory();

    private protected override unsafe void Fill(GL gl) => gl.TexImage2D(
        TextureTarget.Texture2D, 0, Storage, (uint)Width, (uint)Height, 0, PixelFormat.DepthStencil, GLEnum.UnsignedInt248, null);
}
