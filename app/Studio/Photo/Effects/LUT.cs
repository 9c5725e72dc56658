using Kelvo.Engine.Drawing;
using Kelvo.Engine.PostProcessing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.PostProcessing;

/// <summary>Replaces each colour by its entry in a table.</summary>
[PostProcess(typeof(LUTRenderer), EffectStage.AfterStack, EffectOrder.LUT)]
public sealed class LUT : EffectSettings
{
    /// <summary>A row of squares: red runs to the right in each, green down, blue from one to the next.</summary>
    [Setting]
    public EffectParameter<Texture2D?> lutTexture { get; init; } = new(null);

    [Setting]
    public EffectParameter<float> blend { get; init; } = new(1);

    public override bool HasEffect => blend > 0;
}

internal sealed class LUTRenderer : EffectRenderer<LUT>
{
    public override void Render(EffectContext context)
    {
        var sheet = context.Sheet("Hidden/Kelvo/LUT");
        if (Settings.lutTexture.Value is { } texture)
            sheet.SetTexture("_LutTexture", texture);

        sheet.SetFloat("_Blend", Settings.blend);
        context.Shade(sheet);
    }
}
