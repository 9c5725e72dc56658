using KelvoCore.Common.SpecificTypes;

namespace KelvoCore.Common.TransferableTypes;

/// <summary>What the user picks: presets to put on and take off, and those of their values that the editor may change.</summary>
public sealed class TransferableGroup : IPreset, IProtobufConvertibleTransferable<Pb.Transferables.TransferableGroup>
{
    public TransferableHeader Header { get; set; } = null!;

    /// <summary>One of <see cref="TransferableGroupType"/>.</summary>
    public string TypeId { get; set; } = null!;

    /// <summary>A group takes over the edited values of the worn group of the same edit type.</summary>
    public string EditTypeId { get; set; } = null!;

    /// <summary>They are applied in this order.</summary>
    public List<TransferableGroupEntry> Entries { get; set; } = null!;

    /// <summary>What the user can adjust in this group, by key.</summary>
    public OrderedDictionary<string, TransferableGroupEditableElement> EditableElements { get; set; } = null!;

    public TransferableGroup CloneSpecificDeep()
    {
        var copy = (TransferableGroup)MemberwiseClone();
        copy.Entries = Entries.ConvertAll(entry => entry.CloneSpecificDeep());
        copy.EditableElements = EditableElements.MapValues(element => element.CloneSpecificDeep());
        return copy;
    }

    /// <summary>Writes the group under <paramref name="id"/>, which its header keeps from then on.</summary>
    public Pb.Transferables.TransferableGroup ToProtobuf(string id)
    {
        Header.Id = id;
        return new()
        {
            Header = Header.ToProtobuf(),
            TypeId = TypeId,
            EditTypeId = EditTypeId,
            Entries = { Entries.Select(entry => entry.ToProtobuf()) },
            EditableElements = { EditableElements.Values.Select(element => element.ToProtobuf()) },
        };
    }

    public void FromProtobuf(Pb.Transferables.TransferableGroup serialized)
    {
        Header = new TransferableHeader().From(serialized.Header, "TransferableGroup.header");
        TypeId = serialized.TypeId;
        EditTypeId = serialized.EditTypeId;
        Entries = [.. serialized.Entries.Select(entry => new TransferableGroupEntry().From(entry))];
        EditableElements = [];
        foreach (var element in serialized.EditableElements)
            EditableElements.Add(element.Key, new TransferableGroupEditableElement().From(element));
    }
}
