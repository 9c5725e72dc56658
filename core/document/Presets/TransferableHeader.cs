using KelvoCore.Common.SpecificTypes;

namespace KelvoCore.Common.TransferableTypes;

/// <summary>The catalogue's id and name of a preset or preset group; copies share it.</summary>
public sealed class TransferableHeader : IProtobufConvertibleObject<Pb.Transferables.TransferableHeader>
{
    public string Id { get; set; } = null!;

    /// <summary>Unlike the id, it stays the same when the catalogue is rebuilt.</summary>
    public string ResourceName { get; set; } = null!;

    public Pb.Transferables.TransferableHeader ToProtobuf() =>
        new() { SchemaVersion = DocumentFormat.SchemaVersion, Id = Id, ResourceName = ResourceName };

    public void FromProtobuf(Pb.Transferables.TransferableHeader serialized)
    {
        Id = serialized.Id;
        ResourceName = serialized.ResourceName;
    }
}
