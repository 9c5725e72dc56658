using KelvoCore.Protobuf.Specifics;
using static KelvoCore.Common.SpecificTypes.DocumentConversion;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>An element of a collection that a preset may have brought along.</summary>
public abstract class Element : IIdentified
{
    public string Id { get; set; } = null!;

    /// <summary>Shared with copies of the element.</summary>
    public TransferElementInfo? TransferElementInfo { get; set; }

    private protected T WithIdentity<T>(T message) where T : IElementMessage
    {
        message.Id = Id;
        message.TransferElementInfo = TransferElementInfo.ToOptionalProtobuf();
        return message;
    }

    private protected void ReadIdentity(IElementMessage serialized)
    {
        Id = serialized.Id;
        TransferElementInfo = (serialized.TransferElementInfo ?? throw MissingField(this, "transfer_element_info"))
            .ToOptionalObject();
    }
}
