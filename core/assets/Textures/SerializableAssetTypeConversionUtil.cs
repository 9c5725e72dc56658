/*
 * Turns the enumeration values of a stored texture message into those that Texture holds;
 * Texture.FromProtobuf calls one overload for each of its enum fields. Members are paired one by
 * one, so neither side depends on the other's numbers. A value without a pair throws, which ends
 * the load with the properties assigned before it already changed.
 */
namespace KelvoCore.Common.AssetTypes.Serializable;

/// <summary>Converts the stored texture enumerations to ours by member name, and refuses numbers that have none.</summary>
public static class SerializableAssetTypeConversionUtil
{
    public static TextureColorSpace ToEngine(this Pb.TextureColorSpace value) => value switch
    {
        Pb.TextureColorSpace.Srgb => TextureColorSpace.SRGB,
        Pb.TextureColorSpace.Linear => TextureColorSpace.Linear,
        _ => throw Unknown(value),
    };

    public static TextureEditType ToEngine(this Pb.TextureEditType value) => value switch
    {
        Pb.TextureEditType.None => TextureEditType.None,
        Pb.TextureEditType.ColorPaint => TextureEditType.ColorPaint,
        Pb.TextureEditType.MatcapWarp => TextureEditType.MatcapWarp,
        _ => throw Unknown(value),
    };

    public static TextureFilterMode ToEngine(this Pb.TextureFilterMode value) => value switch
    {
        Pb.TextureFilterMode.Nearest => TextureFilterMode.Nearest,
        Pb.TextureFilterMode.Bilinear => TextureFilterMode.Bilinear,
        Pb.TextureFilterMode.Trilinear => TextureFilterMode.Trilinear,
        _ => throw Unknown(value),
    };

    public static TextureFormat ToEngine(this Pb.TextureFormat value) => value switch
    {
        Pb.TextureFormat.Rgb8 => TextureFormat.RGB8,
        Pb.TextureFormat.Rgba8 => TextureFormat.RGBA8,
        _ => throw Unknown(value),
    };

    /// <summary>
    /// A cast would compile here and yet pick wrong usages, as the numbers of the two enumerations
    /// differ; a new usage needs its own arm.
    /// </summary>
    public static TextureUsage ToEngine(this Pb.TextureUsage value) => value switch
    {
        Pb.TextureUsage.Color => TextureUsage.Color,
        Pb.TextureUsage.Normal => TextureUsage.Normal,
        Pb.TextureUsage.Matcap => TextureUsage.Matcap,
        Pb.TextureUsage.Mask => TextureUsage.Mask,
        Pb.TextureUsage.Ramp => TextureUsage.Ramp,
        _ => throw Unknown(value),
    };

    public static TextureWrapMode ToEngine(this Pb.TextureWrapMode value) => value switch
    {
        Pb.TextureWrapMode.Clamp => TextureWrapMode.Clamp,
        Pb.TextureWrapMode.Mirror => TextureWrapMode.Mirror,
        Pb.TextureWrapMode.Repeat => TextureWrapMode.Repeat,
        _ => throw Unknown(value),
    };

    /// <summary>
    /// Returns the exception so that each switch can throw it as an expression. An enum value
    /// without a name prints as its number, so an undefined format 9 reads "Unknown TextureFormat:
    /// 9".
    /// </summary>
    private static InvalidOperationException Unknown(Enum value) => new($"Unknown {value.GetType().Name}: {value}");
}
