using KelvoCore.Common.AssetTypes;
using KelvoCore.Common.SpecificTypes;
using KelvoCore.Editing;
using KelvoCore.Restorable;

namespace KelvoCore.Common.TransferableTypes;

/// <summary>
/// One preset: the elements that fill one slot of a character. Putting it on replaces the worn one of its type.
/// </summary>
public sealed class Transferable : IPreset, IProtobufConvertibleTransferable<Pb.Transferables.Transferable>
{
    public TransferableHeader Header { get; set; } = null!;
    public string TypeId { get; set; } = null!;
    public SpecificCollection Collection { get; set; } = null!;

    public void UpdateAssets(AssetUpdateInfo updateInfo) => Collection.UpdateAssets(updateInfo);

    public void RestoreAssets(RestorationInfo restorationInfo) => Collection.RestoreAssets(restorationInfo);

    public TransferableGroupParameterInfo GetParameter(TransferableGroupEditableElement element) =>
        Collection.GetParameter(element);

    public Transferable CloneSpecificDeep() =>
        new() { Header = Header, TypeId = TypeId, Collection = Collection.CloneSpecificDeep() };

    /// <summary>Writes the preset under <paramref name="id"/>, which its header keeps from then on.</summary>
    public Pb.Transferables.Transferable ToProtobuf(string id)
    {
        Header.Id = id;
        return new() { Header = Header.ToProtobuf(), TypeId = TypeId, Collection = Collection.ToProtobuf() };
    }

    public void FromProtobuf(Pb.Transferables.Transferable serialized)
    {
        Header = new TransferableHeader().From(serialized.Header, "Transferable.header");
        TypeId = serialized.TypeId;
        Collection = new SpecificCollection();
        Collection.FromProtobuf(
            Required(serialized.Collection, "Transferable.collection"),
            serialized.Header.SchemaVersion,
            DocumentFormat.ModelTypeOf(Header.ResourceName));
    }
}
