using Kelvo.Engine.Drawing;
using Kelvo.Engine.PostProcessing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.PostProcessing;

/// <summary>Dithers the picture to black and white.</summary>
[PostProcess(typeof(OneBitRenderer), EffectStage.AfterStack, EffectOrder.OSSeven)]
public sealed class OSSeven : EffectSettings
{
    /// <summary>The resolution, as a share of that of a photo of 720 lines.</summary>
    [Setting]
    public EffectParameter<float> pixelRatio { get; init; } = new(1);

    [Setting]
    public EffectParameter<Texture2D?> textureNoise { get; init; } = new(null);
}

internal sealed class OneBitRenderer : EffectRenderer<OSSeven>
{
    public override void Render(EffectContext context)
    {
        var sheet = context.Sheet("Hidden/Kelvo/OSSeven");
        sheet.SetFloat("_PixelRatio", Settings.pixelRatio);
        sheet.SetTexture("_TextureNoise", Settings.textureNoise.Value);
        context.Flush();
        context.Shade(sheet);
    }
}
