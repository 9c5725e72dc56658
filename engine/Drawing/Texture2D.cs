using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Kelvo.Engine.Drawing;

/// <summary>What a texture says it holds. All are kept as red, green, blue and alpha; without alpha it reads as 255.</summary>
public enum TextureFormat
{
    Rgba32,
    Argb32,
    Rgb24,
}

/// <summary>A texture filled from memory. What is written reaches the GPU, with its mipmaps, when it is next drawn.</summary>
public sealed class Texture2D : GpuTexture
{
    private Color32[]? pixels;

    /// <param name="isLinear">Only says that the bytes are data, not colours; sampling is the same.</param>
    public Texture2D(
        int width, int height, TextureFormat format = TextureFormat.Rgba32, bool hasMipmaps = false, bool isLinear = false)
        : base(width, height)
    {
        Format = format;
        HasMipmaps = hasMipmaps;
        IsLinear = isLinear;
    }

    public Texture2D(Picture picture, bool hasMipmaps = false) : this(picture.Width, picture.Height, hasMipmaps: hasMipmaps) =>
        SetPixels(picture.Pixels);

    public TextureFormat Format { get; }

    public bool HasMipmaps { get; }

    public bool IsLinear { get; }

    /// <summary>False after <see cref="MakeUnreadable"/>.</summary>
    public bool IsReadable { get; private set; } = true;

    /// <summary>Grows whenever pixels are written.</summary>
    internal int Version { get; private set; }

    /// <summary>The file that the pixels came from, until others are written; a bundle keeps that, since it is smaller.</summary>
    internal byte[]? ImageFile { get; set; }

    /// <inheritdoc cref="Picture.Decode"/>
    public static Texture2D Decode(byte[] file, bool hasMipmaps = false) =>
        new(Picture.Decode(file), hasMipmaps) { ImageFile = file };

    /// <summary>A copy of the pixels in memory, the bottom row first.</summary>
    public Color32[] GetPixels()
    {
        ThrowIfUnreadable();
        return pixels is null ? Blank() : [.. pixels];
    }

    /// <summary>Copies in all pixels, the bottom row first.</summary>
    public void SetPixels(ReadOnlySpan<Color32> values)
    {
        ThrowIfUnreadable();
        var copy = pixels?.Length == values.Length ? pixels : GC.AllocateUninitializedArray<Color32>(values.Length);
        values.CopyTo(copy);
        AdoptPixels(copy);
    }

    /// <summary>Like <see cref="SetPixels"/> without the copy: the array becomes the texture's own.</summary>
    public void AdoptPixels(Color32[] values)
    {
        ThrowIfUnreadable();
        if (values.Length != (long)Width * Height)
            throw new ArgumentException($"{this} measures {Width} x {Height}, but was given {values.Length} pixels.");

        pixels = values;
        ImageFile = null;
        Version++;
        IsStale = true;
        if (Format == TextureFormat.Rgb24)
        {
            foreach (ref var pixel in pixels.AsSpan())
                pixel.A = 255;
        }
    }

    /// <summary>Like <see cref="SetPixels"/>: red, green, blue and alpha of each pixel, whatever the format.</summary>
    public void SetRawBytes(ReadOnlySpan<byte> rgba)
    {
        if (rgba.Length != 4L * Width * Height)
            throw new ArgumentException($"{this} measures {Width} x {Height}, but was given {rgba.Length} bytes.");

        SetPixels(MemoryMarshal.Cast<byte, Color32>(rgba));
    }

    /// <summary>Takes a picture's size and pixels.</summary>
    public void SetPicture(Picture picture)
    {
        ThrowIfUnreadable();
        Width = picture.Width;
        Height = picture.Height;
        SetPixels(picture.Pixels);
    }

    /// <summary>Gives up the copy in memory once the GPU has it; from now on pixels can be neither got nor set.</summary>
    public void MakeUnreadable()
    {
        IsReadable = false;
        if (!IsStale)
            pixels = null;
    }

    /// <summary>Needs the GPU only once the copy in memory is gone.</summary>
    public override Picture ReadBack() => pixels is null ? base.ReadBack() : new Picture(Width, Height, [.. pixels]);

    protected override void Free()
    {
        pixels = null;
        ReleaseMemory();
    }

    private protected override void Fill(GL gl)
    {
        Store(gl, pixels ?? Blank());
        if (!IsReadable)
            pixels = null;

        if (!HasMipmaps)
            return;

        gl.TexParameter(GLEnum.Texture2D, GLEnum.TextureMaxLevel, BitOperations.Log2((uint)Math.Max(Width, Height)));
        gl.GenerateMipmap(TextureTarget.Texture2D);
    }

    private Color32[] Blank()
    {
        var blank = new Color32[Width * Height];
        Array.Fill(blank, new Color32(0, 0, 0, Format == TextureFormat.Rgb24 ? byte.MaxValue : byte.MinValue));
        return blank;
    }

    private void ThrowIfUnreadable()
    {
        ThrowIfDestroyed();
        if (!IsReadable)
            throw new InvalidOperationException($"{this} is no longer readable.");
    }
}
