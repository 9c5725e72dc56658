namespace Kelvo.Studio.PostProcessing;

/// <summary>The turns of the program's effects: first the lens, then the film, then the print, and the frame over all.</summary>
internal static class EffectOrder
{
    public const int DepthOfField = 0, HDRLike = 1, Bloom = 2, ColorAdjustment = 3, LUT = 4, Fxaa = 5;
    public const int ComicLike = 6, Sketch = 7, Posterize = 8, Halftone = 9, Gameboy = 10, OSSeven = 11;
    public const int Overlay = 12, VHS = 13, Frame = 14;
}
