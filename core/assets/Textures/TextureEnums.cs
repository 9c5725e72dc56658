namespace KelvoCore.Common.AssetTypes;

public enum TextureFormat
{
    RGB8,
    RGBA8,
}

public enum TextureColorSpace
{
    SRGB,
    Linear,
}

public enum TextureFilterMode
{
    Nearest,
    Bilinear,
    Trilinear,
}

public enum TextureWrapMode
{
    Clamp,
    Mirror,
    Repeat,
}

/// <summary>Numbered otherwise than the stored enumeration of the same name: never cast between the two.</summary>
public enum TextureUsage
{
    Color,
    Normal,
    Ramp,
    Matcap,
    Mask,
}

public enum TextureEditType
{
    None,
    ColorPaint,
    MatcapWarp,
}
