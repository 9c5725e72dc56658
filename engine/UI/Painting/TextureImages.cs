using System.Runtime.InteropServices;
using Kelvo.Engine.Drawing;
using SkiaSharp;

namespace Kelvo.Engine.UI;

/// <summary>Our textures as Skia samples them, kept for as long as they are shown.</summary>
/// <param name="context">Without one, only textures that are filled from memory can be shown.</param>
internal sealed class TextureImages(GRContext? context) : IDisposable
{
    private const int FramesKeptUnused = 300;

    private readonly Dictionary<GpuTexture, Entry> entries = [];
    private long frame;

    /// <summary>A shader over the texture's pixels, its first row at y = 0.</summary>
    public SKShader? Of(GpuTexture texture)
    {
        var state = (texture is Texture2D filled ? (long)filled.Version : NameOnGpu(texture), texture.Filter, texture.Wrap);
        if (!entries.TryGetValue(texture, out var entry) || entry.State != state)
        {
            entry?.Shader?.Dispose();
            entries[texture] = entry = new Entry(state, MakeShader(texture));
        }

        entry.UsedInFrame = frame;
        return entry.Shader;
    }

    public void EndFrame()
    {
        frame++;
        foreach (var (texture, entry) in entries)
        {
            if (texture.IsAlive && frame - entry.UsedInFrame <= FramesKeptUnused)
                continue;

            entry.Shader?.Dispose();
            entries.Remove(texture);
        }
    }

    public void Dispose()
    {
        foreach (var entry in entries.Values)
            entry.Shader?.Dispose();

        entries.Clear();
    }

    /// <summary>Multiplied by alpha before it is filtered, a picture gets no dark fringe from its transparent pixels.</summary>
    private static SKImage Copy(Texture2D texture)
    {
        var pixels = texture.ReadBack().Pixels;
        UIOverlay.ForgetGpuState();
        foreach (ref var pixel in pixels.AsSpan())
        {
            if (pixel.A < 255)
                pixel = new Color32(Times(pixel.R, pixel.A), Times(pixel.G, pixel.A), Times(pixel.B, pixel.A), pixel.A);
        }

        var layout = new SKImageInfo(texture.Width, texture.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        return SKImage.FromPixelCopy(layout, MemoryMarshal.AsBytes(pixels.AsSpan()));

        static byte Times(byte channel, byte alpha) => (byte)((channel * alpha + 127) / 255);
    }

    private uint NameOnGpu(GpuTexture texture)
    {
        if (context is null)
            return 0;

        var name = texture.GlName;
        context.ResetContext();
        return name;
    }

    /// <summary>Skia samples the texture where it is, so that it shows whatever was last drawn into it.</summary>
    private SKImage? Borrow(GpuTexture texture)
    {
        const uint texture2D = 0x0DE1;
        if (NameOnGpu(texture) is not (> 0 and var name))
            return null;

        var info = new GRGlTextureInfo(texture2D, name, UIOverlay.Rgba8);
        using var backend = new GRBackendTexture(texture.Width, texture.Height, mipmapped: false, info);
        return SKImage.FromTexture(context, backend, GRSurfaceOrigin.TopLeft, SKColorType.Rgba8888, SKAlphaType.Unpremul);
    }

    private SKShader? MakeShader(GpuTexture texture)
    {
        using var image = texture is Texture2D filled ? Copy(filled) : Borrow(texture);
        var tiling = texture.Wrap switch
        {
            TextureWrap.Repeat => SKShaderTileMode.Repeat,
            TextureWrap.Mirror => SKShaderTileMode.Mirror,
            _ => SKShaderTileMode.Clamp,
        };
        var sampling = texture.Filter == TextureFilter.Point
            ? new SKSamplingOptions(SKFilterMode.Nearest)
            : new SKSamplingOptions(SKFilterMode.Linear, texture is Texture2D ? SKMipmapMode.Linear : SKMipmapMode.None);
        return image?.ToShader(tiling, tiling, sampling);
    }

    private sealed record Entry((long Version, TextureFilter Filter, TextureWrap Wrap) State, SKShader? Shader)
    {
        public long UsedInFrame { get; set; }
    }
}
