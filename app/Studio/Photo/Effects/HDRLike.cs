/*
 * Evens out brightness with a blur pyramid and two textures that carry the adapted brightness
 * between drawings. Each drawing swaps the two, mixes the new blur with the previous result, and
 * composites from the mix. Releasing both makes the adaptation start afresh.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.PostProcessing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.PostProcessing;

/// <summary>Lightens dark regions and darkens bright ones, adapting over time as an eye does.</summary>
[PostProcess(typeof(HDRLikeRenderer), EffectStage.AfterStack, EffectOrder.HDRLike)]
public sealed class HDRLike : EffectSettings
{
    [Setting]
    public EffectParameter<float> blend { get; init; } = new(0.5f);

    /// <summary>From -3 to 3; each step doubles the size of a region.</summary>
    [Setting]
    public EffectParameter<float> broadness { get; init; } = new(0);

    /// <summary>The time constant of the adaptation, in seconds.</summary>
    [Setting]
    public EffectParameter<float> adaptDelay { get; init; } = new(0.1f);

    public override bool HasEffect => blend > 0;
}

internal sealed class HDRLikeRenderer : EffectRenderer<HDRLike>
{
    private readonly BlurPyramid pyramid = new();
    private RenderTexture? adapted;
    private RenderTexture? spare;
    private (int, int) pictureSize;

    public override void ResetHistory() => Release();

    /// <summary>
    /// The fields are cleared too, because Render takes null as the sign to make new textures and
    /// to forget the past.
    /// </summary>
    public override void Release()
    {
        adapted?.DestroyNow();
        spare?.DestroyNow();
        adapted = null;
        spare = null;
    }

    public override void Render(EffectContext context)
    {
        var sheet = context.Sheet("Hidden/Kelvo/HDRLike");
        if (pictureSize != (context.Width, context.Height))
            Release();

        // Must be read before the swap, which fills the field even when there is no history. It
        // also keeps a delay of 0 out of the division below.
        var remembers = adapted is not null && Settings.adaptDelay > 0;
        pictureSize = (context.Width, context.Height);
        // Two textures are needed because the merge reads the old result while it writes the new
        // one.
        var previous = adapted ?? NewTexture(context);
        adapted = spare ?? NewTexture(context);
        spare = previous;

        sheet.SetFloat("_Blend", Settings.blend);
        sheet.SetFloat("_Broadness", Settings.broadness);
        // The share of the old result follows the time passed, not the number of drawings: 0.02 s
        // at a delay of 0.1 s gives exp(-0.2), about 0.82.
        sheet.SetFloat("_MergeBlend", remembers ? MathF.Exp(-Time.Delta / Settings.adaptDelay) : 0);
        sheet.SetTexture("_TextureMerge", previous);
        context.Draw(pyramid.Draw(context, sheet), adapted, sheet, BlurPyramid.MergePass);
        // Bound again, or the composite would read the previous result.
        sheet.SetTexture("_TextureMerge", adapted);
        context.Shade(sheet, BlurPyramid.CompositePass);
    }

    /// <summary>With eight bits, the small steps of a slow adaptation would be rounded away.</summary>
    private static RenderTexture NewTexture(EffectContext context)
    {
        var (width, height) = BlurPyramid.SizeFor(context);
        return new RenderTexture(width, height) { Format = RenderTextureFormat.RedHalf, Name = "Adapted brightness" };
    }
}
