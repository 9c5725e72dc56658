using Kelvo.Engine.PostProcessing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.PostProcessing;

/// <summary>Prints the picture in dots of four inks.</summary>
[PostProcess(typeof(HalftoneRenderer), EffectStage.AfterStack, EffectOrder.Halftone)]
public sealed class Halftone : EffectSettings
{
    /// <summary>The distance between dots, in pixels of a photo of 720 lines.</summary>
    [Setting]
    public EffectParameter<float> toneSize { get; init; } = new(6);

    public override bool HasEffect => toneSize > 0;
}

internal sealed class HalftoneRenderer : EffectRenderer<Halftone>
{
    public override void Render(EffectContext context)
    {
        var sheet = context.Sheet("Hidden/Kelvo/Halftone");
        sheet.SetFloat("_ToneSize", Settings.toneSize);
        context.Shade(sheet);
    }
}
