namespace Kelvo.Engine.Drawing;

public enum TextureFilter
{
    Bilinear,
    Point,
}

public enum TextureWrap
{
    Repeat,
    Clamp,
    Mirror,
}

/// <summary>Pixels that materials and the interface draw with: four bytes each, the bottom row first, never converted.</summary>
public abstract class GpuTexture : EngineObject
{
    private protected GpuTexture(int width, int height)
    {
        if (width <= 0 || height <= 0)
            throw new ArgumentException($"A texture cannot measure {width} x {height} pixels.");

        (Width, Height) = (width, height);
    }

    public int Width { get; private protected set; }

    public int Height { get; private protected set; }

    public TextureFilter Filter { get; set; }

    public TextureWrap Wrap { get; set; }
}
