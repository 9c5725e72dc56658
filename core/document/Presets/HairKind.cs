namespace KelvoCore.Common.TransferableTypes;

/// <summary>The preset types of each kind of hair, for both base models.</summary>
public static class HairKind
{
    public static IReadOnlyList<string> All { get; } = ["TransferableType.F00.AllHair", "TransferableType.M00.AllHair"];
    public static IReadOnlyList<string> Front { get; } = ["TransferableType.F00.HairFront", "TransferableType.M00.HairFront"];
    public static IReadOnlyList<string> Back { get; } = ["TransferableType.F00.HairBack", "TransferableType.M00.HairBack"];
    public static IReadOnlyList<string> Base { get; } = ["TransferableType.F00.BaseHair", "TransferableType.M00.BaseHair"];
}
