/*
 * Registers an outline pass that runs before the effect stack, with its colour as the only setting
 * and a renderer that hands that colour to the shader.
 */
using Kelvo.Engine.PostProcessing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.World.Common;

/// <summary>Draws a line where one thing stands before another.</summary>
[PostProcess(typeof(PostProcessOutlineRenderer), EffectStage.BeforeStack)]
public sealed class PostProcessOutline : EffectSettings
{
    [Setting]
    public EffectParameter<Color> outlineColor { get; init; } = new(Color.Black);

    /// <summary>
    /// An alpha of 0 reports no effect, while 0.1 already counts as one.
    /// </summary>
    public override bool HasEffect => outlineColor.Value.A > 0;
}

internal sealed class PostProcessOutlineRenderer : EffectRenderer<PostProcessOutline>
{
    public override bool NeedsDepth => true;

    public override void Render(EffectContext context)
    {
        var sheet = context.Sheet("Hidden/Kelvo/PostProcessOutline");
        sheet.SetColor("_OutlineColor", Settings.outlineColor);
        context.Shade(sheet);
    }
}
