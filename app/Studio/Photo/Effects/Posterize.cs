using Kelvo.Engine.PostProcessing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.PostProcessing;

/// <summary>Reduces the picture to coarse pixels of few colours.</summary>
[PostProcess(typeof(PosterizeRenderer), EffectStage.AfterStack, EffectOrder.Posterize)]
public sealed class Posterize : EffectSettings
{
    /// <summary>The resolution, as a share of that of a photo of 720 lines.</summary>
    [Setting]
    public EffectParameter<float> pixelRatio { get; init; } = new(1);

    /// <summary>The distance between the values that a channel may take.</summary>
    [Setting]
    public EffectParameter<float> levels { get; init; } = new(0.125f);

    [Setting]
    public EffectParameter<float> dither { get; init; } = new(0);
}

internal sealed class PosterizeRenderer : EffectRenderer<Posterize>
{
    public override void Render(EffectContext context)
    {
        var sheet = context.Sheet("Hidden/Kelvo/Posterize");
        sheet.SetFloat("_PixelRatio", Settings.pixelRatio);
        sheet.SetFloat("_Levels", Settings.levels);
        sheet.SetFloat("_Dither", Settings.dither);
        context.Flush();
        context.Shade(sheet);
    }
}
