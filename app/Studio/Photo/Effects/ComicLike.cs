using Kelvo.Engine.PostProcessing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.PostProcessing;

/// <summary>Reduces the picture to a few tones and inks its edges.</summary>
[PostProcess(typeof(ComicLikeRenderer), EffectStage.AfterStack, EffectOrder.ComicLike)]
public sealed class ComicLike : EffectSettings
{
    [Setting]
    public EffectParameter<float> gammaIn { get; init; } = new(2.2f);

    [Setting]
    public EffectParameter<float> gammaOut { get; init; } = new(0.1f);

    [Setting]
    public EffectParameter<float> lineAlpha { get; init; } = new(0.5f);

    /// <summary>The number of tones; 0 leaves them as they are.</summary>
    [Setting]
    public EffectParameter<int> levels { get; init; } = new(5);
}

internal sealed class ComicLikeRenderer : EffectRenderer<ComicLike>
{
    private const int TonesAndLines = 0, Lines = 1;

    public override bool NeedsDepth => true;

    public override void Render(EffectContext context)
    {
        var sheet = context.Sheet("Hidden/Kelvo/ComicLike");
        sheet.SetFloat("_GammaIn", Settings.gammaIn);
        sheet.SetFloat("_GammaOut", Settings.gammaOut);
        sheet.SetFloat("_LineAlpha", Settings.lineAlpha);
        sheet.SetFloat("_Levels", Settings.levels);

        // Edges are found in the picture before the steps that wait, whose grain would pass for lines.
        context.Shade(sheet, Settings.levels > 0 ? TonesAndLines : Lines);
    }
}
