/*
 * Puts the rendered picture through three shader passes that imitate tape. The settings class only
 * holds the parameters; the renderer copies them to the shader sheet on each render, together with
 * fresh random numbers. It then draws the source into a 640 by 480 texture, draws that into one of
 * 320 by 480, and shades the output with the second bound as _TargetDecode. The order matters,
 * because Decode reads what Encode has just written.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.PostProcessing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.PostProcessing;

/// <summary>Records the picture on a worn video tape and plays it back.</summary>
[PostProcess(typeof(VHSRenderer), EffectStage.AfterStack, EffectOrder.VHS)]
public sealed class VHS : EffectSettings
{
    /// <summary>The photo's width over its height.</summary>
    [Setting]
    public EffectParameter<float> aspect { get; init; } = new(1);

    [Setting]
    public EffectParameter<float> staticNoise { get; init; } = new(0);

    [Setting]
    public EffectParameter<float> brightness { get; init; } = new(0);

    [Setting]
    public EffectParameter<float> saturation { get; init; } = new(0);

    /// <summary>How far the colours slip to the side, from -1 to 1.</summary>
    [Setting]
    public EffectParameter<float> chroma { get; init; } = new(0);

    [Setting]
    public EffectParameter<float> tapeArtifacts { get; init; } = new(0);

    [Setting]
    public EffectParameter<Texture2D?> textureNoise { get; init; } = new(null);
}

internal sealed class VHSRenderer : EffectRenderer<VHS>
{
    private const int Encode = 0, Decode = 1, Show = 2;

    /// <summary>
    /// Static, so that W carries on from one render to the next, whichever renderer runs.
    /// </summary>
    private static Vector4 randomVector;

    public override void Render(EffectContext context)
    {
        var sheet = context.Sheet("Hidden/Kelvo/VHS");
        // X and Y are new in each render, while W steps by about a third and wraps below 1: from 0
        // it goes to 0.333, 0.666, 0.999 and then 0.332.
        randomVector = new Vector4(Random.Shared.NextSingle(), Random.Shared.NextSingle(), 0, (randomVector.W + 0.333f) % 1);
        sheet.SetFloat("_Aspect", Settings.aspect);
        sheet.SetFloat("_StaticNoise", Settings.staticNoise);
        sheet.SetFloat("_Brightness", Settings.brightness);
        sheet.SetFloat("_Saturation", Settings.saturation);
        sheet.SetFloat("_Chroma", Settings.chroma);
        sheet.SetFloat("_TapeArtifacts", Settings.tapeArtifacts);
        sheet.SetVector("_RandomVector", randomVector);
        sheet.SetTexture("_TextureNoise", Settings.textureNoise.Value);

        var encoded = context.Temporary(640, 480, context.Format);
        var decoded = context.Temporary(320, 480, context.Format);
        sheet.SetTexture("_TargetDecode", decoded);
        context.Draw(context.Flush(), encoded, sheet, Encode);
        context.Draw(encoded, decoded, sheet, Decode);
        context.Shade(sheet, Show);
    }
}
