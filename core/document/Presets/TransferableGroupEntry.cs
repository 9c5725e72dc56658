using EntryType = KelvoCore.Common.TransferableTypes.TransferableGroupEntryType;
using StoredCase = KelvoCore.Protobuf.Transferables.TransferableGroupEntry.BodyOneofCase;

namespace KelvoCore.Common.TransferableTypes;

public enum TransferableGroupEntryType
{
    /// <summary>Brings a sub-group; the group lasts while that one does.</summary>
    TransferableGroup,

    /// <summary>Brings a preset; the group lasts while it is worn.</summary>
    Transferable,

    /// <summary>Takes off the preset of a type; the group lasts while none of that type is worn.</summary>
    Clear,

    /// <summary>Like <see cref="Clear"/>, by resource name.</summary>
    ClearByResourceName,

    /// <summary>Puts another group on unless it is worn; the group does not depend on it.</summary>
    RecommendedTransferableGroup,
}

/// <summary>One step of putting a group on; only the getter that belongs to <see cref="Type"/> can be read.</summary>
public sealed class TransferableGroupEntry : IProtobufConvertibleObject<Pb.Transferables.TransferableGroupEntry>
{
    private string? body;

    public EntryType Type { get; set; }

    public string TransferableGroupId => BodyOf(EntryType.TransferableGroup);
    public string TransferableId => BodyOf(EntryType.Transferable);
    public string ClearingTransferableType => BodyOf(EntryType.Clear);
    public string ClearingTransferableResourceName => BodyOf(EntryType.ClearByResourceName);
    public string RecommendedTransferableGroupId => BodyOf(EntryType.RecommendedTransferableGroup);

    public TransferableGroupEntry()
    {
    }

    internal TransferableGroupEntry(EntryType type, string body)
    {
        Type = type;
        this.body = body;
    }

    public TransferableGroupEntry CloneSpecificDeep() =>
        Enum.IsDefined(Type)
            ? new() { Type = Type, body = body }
            : throw new InvalidOperationException($"{Type} is no kind of group entry.");

    public Pb.Transferables.TransferableGroupEntry ToProtobuf() => Type switch
    {
        EntryType.TransferableGroup => new() { TransferableGroupId = body },
        EntryType.Transferable => new() { TransferableId = body },
        EntryType.Clear => new() { ClearingTransferableType = body },
        EntryType.ClearByResourceName => new() { ClearingTransferableResourceName = body },
        EntryType.RecommendedTransferableGroup => new() { RecommendedTransferableGroupId = body },
        _ => throw new InvalidOperationException($"{Type} is no kind of group entry."),
    };

    public void FromProtobuf(Pb.Transferables.TransferableGroupEntry serialized) => (Type, body) = serialized.BodyCase switch
    {
        StoredCase.TransferableGroupId => (EntryType.TransferableGroup, serialized.TransferableGroupId),
        StoredCase.TransferableId => (EntryType.Transferable, serialized.TransferableId),
        StoredCase.ClearingTransferableType => (EntryType.Clear, serialized.ClearingTransferableType),
        StoredCase.ClearingTransferableResourceName =>
            (EntryType.ClearByResourceName, serialized.ClearingTransferableResourceName),
        StoredCase.RecommendedTransferableGroupId =>
            (EntryType.RecommendedTransferableGroup, serialized.RecommendedTransferableGroupId),
        _ => throw new InvalidOperationException("The group entry has no body."),
    };

    private string BodyOf(EntryType type) => Type == type && body is not null ? body : throw new InvalidOperationException();
}
