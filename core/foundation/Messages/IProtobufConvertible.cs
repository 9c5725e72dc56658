namespace KelvoCore.Common;

/// <summary>A value that is written to and read from its message.</summary>
public interface IProtobufConvertibleObject<P>
{
    P ToProtobuf();

    /// <summary>Fills an object that its default constructor has just made.</summary>
    void FromProtobuf(P serialized);
}

/// <summary>A read-only asset, filled once from its message.</summary>
public interface IProtobufConvertibleAsset<P>
{
    void FromProtobuf(P serialized);
}

/// <summary>A preset or a group of presets, filled once from its message.</summary>
public interface IProtobufConvertibleTransferable<P>
{
    void FromProtobuf(P serialized);
}
