using Kelvo.Engine.Drawing;
using Kelvo.Engine.PostProcessing;

namespace Kelvo.Studio.PostProcessing;

/// <summary>
/// Draws the picture at seven sizes, each half the last and each blurred, into one texture: the largest at the left, the
/// others in a column beside it. The shader includes <c>Include/Pyramid.inc</c>, and has the passes that are numbered here.
/// </summary>
internal sealed class BlurPyramid
{
    public const int MergePass = 3, CompositePass = 4;

    private const int FirstLevelPass = 0, NextLevelPass = 1, BlurPass = 2;
    private const int NPyramidLevel = 7;

    /// <summary>The shorter side of the photo in the largest level. Being fixed, it makes a blur alike at every size.</summary>
    private const float Lines = 96;

    private readonly RenderTexture[] swap = new RenderTexture[2];
    private int swapIndex;

    /// <summary>The size of the largest level.</summary>
    public static (int Width, int Height) SizeFor(EffectContext context)
    {
        var scale = MathF.Min(Lines / MathF.Min(context.PhotoSize.X, context.PhotoSize.Y), 1);
        return (Halvable(context.Width * scale), Halvable(context.Height * scale));
    }

    public RenderTexture Draw(EffectContext context, RenderMaterial sheet)
    {
        var (width, height) = SizeFor(context);
        var column = new Rect(width, 0, width / 2, height + NPyramidLevel);
        for (var i = 0; i < swap.Length; i++)
            swap[i] = context.Temporary((int)column.XMax, (int)column.YMax, context.Format);

        sheet.SetFloat("_NPyramidLevel", NPyramidLevel);
        sheet.SetVector("_FirstLevel", new Vector4(width, height, 0, 0));
        sheet.SetFloat("_Iter", 0);
        context.DrawShrunk(swap[swapIndex], sheet, FirstLevelPass, new Rect(0, 0, width, height));
        swapIndex = 1 - swapIndex;
        for (var level = 1; level < NPyramidLevel; level++)
        {
            // From the third on, both textures hold the largest level.
            sheet.SetFloat("_Iter", level);
            DrawAcross(context, sheet, NextLevelPass, level > 1 ? column : null);
        }

        for (var isVertical = 0; isVertical <= 1; isVertical++)
        {
            sheet.SetFloat("_IsVert", isVertical);
            DrawAcross(context, sheet, BlurPass, null);
        }

        return swap[1 - swapIndex];
    }

    /// <summary>Halving an odd side would weigh its texels unevenly, and a small light would flicker as it moves.</summary>
    private static int Halvable(float side) => 32 * Math.Max((int)MathF.Round(side / 32), 1);

    private void DrawAcross(EffectContext context, RenderMaterial sheet, int pass, Rect? area)
    {
        context.Draw(swap[1 - swapIndex], swap[swapIndex], sheet, pass, area);
        swapIndex = 1 - swapIndex;
    }
}
