using Kelvo.Engine.Drawing;
using SkiaSharp;

namespace Kelvo.Engine.UI;

/// <summary>
/// The texture that an image's material is drawn into, again whenever material, value, picture or size changes.
/// </summary>
internal sealed class MaterialCanvas
{
    private RenderTexture? target;
    private (RenderMaterial Material, int Version, GpuTexture? Source, int? SourceVersion)? drawn;

    public RenderTexture Draw(RenderMaterial material, GpuTexture? source, SKSize pixels)
    {
        var (width, height) = (Math.Max((int)MathF.Round(pixels.Width), 1), Math.Max((int)MathF.Round(pixels.Height), 1));
        if (!target.Exists() || (target.Width, target.Height) != (width, height))
        {
            Release();
            target = new RenderTexture(width, height) { Name = material.Name };
        }

        // Nothing tells when a camera has drawn into a texture.
        if (source is not RenderTexture && drawn == (material, material.Version, source, (source as Texture2D)?.Version))
            return target;

        FullScreenPass.Draw(source, target, material);
        UIOverlay.ForgetGpuState();
        drawn = (material, material.Version, source, (source as Texture2D)?.Version);
        return target;
    }

    public void Release()
    {
        target?.DestroyNow();
        target = null;
        drawn = null;
    }
}
