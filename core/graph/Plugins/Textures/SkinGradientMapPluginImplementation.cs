/*
 * Bakes the three tones into a one-row lookup texture whenever Params is set, so that Draw only
 * has to bind that texture beside the base. Params must therefore be set before the first draw, as
 * nothing else fills the gradient.
 */
using Kelvo.Engine;
using Kelvo.Engine.Drawing;

namespace KelvoCore.Plugin;

/// <summary>
/// Turns a grey picture into skin: black becomes the shadow tone, middle grey the main one, white the highlight.
/// </summary>
public sealed class SkinGradientMapPluginImplementation()
    : TexturePlugin("SkinGradientMap", [BaseTextureInputKey]), ILayerPlugin<SkinGradientMapPluginParameterSet>
{
    private const int GradientWidth = 512;

    /// <summary>
    /// Clamped, so that a lookup at either end does not blend with the tone at the other.
    /// </summary>
    private readonly Texture2D gradientTexture = new(GradientWidth, 1) { Name = "SkinGradient", Wrap = TextureWrap.Clamp };

    public SkinGradientMapPluginParameterSet Params
    {
        get;
        set
        {
            field = value;
            Span<Color32> pixels = stackalloc Color32[GradientWidth];
            // Samples at pixel centres: pixel 0 stands for 0.5 / 512, about 0.001, and pixel 511
            // for about 0.999.
            for (var i = 0; i < pixels.Length; i++)
                pixels[i] = value.ToneAt((i + 0.5f) / GradientWidth);

            gradientTexture.SetPixels(pixels);
        }
    }

    public override void Dispose()
    {
        // The base class releases only the render target; the gradient belongs to this instance.
        base.Dispose();
        gradientTexture.DestroyNow();
    }

    protected override void Draw(GpuTexture[] inputs, RenderTexture destination)
    {
        var material = SharedMaterial("GradientMap");
        material.SetTexture("_BaseTexture", inputs[0]);
        material.SetTexture("_GradientTexture", gradientTexture);
        FullScreenPass.Draw(inputs[0], destination, material);
    }
}
