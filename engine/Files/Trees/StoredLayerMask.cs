using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Files;

/// <summary>A mask by its layers' names, since their numbers differ from run to run.</summary>
/// <param name="IsInverted">Whether it holds all layers but the named, those without a name yet included.</param>
internal sealed record StoredLayerMask(bool IsInverted, string[] Names)
{
    public static StoredLayerMask Of(uint mask)
    {
        var isInverted = mask >> 31 == 1;
        return new StoredLayerMask(isInverted, [.. Layers.NamesIn(isInverted ? ~mask : mask).Order(StringComparer.Ordinal)]);
    }

    public uint ToMask() => IsInverted ? ~Layers.Mask(Names) : Layers.Mask(Names);
}
