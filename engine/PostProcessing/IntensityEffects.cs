using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.PostProcessing;

/// <summary>One of the engine's own effects, which have nothing but an intensity from 0 to 1.</summary>
public abstract class IntensityEffect : EffectSettings
{
    [Setting]
    public EffectParameter<float> intensity { get; init; } = new(0);

    public override bool HasEffect => intensity > 0;
}

/// <summary>Parts the colours towards the corners, as a simple lens does.</summary>
[PostProcess(typeof(ChromaticAberrationRenderer), EffectStage.Stack, order: 0)]
public sealed class ChromaticAberration : IntensityEffect;

/// <summary>Darkens the corners.</summary>
[PostProcess(typeof(VignetteRenderer), EffectStage.Stack, order: 1)]
public sealed class Vignette : IntensityEffect;

/// <summary>Adds the grain of a film, new in each frame.</summary>
[PostProcess(typeof(GrainRenderer), EffectStage.Stack, order: 2)]
public sealed class Grain : IntensityEffect;

internal sealed class ChromaticAberrationRenderer : EffectRenderer<ChromaticAberration>
{
    public override void Render(EffectContext context)
    {
        var sheet = context.Sheet("Hidden/ChromaticAberration");
        sheet.SetFloat("_Intensity", Settings.intensity);
        context.Flush();
        context.Shade(sheet);
    }
}

internal sealed class VignetteRenderer : EffectRenderer<Vignette>
{
    public override void Render(EffectContext context)
    {
        var sheet = context.Sheet("Hidden/Vignette");
        sheet.SetFloat("_Intensity", Settings.intensity);
        context.Shade(sheet);
    }
}

internal sealed class GrainRenderer : EffectRenderer<Grain>
{
    public override void Render(EffectContext context)
    {
        context.GrainIntensity = Settings.intensity;
        context.Shade(context.Sheet("Hidden/Grain"));
    }
}
