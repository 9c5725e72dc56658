namespace Kelvo.Engine.Drawing.Gl;

/// <summary>How a surface holds one pixel of its picture.</summary>
/// <param name="Samples">OpenGL's multisampling; 0 is none.</param>
/// <param name="Scale">Its own pixels along each side of one of the picture.</param>
internal readonly record struct Sampling(int Samples, float Scale)
{
    public static Sampling Single => new(0, 1);

    /// <summary>Lets tests go a real GPU's way on a software rasteriser.</summary>
    public static bool AlwaysMultisamples { get; set; }

    /// <summary>
    /// Whether smooth edges come from drawing wider and higher: twice for four samples a pixel, and one and a half times for
    /// two. That takes a software rasteriser much less time than multisampling does.
    /// </summary>
    public static bool Supersamples => Gpu.IsSoftware && !AlwaysMultisamples;

    /// <summary>For a drawing in which the samples must lie alike in each pixel: one and a half along a side don't.</summary>
    public static int Even(int samples) => samples == 2 && Supersamples ? 4 : samples;

    public static Sampling For(int samples, GpuTexture picture) =>
        samples <= 1 ? Single
        : Supersamples && 2 * Math.Max(picture.Width, picture.Height) <= Gpu.MaxTextureSize ? new(0, samples > 2 ? 2 : 1.5f)
        : new(Math.Min(samples, Gpu.MaxSamples), 1);

    /// <summary>Where pixels of the picture lie on the surface. Half of one of its own at an edge counts as a whole.</summary>
    public Rect AreaOf(Rect pixels) => Rect.FromMinMax(
        Vector2.Truncate(pixels.Min * Scale), Vector2.Truncate(pixels.Max * Scale + new Vector2(0.5f)));
}
