/*
 * Carries three strings between an element and its message without checking or changing them. An
 * element without this info still gets a wrapper, only with no body, and reading turns that back
 * into null.
 */
namespace KelvoCore.Common.SpecificTypes;

/// <summary>Where an element of a preset came from; carried and saved, never interpreted.</summary>
public sealed class TransferElementInfo
    : PlainData<TransferElementInfo>, IProtobufConvertibleObject<Pb.Specifics.TransferElementInfo>
{
    public string TransferElementId { get; set; } = null!;
    public string ResourceName { get; set; } = null!;
    public string OriginalSpecificElementId { get; set; } = null!;

    public Pb.Specifics.TransferElementInfo ToProtobuf() => new()
    {
        TransferElementId = TransferElementId,
        ResourceName = ResourceName,
        OriginalSpecificElementId = OriginalSpecificElementId,
    };

    public void FromProtobuf(Pb.Specifics.TransferElementInfo serialized)
    {
        TransferElementId = serialized.TransferElementId;
        ResourceName = serialized.ResourceName;
        OriginalSpecificElementId = serialized.OriginalSpecificElementId;
    }
}

/// <summary>Converts a transfer info, or none, to and from its presence wrapper.</summary>
public static class OptionalTransferElementInfoExtension
{
    /// <summary>
    /// The wrapper itself must not be left out: Element.ReadIdentity treats its absence as a
    /// missing field, not as "no info".
    /// </summary>
    public static Pb.Specifics.OptionalTransferElementInfo ToOptionalProtobuf(this TransferElementInfo? transferElementInfo) =>
        new() { Body = transferElementInfo?.ToProtobuf() };

    /// <summary>
    /// Expects a wrapper that is present; the caller checks that first.
    /// </summary>
    public static TransferElementInfo? ToOptionalObject(this Pb.Specifics.OptionalTransferElementInfo serialized) =>
        serialized.Body is { } body ? Read<TransferElementInfo, Pb.Specifics.TransferElementInfo>(body) : null;
}
