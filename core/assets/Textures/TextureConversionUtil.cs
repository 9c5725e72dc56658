using Kelvo.Engine.Drawing;
using EngineFormat = Kelvo.Engine.Drawing.TextureFormat;

namespace KelvoCore.Common.AssetTypes;

/// <summary>Makes the engine's texture from a texture asset and one of its images.</summary>
public static class TextureConversionUtil
{
    /// <summary>
    /// A readable texture that the caller owns. It has one mip level and the engine's default filter and wrap,
    /// whatever the asset asks for.
    /// </summary>
    public static Texture2D ToEngine(this Texture texture, byte[] imageData)
    {
        var format = texture.Format.ToEngine();
        var pixels = PNGUtil.LoadPNGToRGBABytes(imageData, PNGUtil.TextureInverted, out var width, out var height);
        var isLinear = texture.ColorSpace == TextureColorSpace.Linear;
        var result = new Texture2D(width, height, format, hasMipmaps: false, isLinear) { Name = texture.ObjectName };
        result.SetRawBytes(pixels);
        return result;
    }

    public static EngineFormat ToEngine(this TextureFormat textureFormat) => textureFormat switch
    {
        TextureFormat.RGB8 => EngineFormat.Rgb24,
        TextureFormat.RGBA8 => EngineFormat.Argb32,
        _ => throw new NotImplementedException($"TextureFormat {textureFormat} is not supported yet"),
    };
}
