using KelvoCore.Common.Png;

namespace KelvoCore.Common;

/// <summary>Turns PNG files into pixels of four bytes (red, green, blue, alpha) and into textures.</summary>
public static class PNGUtil
{
    /// <summary>Textures begin with the bottom row, PNG files with the top one.</summary>
    public static bool TextureInverted => true;

    /// <exception cref="InvalidDataException">The file is damaged or too large.</exception>
    /// <exception cref="NotSupportedException">It is grey with alpha, or indexed without a palette.</exception>
    public static byte[] LoadPNGToRGBABytes(byte[] imageBytes, bool invertY, out int width, out int height)
    {
        var file = PngFile.Parse(imageBytes);
        (width, height) = (file.Header.Width, file.Header.Height);
        return new PngDecoder(file).Decode(invertY);
    }
}
