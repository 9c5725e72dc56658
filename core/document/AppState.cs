namespace KelvoCore.Common.SpecificTypes;

/// <summary>A document's room for state of the app; it holds nothing and is saved as an empty message.</summary>
public sealed class AppState : PlainData<AppState>, IProtobufConvertibleObject<Pb.Specifics.AppState>
{
    public Pb.Specifics.AppState ToProtobuf() => new();

    public void FromProtobuf(Pb.Specifics.AppState? serialized)
    {
    }
}
