using Kelvo.Engine.Drawing;
using Kelvo.Engine.PostProcessing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.PostProcessing;

/// <summary>The styles of a frame, in the order of the shader's passes.</summary>
public enum FrameMode
{
    SimpleWhite,
    RoundedWhite,
    SimpleBlack,
    RoundedBlack,
    CinemaBlack,
    Fuji,
    Comic,
}

/// <summary>Draws a border round the photo, and over everything outside it.</summary>
[PostProcess(typeof(FrameRenderer), EffectStage.AfterStack, EffectOrder.Frame)]
public sealed class Frame : EffectSettings
{
    /// <summary>Both sides together, as a share of the photo's shorter side.</summary>
    [Setting]
    public EffectParameter<float> width { get; init; } = new(0);

    /// <summary>The photo's width over its height.</summary>
    [Setting]
    public EffectParameter<float> aspect { get; init; } = new(1);

    [Setting]
    public EffectParameter<FrameMode> frameMode { get; init; } = new(FrameMode.SimpleWhite);

    /// <summary>The paper of <see cref="FrameMode.Fuji"/>, or a film strip for <see cref="FrameMode.CinemaBlack"/>.</summary>
    [Setting]
    public EffectParameter<Texture2D?> frameTexture { get; init; } = new(null);

    public override bool HasEffect => width > 0 && Enum.IsDefined(frameMode.Value);
}

internal sealed class FrameRenderer : EffectRenderer<Frame>
{
    public override void Render(EffectContext context)
    {
        var sheet = context.Sheet("Hidden/Kelvo/Frame");
        var today = DateTime.Now;
        sheet.SetTexture("_FrameTexture", Settings.frameTexture.Value);
        sheet.SetFloat("_Width", Settings.width);
        sheet.SetFloat("_Aspect", Settings.aspect);
        sheet.SetVector("_Date", new Vector4(today.Year % 100, today.Month, today.Day, 0));
        context.Shade(sheet, (int)Settings.frameMode.Value);
    }
}
