using Kelvo.Engine.Drawing;

namespace Kelvo.Util;

/// <summary>The last steps of a photo: its logo, and its way back from the GPU.</summary>
public static class TextureUtil
{
    private static RenderMaterial LogoMaterial => field ??= new RenderMaterial("Kelvo/InsertLogo");

    /// <summary>A new texture, the caller's, whose pixels can be read.</summary>
    public static Texture2D RenderTextureToTexture2D(RenderTexture texture)
    {
        var readable = new Texture2D(texture.Width, texture.Height);
        readable.AdoptPixels(texture.ReadBack().Pixels);
        return readable;
    }

    /// <summary>Draws the logo over the lower right corner of the photo.</summary>
    /// <param name="frameWidth">The photo's frame from 0 to 1; the logo stays inside it.</param>
    public static void InsertLogo(RenderTexture photo, GpuTexture logo, float frameWidth)
    {
        LogoMaterial.SetFloat("_SrcAspect", (float)logo.Width / logo.Height);
        LogoMaterial.SetFloat("_DstAspect", (float)photo.Width / photo.Height);
        LogoMaterial.SetFloat("_FrameWidth", frameWidth);
        FullScreenPass.Draw(logo, photo, LogoMaterial);
    }
}
