/*
 * Draws the pencil look in one shader pass, and gives the shader a new random vector at intervals,
 * counted by a timer that lasts between drawings.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.PostProcessing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.PostProcessing;

/// <summary>Draws the picture in pencil, with strokes that flicker.</summary>
[PostProcess(typeof(SketchRenderer), EffectStage.AfterStack, EffectOrder.Sketch)]
public sealed class Sketch : EffectSettings
{
    [Setting]
    public EffectParameter<Texture2D?> textureNoise { get; init; } = new(null);
}

internal sealed class SketchRenderer : EffectRenderer<Sketch>
{
    private const float FlickerEverySec = 0.05f;

    private float flickerTimer;

    public override bool NeedsDepth => true;

    public override void Render(EffectContext context)
    {
        var sheet = context.Sheet("Hidden/Kelvo/Sketch");
        flickerTimer += Time.Delta;
        if (flickerTimer > FlickerEverySec)
        {
            sheet.SetVector("_RandomVector", new Vector4(Random.Shared.NextSingle(), Random.Shared.NextSingle(), 0, 0));
            // Subtracting keeps the remainder, so the average pace holds: at 0.06 s the strokes
            // change and 0.01 s counts towards the next change.
            flickerTimer -= FlickerEverySec;
        }

        sheet.SetTexture("_TextureNoise", Settings.textureNoise.Value);
        // Steps that still wait are drawn first, so the shader reads a picture that includes them.
        context.Flush();
        context.Shade(sheet);
    }
}
