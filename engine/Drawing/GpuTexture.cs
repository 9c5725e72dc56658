using System.Runtime.InteropServices;
using Kelvo.Engine.Drawing.Gl;
using Silk.NET.OpenGL;

namespace Kelvo.Engine.Drawing;

public enum TextureFilter
{
    Bilinear,
    Point,
}

public enum TextureWrap
{
    Repeat,
    Clamp,
    Mirror,
}

/// <summary>Pixels that materials and the interface draw with: four bytes each, the bottom row first, never converted.</summary>
public abstract class GpuTexture : EngineObject
{
    private GlObject? texture;

    private protected GpuTexture(int width, int height)
    {
        if (width <= 0 || height <= 0)
            throw new ArgumentException($"A texture cannot measure {width} x {height} pixels.");

        Width = width;
        Height = height;
    }

    public int Width { get; private protected set; }

    public int Height { get; private protected set; }

    public TextureFilter Filter { get; set; }

    public TextureWrap Wrap { get; set; }

    /// <summary>Its OpenGL name (2D, RGBA8), with the newest pixels; 0 when it is destroyed or too large for the GPU.</summary>
    public uint GlName => Resident(Gpu.Api);

    internal virtual InternalFormat Storage => InternalFormat.Rgba8;

    /// <summary>Whether the GPU's copy is missing or behind.</summary>
    private protected bool IsStale { get; set; } = true;

    /// <summary>The pixels as the GPU has them; waits for all drawing into them.</summary>
    public virtual unsafe Picture ReadBack()
    {
        ThrowIfDestroyed();
        var gl = Gpu.Api;
        if (Resident(gl) is not (> 0 and var name))
            throw new InvalidOperationException($"{this} is too large for the GPU and cannot be read.");

        var picture = new Picture(Width, Height);
        GlState.BindForTransfer(gl, TextureTarget.Texture2D, name);
        fixed (Color32* pixels = picture.Pixels)
            gl.GetTexImage(TextureTarget.Texture2D, 0, PixelFormat.Rgba, PixelType.UnsignedByte, pixels);

        return picture;
    }

    internal uint Resident(GL gl)
    {
        if (IsStale && IsAlive)
            Upload(gl);

        return texture?.Name ?? 0;
    }

    /// <summary>Sends the pixels to the bound texture, by way of <see cref="Store"/>.</summary>
    private protected abstract void Fill(GL gl);

    /// <summary>Without pixels the texture becomes transparent.</summary>
    private protected unsafe void Store(GL gl, Color32[]? pixels)
    {
        var blank = pixels is null ? NativeMemory.AllocZeroed((nuint)Width * (nuint)Height, 4) : null;
        fixed (Color32* given = pixels)
        {
            gl.TexImage2D(TextureTarget.Texture2D, 0, Storage, (uint)Width, (uint)Height, 0,
                PixelFormat.Rgba, PixelType.UnsignedByte, pixels is null ? blank : given);
        }

        NativeMemory.Free(blank);
    }

    private protected void ReleaseMemory()
    {
        texture?.Dispose();
        texture = null;
        IsStale = true;
    }

    private void Upload(GL gl)
    {
        if (Math.Max(Width, Height) > Gpu.MaxTextureSize)
        {
            Log.Error($"{this} measures {Width} x {Height}, but the GPU allows {Gpu.MaxTextureSize} pixels a side.");
            ReleaseMemory();
        }
        else
        {
            GlState.BindForTransfer(gl, TextureTarget.Texture2D, (texture ??= GlObject.Texture(gl)).Name);

            // Told nothing, a driver expects mipmaps: it reserves room for them, and some refuse to draw into a texture without.
            gl.TexParameter(GLEnum.Texture2D, GLEnum.TextureMaxLevel, 0);
            Fill(gl);
        }

        IsStale = false;
    }
}
