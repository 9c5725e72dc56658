using Kelvo.Engine.Drawing;
using Kelvo.Engine.PostProcessing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.PostProcessing;

/// <summary>How an overlay meets the picture.</summary>
public enum LayerMode
{
    Multiply,
    Overlay,
    Screen,
}

/// <summary>Lays an image over the photo, cropped to fill it.</summary>
[PostProcess(typeof(OverlayRenderer), EffectStage.AfterStack, EffectOrder.Overlay)]
public sealed class Overlay : EffectSettings
{
    [Setting]
    public EffectParameter<float> blend { get; init; } = new(1);

    /// <summary>The image is raised to the power of e to this.</summary>
    [Setting]
    public EffectParameter<float> gamma { get; init; } = new(0);

    [Setting]
    public EffectParameter<LayerMode> layerMode { get; init; } = new(LayerMode.Overlay);

    [Setting]
    public EffectParameter<Texture2D?> overlayTexture { get; init; } = new(null);

    /// <summary>Where the picture is darker than this, the image fades out.</summary>
    [Setting]
    public EffectParameter<float> thresholdMin { get; init; } = new(0);

    /// <summary>Where the picture is brighter than this, the image fades out.</summary>
    [Setting]
    public EffectParameter<float> thresholdMax { get; init; } = new(1);

    public override bool HasEffect => blend > 0;
}

internal sealed class OverlayRenderer : EffectRenderer<Overlay>
{
    private const int Plain = 0, Shaped = 1;

    public override void Render(EffectContext context)
    {
        var sheet = context.Sheet("Hidden/Kelvo/Overlay");
        if (Settings.overlayTexture.Value is { } texture)
            sheet.SetTexture("_OverlayTexture", texture);

        sheet.SetFloat("_Blend", Settings.blend);
        sheet.SetFloat("_ThresholdMin", Settings.thresholdMin);
        sheet.SetFloat("_ThresholdMax", Settings.thresholdMax);
        sheet.SetFloat("_Gamma", MathF.Exp(Settings.gamma));
        sheet.SetFloat("_LayerMode", (int)Settings.layerMode.Value);

        var size = sheet.GetTexture("_OverlayTexture") is { } image ? new Vector2(image.Width, image.Height) : Vector2.One;
        var zoom = MathF.Max(context.PhotoSize.X / size.X, context.PhotoSize.Y / size.Y);
        sheet.SetVector("_Span", new Vector4(new Vector2(context.Width, context.Height) / (size * zoom), 0, 0));
        context.Shade(sheet, Settings is { gamma.Value: 0, thresholdMin.Value: 0, thresholdMax.Value: 1 } ? Plain : Shaped);
    }
}
