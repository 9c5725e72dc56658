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
    private readonly BlurPyramid pyramid = new();

    public override void Render(EffectContext context)
    {
        var sheet = context.Sheet("Hidden/Kelvo/Bloom");
        sheet.SetFloat("_BloomIntensity", Settings.bloomIntensity);
        sheet.SetFloat("_BloomThreshold", Settings.bloomThreshold);
        sheet.SetFloat("_BloomBroadness", Settings.bloomBroadness);
        sheet.SetFloat("_DiffusionIntensity", Settings.diffusionIntensity);
        sheet.SetFloat("_DiffusionBroadness", Settings.diffusionBroadness);

        var size = BlurPyramid.SizeFor(context);
        var blurred = context.Temporary(size.Width, size.Height, context.Format);
        context.Draw(pyramid.Draw(context, sheet), blurred, sheet, BlurPyramid.MergePass);
        sheet.SetTexture("_TextureBlurred", blurred);
        context.Shade(sheet, BlurPyramid.CompositePass);
    }
}
