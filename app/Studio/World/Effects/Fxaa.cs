/*
 * Registers an anti-aliasing pass that runs after the effect stack. The settings class adds no
 * options; its attribute names the renderer, which shades the picture with one shader sheet.
 */
using Kelvo.Engine.PostProcessing;
using Kelvo.Studio.PostProcessing;

namespace Kelvo.Studio.World.Common;

/// <summary>Smooths jagged edges after the fact, which costs less than multisampling.</summary>
[PostProcess(typeof(FxaaRenderer), EffectStage.AfterStack, EffectOrder.Fxaa)]
public sealed class Fxaa : EffectSettings;

internal sealed class FxaaRenderer : EffectRenderer<Fxaa>
{
    public override bool NeedsDepth => true;

    public override void Render(EffectContext context)
    {
        var sheet = context.Sheet("Hidden/Kelvo/Fxaa");
        context.Flush();
        context.Shade(sheet);
    }
}
