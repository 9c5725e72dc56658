using Kelvo.Engine.Drawing;
using Kelvo.Engine.PostProcessing;

namespace Kelvo.Studio.PostProcessing;

/// <summary>Finds each pixel's circle of confusion, blurs by it at half size, and lays that over the sharp picture.</summary>
internal sealed class DepthOfFieldRenderer : EffectRenderer<DepthOfField>
{
    private const float FilmHeight = 0.024f, FirstFocus = 10;

    /// <summary>Holds 1 / (1 + distance). It stays on the GPU, where the live view and the photo both find it.</summary>
    private readonly RenderTexture focusTexture = new(1, 1) { Format = RenderTextureFormat.RedHalf, Name = "Focus" };

    internal enum Pass
    {
        FetchFocus,
        CoCCalculation,
        DownsampleAndPrefilter,
        BokehSmallKernel,
        BokehMediumKernel,
        BokehLargeKernel,
        BokehVeryLargeKernel,
        PostFilter,
        Combine,
    }

    public override bool NeedsDepth => true;

    private int Kernel => Math.Clamp((int)Settings.kernelSize.Value, 0, (int)KernelSize.VeryLarge);

    public override void Init() => FullScreenPass.Clear(focusTexture, new Color(1 / (1 + FirstFocus), 0, 0));

    public override void Release() => focusTexture.DestroyNow();

    public override void Render(EffectContext context)
    {
        var sheet = context.Sheet("Hidden/Kelvo/DepthOfField");
        var source = context.Flush();
        SetLens(sheet, context.Width, context.Height);
        if (Settings.focusThisFrame)
            context.Draw(source, focusTexture, sheet, (int)Pass.FetchFocus);

        if (!Settings.enabled)
            return;

        var circles = context.Temporary(context.Width, context.Height, RenderTextureFormat.Red8);
        var half = HalfSized(context);
        var discs = HalfSized(context);
        var blurred = HalfSized(context);
        sheet.SetTexture("_FocusTex", focusTexture);
        sheet.SetTexture("_CoCTex", circles);
        sheet.SetTexture("_DepthOfFieldTex", blurred);
        context.Draw(source, circles, sheet, (int)Pass.CoCCalculation);
        context.Draw(source, half, sheet, (int)Pass.DownsampleAndPrefilter);
        context.Draw(half, discs, sheet, (int)Pass.BokehSmallKernel + Kernel);
        context.Draw(discs, blurred, sheet, (int)Pass.PostFilter);
        context.Shade(sheet, (int)Pass.Combine);

        // Left waiting, it would let later effects find edges that it has blurred.
        context.Flush();
    }

    private static RenderTexture HalfSized(EffectContext context) =>
        context.Temporary(context.Width / 2, context.Height / 2, context.Format);

    /// <summary>The radius of the largest blur, as a share of the height; the shader scales it to the photo.</summary>
    private float CalculateMaxCoCRadius(int screenHeight) => MathF.Min(0.05f, (Kernel * 4 + 6f) / screenHeight);

    private void SetLens(RenderMaterial sheet, int width, int height)
    {
        var focalLength = Settings.focalLength / 1000f;
        var maxCoC = CalculateMaxCoCRadius(height);
        sheet.SetVector("_Distance", new Vector4(Settings.focusCoord, Settings.focusDistance, Settings.useFocusCoord ? 1 : 0));
        sheet.SetFloat("_LensCoeffFactor", focalLength * focalLength / (2 * Settings.aperture * FilmHeight * height / 1080));
        sheet.SetFloat("_FocalF", focalLength);
        sheet.SetFloat("_MaxCoC", maxCoC);
        sheet.SetFloat("_RcpMaxCoC", 1 / maxCoC);
        sheet.SetFloat("_RcpAspect", (float)height / width);
    }
}
