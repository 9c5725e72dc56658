using Kelvo.Engine.PostProcessing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.PostProcessing;

/// <summary>Shows the picture on a dot matrix of four greens.</summary>
[PostProcess(typeof(GameboyRenderer), EffectStage.AfterStack, EffectOrder.Gameboy)]
public sealed class Gameboy : EffectSettings
{
    /// <summary>The side of a dot, in pixels of a photo of 720 lines.</summary>
    [Setting]
    public EffectParameter<float> pixSize { get; init; } = new(3);

    /// <summary>The gap between dots, likewise.</summary>
    [Setting]
    public EffectParameter<float> pixInterval { get; init; } = new(1);

    [Setting]
    public EffectParameter<float> shadow { get; init; } = new(1);
}

internal sealed class GameboyRenderer : EffectRenderer<Gameboy>
{
    public override void Render(EffectContext context)
    {
        var sheet = context.Sheet("Hidden/Kelvo/Gameboy");
        sheet.SetFloat("_Shadow", Settings.shadow);
        sheet.SetFloat("_PixSize", Settings.pixSize);
        sheet.SetFloat("_PixInterval", Settings.pixInterval);
        context.Flush();
        context.Shade(sheet);
    }
}
