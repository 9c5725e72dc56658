using Kelvo.Engine;
using Kelvo.Engine.Drawing;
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
        width = file.Header.Width;
        height = file.Header.Height;
        return new PngDecoder(file).Decode(invertY);
    }

    public static Texture2D LoadPNGToRGBATexture2D(byte[] imageBytes, bool mipChain, bool linear, bool makeNoLongerReadable)
    {
        var pixels = LoadPNGToRGBABytes(imageBytes, TextureInverted, out var width, out var height);
        return CreateTextureWithRGBABytes(pixels, width, height, mipChain, linear, makeNoLongerReadable);
    }

    public static Texture2D CreateTextureWithRGBABytes(
        byte[] rgbaBytes, int width, int height, bool mipChain, bool linear, bool makeNoLongerReadable)
    {
        var texture = new Texture2D(width, height, TextureFormat.Rgba32, mipChain, linear);
        texture.SetRawBytes(rgbaBytes);
        if (makeNoLongerReadable)
            texture.MakeUnreadable();

        return texture;
    }

    /// <summary>
    /// Decodes on a thread of its own. <paramref name="onSuccess"/> runs on the calling thread, but
    /// <paramref name="onError"/> may run on the decoding one, and so must touch nothing of the engine.
    /// </summary>
    public static void LoadPNGToRGBATexture2DAsync(
        byte[] imageBytes, bool mipChain, bool linear, bool makeNoLongerReadable,
        Action<Texture2D> onSuccess, Action<Exception> onError) =>
        DecodeInBackground(
            imageBytes,
            (pixels, width, height) => CreateTextureWithRGBABytes(pixels, width, height, mipChain, linear, makeNoLongerReadable),
            onSuccess, onError);

    internal static void DecodeInBackground(
        byte[] imageBytes, Func<byte[], int, int, Texture2D> create, Action<Texture2D> onSuccess, Action<Exception> onError)
    {
        var context = SynchronizationContext.Current;
        Try(() => new Thread(() => Try(Decode)) { IsBackground = true, Name = "PNG decoder" }.Start());

        void Decode()
        {
            var pixels = LoadPNGToRGBABytes(imageBytes, TextureInverted, out var width, out var height);
            if (context is null)
                throw new InvalidOperationException("The thread that asked for the texture takes no posted work.");

            context.Post(_ => Callback.Report(() => create(pixels, width, height), onSuccess, onError), null);
        }

        void Try(Action step)
        {
            try
            {
                step();
            }
            catch (Exception exception)
            {
                // On the decoding thread, a handler that throws would end the process.
                Callback.Run(exception, onError);
            }
        }
    }
}
