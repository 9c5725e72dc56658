using System.Runtime.InteropServices;
using Kelvo.Engine;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using EngineFormat = Kelvo.Engine.Drawing.TextureFormat;

namespace KelvoCore.Common.AssetTypes;

/// <summary>Makes the engine's texture from a texture asset and one of its images.</summary>
public static class TextureConversionUtil
{
    /// <summary>
    /// A readable texture that the caller owns. It has one mip level and the engine's default filter and wrap,
    /// whatever the asset asks for.
    /// </summary>
    public static Texture2D ToEngine(this Texture texture, byte[] imageData) => Create(texture, Decode(imageData));

    /// <summary>Decodes on another thread; one of the callbacks runs on the main thread, in a later frame.</summary>
    public static void ToEngineAsync(
        this Texture texture, byte[] imageData, Action<Texture2D> onSuccess, Action<Exception> onError) => Background.Run(
        () => Decode(imageData), image => Callback.Report(() => Create(texture, image), onSuccess, onError), onError);

    public static EngineFormat ToEngine(this TextureFormat textureFormat) => textureFormat switch
    {
        TextureFormat.RGB8 => EngineFormat.Rgb24,
        TextureFormat.RGBA8 => EngineFormat.Argb32,
        _ => throw new NotImplementedException($"TextureFormat {textureFormat} is not supported yet"),
    };

    private static Picture Decode(byte[] png)
    {
        var bytes = PNGUtil.LoadPNGToRGBABytes(png, PNGUtil.TextureInverted, out var width, out var height);
        return new Picture(width, height, MemoryMarshal.Cast<byte, Color32>(bytes.AsSpan()).ToArray());
    }

    private static Texture2D Create(Texture texture, Picture image)
    {
        var isLinear = texture.ColorSpace == TextureColorSpace.Linear;
        var result = new Texture2D(image.Width, image.Height, texture.Format.ToEngine(), hasMipmaps: false, isLinear);
        result.Name = texture.ObjectName;
        result.AdoptPixels(image.Pixels);
        return result;
    }
}
