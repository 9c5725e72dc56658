/*
 * Recolours the photo in one shader pass, from five numbers that the user's sliders write through
 * CustomParameter. The renderer copies them to the sheet at each drawing and keeps nothing from
 * one drawing to the next.
 */
using Kelvo.Engine.PostProcessing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.PostProcessing;

/// <summary>Changes brightness, contrast, saturation, warmth and hue; at 0 each leaves the picture as it is.</summary>
[PostProcess(typeof(ColorAdjustmentRenderer), EffectStage.AfterStack, EffectOrder.ColorAdjustment)]
public sealed class ColorAdjustment : EffectSettings
{
    [Setting]
    public EffectParameter<float> brightness { get; init; } = new(0);

    [Setting]
    public EffectParameter<float> contrast { get; init; } = new(0);

    [Setting]
    public EffectParameter<float> saturation { get; init; } = new(0);

    [Setting]
    public EffectParameter<float> warmth { get; init; } = new(0);

    /// <summary>In degrees.</summary>
    [Setting]
    public EffectParameter<float> hueShift { get; init; } = new(0);

    /// <summary>
    /// The test is exact: a single setting off 0, however slightly, is enough to run the effect.
    /// </summary>
    public override bool HasEffect => brightness != 0f || contrast != 0f || saturation != 0f || warmth != 0f || hueShift != 0f;
}

internal sealed class ColorAdjustmentRenderer : EffectRenderer<ColorAdjustment>
{
    private const int SameHue = 0, TurnedHue = 1;

    public override void Render(EffectContext context)
    {
        var sheet = context.Sheet("Hidden/Kelvo/ColorAdjustment");
        sheet.SetFloat("_Brightness", Settings.brightness);
        sheet.SetFloat("_Contrast", Settings.contrast);
        sheet.SetFloat("_Saturation", Settings.saturation);
        sheet.SetFloat("_Warmth", Settings.warmth);
        // The shader gets radians, so a setting of 180 arrives as about 3.14.
        sheet.SetFloat("_HueShift", Settings.hueShift * MathUtil.DegreesToRadians);
        // The hue alone picks the pass, since the other four settings are sent to the sheet either
        // way.
        context.Shade(sheet, Settings.hueShift == 0f ? SameHue : TurnedHue);
    }
}
