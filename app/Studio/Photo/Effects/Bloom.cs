using Kelvo.Engine.Drawing;
using Kelvo.Engine.PostProcessing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.PostProcessing;

/// <summary>Lets light spill: bloom spreads what is brighter than a threshold, and diffusion softens everything.</summary>
[PostProcess(typeof(BloomRenderer), EffectStage.AfterStack, EffectOrder.Bloom)]
public sealed class Bloom : EffectSettings
{
    [Setting]
    public EffectParameter<float> bloomIntensity { get; init; } = new(0);

    [Setting]
    public EffectParameter<float> bloomThreshold { get; init; } = new(0.7f);

    /// <summary>From -3 to 3; each step doubles the reach.</summary>
    [Setting]
    public EffectParameter<float> bloomBroadness { get; init; } = new(0);

    [Setting]
    public EffectParameter<float> diffusionIntensity { get; init; } = new(0);

    /// <summary>From -3 to 3; each step doubles the reach.</summary>
    [Setting]
    public EffectParameter<float> diffusionBroadness { get; init; } = new(0);

    public override bool HasEffect => bloomIntensity > 0 || diffusionIntensity > 0;
}

internal sealed class BloomRenderer : EffectRenderer<Bloom>
{
    private const int MergeGlowPass = 5, CompositeWithGlowPass = 6;

    private readonly BlurPyramid pyramid = new();

    public override void Render(EffectContext context)
    {
        var sheet = context.Sheet("Hidden/Kelvo/Bloom");
        sheet.SetFloat("_BloomIntensity", Settings.bloomIntensity);
        sheet.SetFloat("_BloomThreshold", Settings.bloomThreshold);
        sheet.SetFloat("_BloomBroadness", Settings.bloomBroadness);
        sheet.SetFloat("_DiffusionIntensity", Settings.diffusionIntensity);
        sheet.SetFloat("_DiffusionBroadness", Settings.diffusionBroadness);

        var levels = pyramid.Draw(context, sheet);
        var glows = Settings.bloomIntensity > 0;
        sheet.SetTexture("_TextureBlurred", Merge(context, levels, sheet, BlurPyramid.MergePass));
        if (glows)
            sheet.SetTexture("_TextureGlow", Merge(context, levels, sheet, MergeGlowPass));

        context.Shade(sheet, glows ? CompositeWithGlowPass : BlurPyramid.CompositePass);
    }

    /// <summary>Merging the levels while they are small leaves one reading for each pixel of the picture, not seven.</summary>
    private static RenderTexture Merge(EffectContext context, RenderTexture levels, RenderMaterial sheet, int pass)
    {
        var (width, height) = BlurPyramid.SizeFor(context);
        var merged = context.Temporary(width, height, context.Format);
        context.Draw(levels, merged, sheet, pass);
        return merged;
    }
}
