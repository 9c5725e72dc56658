namespace KelvoCore.Common.AssetTypes;

/// <summary>Holds when all positive flags are declared under the override's key, and none of the negative ones.</summary>
public sealed class MeshOverrideCondition : IProtobufConvertibleObject<Pb.MeshOverrideCondition>
{
    public string[] PositiveFlags { get; set; } = [];
    public string[] NegativeFlags { get; set; } = [];

    public MeshOverrideCondition CloneDeep() => new() { PositiveFlags = [.. PositiveFlags], NegativeFlags = [.. NegativeFlags] };

    public Pb.MeshOverrideCondition ToProtobuf() =>
        new() { PositiveFlags = { PositiveFlags }, NegativeFlags = { NegativeFlags } };

    public void FromProtobuf(Pb.MeshOverrideCondition serialized)
    {
        PositiveFlags = [.. serialized.PositiveFlags];
        NegativeFlags = [.. serialized.NegativeFlags];
    }
}
